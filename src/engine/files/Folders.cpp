/*
 * Works out where the content and the player's files lie, and joins relative paths to those
 * folders. Environment variables are asked at each call and come first; then follow places found
 * from the program or the user's home. Paths are checked as text before they are joined, and the
 * player's also against links on the disk.
 */
#include "engine/files/Folders.h"

#include "engine/base/Text.h"

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include <pwd.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

std::string FromEnvironment(const char* name)
{
    auto* value = std::getenv(name);
    return value ? value : "";
}

std::string FindContent()
{
    std::error_code ignored;
    auto beside = fs::read_symlink("/proc/self/exe", ignored).parent_path() / "content";
    // The fallback is a constant of the build, not the environment variable of that name.
    return fs::is_directory(beside, ignored) ? beside.string() : HOLLOWMERE_CONTENT;
}

std::string HomeOfUser()
{
    auto home = FromEnvironment("HOME");
    if (!home.empty())
        return home;
    auto* user = getpwuid(getuid());
    return user ? user->pw_dir : ".";
}

[[noreturn]] void Refuse(std::string_view path)
{
    throw std::invalid_argument("not a path inside the game's folders: \"" + std::string(path) + "\"");
}

std::string Inside(const std::string& folder, std::string_view path)
{
    if (path.empty() || path.front() == '/' || path.find('\\') != path.npos || path.find('\0') != path.npos)
        Refuse(path);
    // Whole parts are compared: "a/../b" is refused, "a..b" is not.
    for (auto& part : Split(path, "/"))
        if (part == "." || part == "..")
            Refuse(path);
    return folder + "/" + std::string(path);
}

} // namespace

namespace Folders {

std::string Content()
{
    static const auto found = FindContent();
    auto chosen = FromEnvironment("HOLLOWMERE_CONTENT");
    return chosen.empty() ? found : chosen;
}

std::string Content(std::string_view path) { return Inside(Content(), path); }
std::string Streaming() { return Content() + "/streaming"; }

std::string Player()
{
    auto chosen = FromEnvironment("HOLLOWMERE_HOME");
    if (!chosen.empty())
        return chosen;
    auto data = FromEnvironment("XDG_DATA_HOME");
    if (!data.starts_with('/')) // a relative one has to be ignored
        data = HomeOfUser() + "/.local/share";
    return data + "/hollowmere";
}

std::string Player(std::string_view path)
{
    auto folder = Player();
    auto full = Inside(folder, path);
    std::error_code ignored;
    // With the folder /h and the path a/b this looks at /h/a, then at /h/a/b, where no further
    // slash is found and the loop ends. The folder itself isn't looked at, so it may be a link.
    for (auto end = folder.size(); end != full.npos;) {
        end = full.find('/', end + 1);
        if (fs::is_symlink(full.substr(0, end), ignored))
            Refuse(path);
    }
    return full;
}

} // namespace Folders
