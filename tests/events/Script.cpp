/*
 * Turns short script texts into steps, runs them and collects the words they leave. WithWords
 * writes "#word" out as a LeaveWord step, which adds its word to one list shared by the whole
 * program, and Run finishes a step and hands that list over. Words empties the list as it reads
 * it, so each answer covers only the time since the last one.
 */
#include "tests/events/Script.h"

#include <regex>

static std::vector<std::string> words;

namespace {

class LeaveWord final : public BaseOption
{
    std::string Word;
    FIELDS(BaseOption, Word)

    Task<> Run(Ref<MapUnitElement>) override
    {
        words.push_back(Word);
        return {};
    }
};
REGISTER_CLASS(LeaveWord);

} // namespace

Script::Script(const std::string& well, const std::string& tamsin, const std::string& module)
    : Village(WithWords(well), WithWords(tamsin), WithWords(module))
{
    // The list outlives a test, so leftovers go first. Begin may run authored scripts that leave
    // words too, hence the second clearing.
    words.clear();
    Begin();
    words.clear();
}

std::string Script::WithWords(const std::string& text)
{
    static const std::regex word("#(\\w+)");
    // In the replacement "$$" yields a plain dollar sign and "$1" the word, so #won becomes
    // {"$type": "LeaveWord", "Word": "won"}.
    return std::regex_replace(text, word, R"({"$$type": "LeaveWord", "Word": "$1"})");
}

Ref<Object> Script::ReadWhole(const std::string& text)
{
    FieldReader reader(Authored, "script");
    auto object = reader.ReadWhole(Value::Parse(WithWords(text)));
    reader.Connect();
    return object;
}

std::vector<std::string> Script::Run(const std::string& step, Ref<MapUnitElement> element)
{
    Finish(Read<BaseOption>(step)->Enter(element ? element : Ref<MapUnitElement>(Node("well")), true));
    return Words();
}

std::vector<std::string> Script::Words() { return std::exchange(words, {}); }

bool Script::Holds(const std::string& check, const Ref<MapUnitElement>& element)
{
    return Read<BaseBranchCheck>(check)->IsReach(element);
}
