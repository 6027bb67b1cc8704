/*
 * Measures texts in both languages against the room that the panels give them. The fixture opens
 * the panels and gathers the texts' keys from the JSON files of the stories; the first test then
 * works out heights for two window sizes. The other two lay out labels for real and look whether
 * the last letter is still drawn. Failures are gathered in a list and reported together at the
 * end, so one run shows each text that is too long.
 */
#include "core/objects/FastPrefabPool.h"
#include "engine/data/Value.h"
#include "engine/draw/Window.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/ui/Text.h"
#include "services/LocalizationManager.h"
#include "services/UILocalization.h"
#include "story/UIStoryTimePanel.h"
#include "tests/core/Story.h"
#include "ui/UIRoot.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

#include <filesystem>
#include <set>

using testing::IsEmpty;

namespace {

// All that the stories say and ask, measured where it will stand.
class WordsTest : public Story
{
protected:
    using Lines = std::vector<std::string>;

    // The panels have to exist before a test looks up their texts by path, and the keys are
    // gathered here so that the tests only measure.
    WordsTest()
    {
        Finish(UIRoot::CreateInstance());
        Finish(UIMapEventPanel::CreateInstance());
        Finish(UIOptionOperationPanel::CreateInstance());
        Finish(UIStoryTimePanel::CreateInstance());
        Finish(UICommonInfoPanel::CreateInstance());
        Finish(UIMapShopPanel::CreateInstance());
        namespace fs = std::filesystem;
        for (auto& entry : fs::recursive_directory_iterator(Folders::Content() + "/GameModule"))
            if (entry.path().extension() == ".json")
                Collect(Value::Parse(*Files::Read(entry.path())));
    }
    // The window outlives the fixture, so the size that a test has changed is put back for the
    // next one.
    ~WordsTest() override { Window::Resize(1280, 720); }

    // Goes down through maps and lists first and then looks at the node itself. It goes by the
    // fields that a node has and not by its type, so one node can add to several sets.
    void Collect(const Value& value)
    {
        for (auto& [name, member] : value.AsMap())
            Collect(member);
        for (auto& item : value.AsList())
            Collect(item);
        if (value.Kind() != Value::EKind::Map)
            return;
        // Lines with IsScreenTextShow are left out, so they are not measured against the event
        // panel's paper.
        for (auto& key : value["ShowStrs"].AsList())
            if (!value["IsScreenTextShow"].AsBool())
                Said.insert(key.AsText());
        for (auto& option : value["Options"].AsList())
            if (auto& answer = option["Description"].AsText(); !answer.empty())
                Answers.insert(answer);
        if (auto& words = value["SpeakContent"].AsText(); !words.empty())
            SaidInShops.insert(words);
        for (auto& option : value["SpeakDatas"].AsList())
            AnswersInShops.insert(option["Description"].AsText());
        // Kept together and in order, since the lines of a page share one paper and are measured
        // as one text.
        Lines page;
        for (auto& line : value["Infos"].AsList())
            page.push_back(line["Desc"].AsText());
        if (!page.empty())
            Told.insert(page);
    }
    // How high it is on that text's paper, in the smallest letters that it allows.
    static float Height(const Text& paper, const std::string& words, float width)
    {
        TextLayout layout;
        auto style = paper.Style();
        // Works on a copy of the style, so the panel stays as it is. Best fit is switched off
        // after its smallest size is taken; a text that is too high even then can't be made to fit
        // by shrinking.
        if (style.IsBestFit)
            style.Size = style.MinimumSize;
        style.IsBestFit = false;
        layout.SetStyle(style);
        layout.SetText(words);
        return layout.PreferredHeight(width);
    }

    // With all that it hides.
    static Ref<SceneObject> SwitchOn(const std::string& screen)
    {
        auto made = Template::Load(screen)->Create(Scene::Find("UIRoot/Canvas/Views"));
        for (auto& place : made->AllInChildren<Transform>(true))
            place->Owner()->SetActive(true);
        return made;
    }
    static bool IsCut(const Text& text)
    {
        // A last character without height was not drawn. An empty text is never cut, and asking
        // for its length first keeps length - 1 from wrapping around at 0.
        const size_t length = text.Lines().CharacterCount();
        return length > 0 && text.Lines().CharacterRect(length - 1).Height == 0;
    }

    // These hold localization keys and not texts, so each is translated again after the language
    // changes. As sets they measure a repeated key once.
    std::set<std::string> Said, SaidInShops, Answers, AnswersInShops;
    std::set<Lines> Told;
};

} // namespace

