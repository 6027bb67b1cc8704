#include "tools/templates/Check.h"

#include "engine/base/Log.h"
#include "engine/data/FieldReader.h"
#include "engine/data/Template.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"
#include "tools/templates/StoryCheck.h"

#include <algorithm>
#include <filesystem>
#include <set>

namespace fs = std::filesystem;

namespace {

// Paths as the game names them. What tells about the pictures of a folder is neither template nor data.
std::set<std::string> FindPaths()
{
    std::set<std::string> paths;
    for (auto& entry : fs::recursive_directory_iterator(Folders::Content()))
        if (entry.path().extension() == ".json" && entry.path().filename() != "sprites.json")
            paths.insert(fs::relative(entry.path(), Folders::Content()).replace_extension().string());
    return paths;
}

void CheckOne(const std::string& path)
{
    try {
        if (!Value::Parse(Resources::ReadText(path + ".json").value_or(""))["$type"].IsNone())
            Resources::Load<DataAsset>(path);
        else if (auto tree = Template::Load(path))
            tree->Check();
    } catch (const std::exception& failure) {
        Log::Exception(failure, path + ".json");
    }
}

} // namespace

std::vector<std::string> CheckContent()
{
    std::vector<std::string> findings;
    auto listener = Log::Lines().Add([&](const LogLine& line) {
        // Data that several files share is read by each that asks in another way.
        bool isNew = std::find(findings.begin(), findings.end(), line.Text) == findings.end();
        if (line.Kind != ELogKind::Info && isNew)
            findings.push_back(line.Text);
    });
    FieldReader::TellsUnknownMembers = true;
    const auto paths = FindPaths();
    for (auto& path : paths)
        CheckOne(path);
    FieldReader::TellsUnknownMembers = false;
    CheckStories(paths);
    Log::Lines().Remove(listener);
    return findings;
}
