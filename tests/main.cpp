#include "tests/SourceFolder.h"

#include <gmock/gmock.h>

// The software graphics driver leaks a little, and once it is unloaded the leak checker can't tell that it was the
// driver: so nothing is ever unloaded in the tests.
extern "C" int dlclose(void*) { return 0; }

std::string SourceFolder() { return SOURCE_FOLDER; }

int main(int argc, char** argv)
{
    testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
