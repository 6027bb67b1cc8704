#include "tools/tables/SheetText.h"

#include <cstdio>
#include <fstream>

// Makes the game's table file from the texts that people edit: tables FOLDER OUTPUT
int main(int count, char** arguments)
{
    if (count != 3) {
        std::fprintf(stderr, "usage: %s FOLDER OUTPUT\n", arguments[0]);
        return 2;
    }
    try {
        auto bytes = ReadSheetFolder(arguments[1])->Serialize();
        std::ofstream output(arguments[2], std::ios::binary);
        output << bytes;
        if (!output.flush())
            throw std::runtime_error(std::string(arguments[2]) + ": cannot be written");
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        return 1;
    }
    return 0;
}
