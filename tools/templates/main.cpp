/*
 * Prints what an author of templates asks for and turns the outcome into an exit status: 2 for
 * arguments it can't read, 1 for problems found or an exception, 0 otherwise.
 */
#include "tools/templates/Check.h"
#include "tools/templates/FieldList.h"

#include <cstdio>
#include <exception>
#include <string>

// For people who write templates; content/templates.md tells how to.
int main(int argumentCount, char** arguments)
{
    const std::string first = argumentCount > 1 ? arguments[1] : "";
    // No argument at all means the check. An empty first argument is refused, since it isn't
    // --fields.
    if (argumentCount > 3 || (argumentCount > 1 && first != "--fields")) {
        std::puts("templates                  what is wrong in the built content folder\n"
                  "templates --fields         all classes\n"
                  "templates --fields CLASS   what may be written for one");
        return 2;
    }
    try {
        if (!first.empty()) {
            std::fputs((argumentCount == 2 ? ListClasses() : ListFields(arguments[2])).c_str(), stdout);
            return 0;
        }
        auto count = CheckContent().size(); // the log shows them
        std::printf("%zu to mend\n", count);
        return count ? 1 : 0;
    } catch (const std::exception& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        return 1;
    }
}
