#pragma once

#include "engine/data/FieldReader.h"
#include "events/BaseBranchCheck.h"
#include "events/BaseOption.h"
#include "tests/Panels.h"
#include "tests/map/Village.h"

// Event scripts, written as authors write them, in a village where the story has begun. "#word" stands for a step that
// leaves this word behind:
//
//     EXPECT_THAT(Run(R"({"$type": "CheckOption", "SuccessOpts": [#yes], "FailOpts": [#no]})"), ElementsAre("yes"));
class Script : public Village
{
protected:
    explicit Script(const std::string& well = "{}", const std::string& tamsin = "{}", const std::string& module = "null");

    template <class T>
    static Ref<T> Read(const std::string& text)
    {
        return Cast<T>(ReadWhole(text));
    }
    // What was left behind until the step was done; the well's, unless somebody else is given.
    std::vector<std::string> Run(const std::string& step, Ref<MapUnitElement> element = nullptr);
    // Since the last question.
    static std::vector<std::string> Words();
    static bool Holds(const std::string& check, const Ref<MapUnitElement>& element = nullptr);
    // With the short words written out.
    static std::string WithWords(const std::string& text);

private:
    static Ref<Object> ReadWhole(const std::string& text);
};
