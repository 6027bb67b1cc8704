/*
 * Finds "$id" numbers that occur twice and writes new ones into JSON text without reformatting it.
 * Add notes the numbers of a text in _used, and Complete draws new ones that are not in there. So
 * every file has to be added before the first is completed, or a new number could equal one in a
 * file still to come. Complete finds the place for a number by pairing the parsed maps with the
 * opening braces of the text, one by one.
 */
#include "tools/identities/Identities.h"

#include "engine/base/Random.h"
#include "engine/data/Classes.h"
#include "engine/data/FieldReader.h"

#include <algorithm>

namespace {

// Every map of the file, in the order in which they open.
void AddMaps(const Value& value, std::vector<const Value*>& maps)
{
    // A map goes in before what it contains, so {"a": {}, "b": [{}]} gives the outer one, that of
    // a, then that in b. This must match FindBraces, so the members have to come in the order of
    // the text. The pointers last only as long as the value.
    if (value.Kind() == Value::EKind::Map)
        maps.push_back(&value);
    for (auto& [name, member] : value.AsMap())
        AddMaps(member, maps);
    for (auto& item : value.AsList())
        AddMaps(item, maps);
}

std::vector<size_t> FindBraces(const std::string& text)
{
    std::vector<size_t> braces;
    for (size_t i = 0; i < text.size(); ++i) {
        // Braces in strings and comments open no map and are skipped. After a backslash one more
        // character is passed over, so that \" does not end the string. A comment without an end
        // leads to the end of the text; npos itself would wrap to 0 at the next ++i and start
        // over.
        if (text[i] == '"')
            while (++i < text.size() && text[i] != '"')
                i += text[i] == '\\';
        else if (text.compare(i, 2, "//") == 0)
            i = std::min(text.find('\n', i), text.size());
        else if (text.compare(i, 2, "/*") == 0)
            i = std::min(text.find("*/", i), text.size());
        else if (text[i] == '{')
            braces.push_back(i);
    }
    return braces;
}

// Reads a file as the game would, to learn which of its maps are objects that need a number.
class NeedyReader final : public FieldReader
{
public:
    NeedyReader() : FieldReader(Authored, "identities") {}

    // These point into the value given to ReadFile, which must live as long as they are used.
    std::vector<const Value*> Needy;

    void ReadFile(const Value& value)
    {
        if (value["$type"].IsNone())
            ReadTemplate(value);
        else
            ReadWhole(value);
    }

private:
    void ReadTemplate(const Value& tree)
    {
        // Names that are no component's are passed over. A component may have one set of fields or
        // a list of them, and each is read into a new object that is then dropped: only the calls
        // of Met matter.
        for (auto& [name, fields] : tree.AsMap())
            if (auto* entry = Classes::Find(name); entry && entry->IsComponent) {
                if (fields.Kind() != Value::EKind::List)
                    Read(fields, *entry->Create());
                for (auto& each : fields.AsList())
                    Read(each, *entry->Create());
            }
        for (auto& child : tree["Children"].AsList())
            ReadTemplate(child);
    }
    void Met(const Value& value, const Object& object) override
    {
        if (object.NeedsIdentity() && value["$id"].IsNone())
            Needy.push_back(&value);
    }
};

// As its first member, on a line of its own where the others have theirs.
void Insert(std::string& text, size_t brace, int32_t identity)
{
    auto first = text.find_first_not_of(" \t\r\n", brace + 1);
    auto space = text.substr(brace + 1, first - brace - 1);
    auto member = "\"$id\": " + ToText(identity);
    // Three cases: {} becomes {"$id": 7}; {"a": 1} becomes {"$id": 7, "a": 1}; and where a line
    // break follows the brace, the break and its indentation are repeated before the number.
    if (text[first] == '}')
        text.insert(brace + 1, member);
    else if (space.find('\n') == space.npos)
        text.insert(brace + 1, member + ", ");
    else
        text.insert(brace + 1, space + member + ",");
}

} // namespace

std::vector<int32_t> Identities::Add(const std::string& text)
{
    std::vector<int32_t> doubles;
    std::vector<const Value*> maps;
    const auto value = Value::Parse(text);
    AddMaps(value, maps);
    // An "$id" of 0 counts as none. With 5 known, a file with 5 and 8 returns 5 and leaves both
    // known. A number that occurs twice in one file is returned as well, and so is everything in a
    // text that is added again.
    for (auto* map : maps)
        if (auto identity = static_cast<int32_t>((*map)["$id"].AsInt()); identity && !_used.insert(identity).second)
            doubles.push_back(identity);
    return doubles;
}

std::string Identities::Complete(const std::string& text)
{
    const auto value = Value::Parse(text);
    NeedyReader reader;
    reader.ReadFile(value);
    if (reader.Needy.empty())
        return text;

    std::vector<const Value*> maps;
    // The same parsed value as the reader had, since maps are recognised by their address.
    AddMaps(value, maps);
    auto braces = FindBraces(text);
    auto result = text;
    // From the last to the first, because an insertion moves all that follows: a number put in at
    // 40 leaves the brace at 10 where it was.
    for (size_t i = maps.size(); i-- > 0;)
        if (std::find(reader.Needy.begin(), reader.Needy.end(), maps[i]) != reader.Needy.end()) {
            int32_t identity = 0;
            // Draws again on 0, which means no number, and on those in use. The insertion that
            // tests a number also reserves it for later files.
            while (!identity || !_used.insert(identity).second)
                identity = static_cast<int32_t>(Random::General().Next());
            Insert(result, braces.at(i), identity);
        }
    return result;
}