TEST_F(WordsTest, KeepClearOfTheirFrames)
{
    auto said = Get<Text>("UIMapEventPanel/Anim_Content/Content/Base/Anim_TextDes/Text_Des");
    auto answer = Get<FastPrefabPool>("UIOptionOperationPanel/Pool_Select")->Alloc()->Owner()->AllInChildren<Text>(true)[0];
    auto told = Get<FastPrefabPool>("UIStoryTimePanel/Pool_DescElement")->Alloc<Text>();
    auto page = Find("UIStoryTimePanel/Anim_Content/CanvasGroup_Content/CanvasGroup_DescContent")->Rect();
    auto saidInShop = Get<Text>("UIMapShopPanel/Anim_Content/Image_DialogueBf/Text_ShopText");
    auto answerInShop =
        Get<FastPrefabPool>("UICommonInfoPanel/Pool_UseButton")->Alloc()->Owner()->AllInChildren<Text>(true)[0];
    // Without this, a renamed field in the story files would leave a set empty and its loop would
    // pass without measuring.
    ASSERT_FALSE(Said.empty() || SaidInShops.empty() || Answers.empty() || AnswersInShops.empty() || Told.empty());

    Lines tooLong;
    auto expect = [&](float height, float room, const std::string& words) {
        // The message cuts off fractions, so 60.4 in 60 is reported as "60 in 60" although it is
        // too high.
        if (height > room)
            tooLong.push_back(ToText(static_cast<int>(height)) + " in " + ToText(static_cast<int>(room)) + ": " + words);
    };
    for (auto [width, height] : {std::pair(1280, 720), std::pair(1024, 768)}) {
        Window::Resize(width, height);
        Find("UIMapEventPanel/Anim_Content")->SetActive(true);
        // Lets the layout settle at the new window size before the widths and heights of the
        // papers are read.
        Frames(2);
        for (auto language : {ELanguageType::SimpleChinese, ELanguageType::English}) {
            LocalizationManager::Instance()->ChangeLanguege(language);
            // Groups cuts a speech into the parts that are shown, so each has the paper to itself
            // and only a single part can be too high.
            for (auto& key : Said)
                for (auto& group : UIMapEventPanel::Groups(Localized(key), false))
                    expect(Height(*said, group, said->Rect()->Width()), said->Rect()->Height(), key + ": " + group);
            for (auto& key : SaidInShops)
                for (auto& line : Split(Localized(key), "\n"))
                    expect(Height(*saidInShop, line, saidInShop->Rect()->Width()), saidInShop->Rect()->Height(),
                           key + ": " + line);
            for (auto& key : AnswersInShops)
                expect(Height(*answerInShop, Localized(key), answerInShop->Rect()->Width()), answerInShop->Rect()->Height(),
                       key + ": " + Localized(key));
            // The menu's rows grow with their words, up to three lines beside the confirmation.
            for (auto& key : Answers)
                expect(Height(*answer, Localized(key), 140), 60, key + ": " + Localized(key));
            for (auto& lines : Told) {
                // With an empty line between them.
                std::string all;
                // Keys "a", "" and "b" become the texts of a and b with one empty line between
                // them; the empty key adds no gap.
                for (auto& key : lines)
                    if (!key.empty())
                        all += (all.empty() ? "" : "\n\n") + Localized(key);
                expect(Height(*told, all, page->Width()), page->Height(), all);
            }
        }
    }
    EXPECT_THAT(tooLong, IsEmpty());
}

// Whatever a template says by itself.
TEST_F(WordsTest, LabelsAreThereToTheLastLetter)
{
    Lines cut;
    for (auto& entry : std::filesystem::recursive_directory_iterator(Folders::Content() + "/UI/Prefabs")) {
        if (entry.path().extension() != ".json")
            continue;
        // Templates are loaded by their path below the content folder and without the ending, such
        // as UI/Prefabs/UIBattlePanel/UIBattlePanel.
        auto screen = SwitchOn(std::filesystem::relative(entry.path(), Folders::Content()).replace_extension());
        for (auto language : {ELanguageType::SimpleChinese, ELanguageType::English}) {
            LocalizationManager::Instance()->ChangeLanguege(language);
            Frames();
            for (auto& label : screen->AllInChildren<UILocalization>())
                if (auto text = label->Owner()->Get<Text>(); text && IsCut(*text))
                    cut.push_back(text->Owner()->Path(screen) + ": " + text->Content());
        }
        // Removed before the next template is made, so that screens don't pile up in the same
        // parent.
        screen->Destroy();
    }
    EXPECT_THAT(cut, IsEmpty());
}

// In a fight there is least room for them.
TEST_F(WordsTest, ThingsHaveTheirWholeNames)
{
    SwitchOn("UI/Prefabs/UIBattlePanel/UIBattlePanel");
    Frames(2);
    Lines cut;
    for (auto language : {ELanguageType::SimpleChinese, ELanguageType::English}) {
        LocalizationManager::Instance()->ChangeLanguege(language);
        for (auto* place : {"Text_ItemNameText", "Text_SelectItemNameText"})
            for (auto& thing : SheetManager::Instance()->MainSheet->ItemWeaponSheet) {
                auto label = Get<Text>(place);
                label->SetContent(Localized(thing->Name));
                // No frame passes after SetContent; asking for the lines has to give the layout of
                // the new name.
                if (IsCut(*label))
                    cut.push_back(label->Content());
            }
    }
    EXPECT_THAT(cut, IsEmpty());
}
