#include "tools/identities/Identities.h"

#include "engine/files/Files.h"

#include <cstdio>
#include <filesystem>
#include <fstream>

// identities FOLDER...: gives a lasting number to each object in the folders' JSON files that needs one and has none. Run it
// after writing new steps, tags, triggers or conversations; the tests tell when it was forgotten.
int main(int argc, char** argv)
{
    std::vector<std::string> paths;
    for (int i = 1; i < argc; ++i)
        for (auto& entry : std::filesystem::recursive_directory_iterator(argv[i]))
            if (entry.path().extension() == ".json")
                paths.push_back(entry.path());

    Identities identities;
    bool isFine = true;
    for (auto& path : paths)
        try {
            for (auto identity : identities.Add(Files::Read(path).value())) {
                std::printf("%s: %d stands somewhere else as well; delete the copied one\n", path.c_str(), identity);
                isFine = false;
            }
        } catch (const std::exception& failure) {
            std::printf("%s: %s\n", path.c_str(), failure.what());
            return 1; // it may hold numbers that others would get again
        }
    for (auto& path : paths) {
        auto text = Files::Read(path).value();
        if (auto complete = identities.Complete(text); complete != text) {
            std::ofstream(path, std::ios::binary) << complete;
            std::printf("%s\n", path.c_str());
        }
    }
    return isFine ? 0 : 1;
}
