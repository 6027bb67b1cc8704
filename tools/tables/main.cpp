#include "tools/tables/SheetText.h"

#include <cstdio>
#include <fstream>

// Makes the game's table file from the texts that people edit, in one folder or in several: tables FOLDER... OUTPUT
int main(int count, char** arguments)
{
    if (count < 3) {
        std::fprintf(stderr, "usage: %s FOLDER... OUTPUT\n", arguments[0]);
        return 2;
    }
    try {
        const char* file = arguments[count - 1];
        auto table = Make<sheets::Table>();
        for (int i = 1; i < count - 1; ++i)
            ReadSheetFolder(*table, arguments[i]);
        std::ofstream output(file, std::ios::binary);
        output << table->Serialize();
        if (!output.flush())
            throw std::runtime_error(std::string(file) + ": cannot be written");
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        return 1;
    }
    return 0;
}
