/*
 * Loads the gallery scene from the JSON files in the source tree, fills its lists from templates,
 * and drives it with simulated taps, drags and keys. Each test calls Open first, which puts the
 * files into Resources before the scene asks for them. One test works through the widgets page by
 * page, one counts allocations while nothing moves, and one compares pictures of every page with
 * stored ones. The picture test also stops the clock before it opens the scene and lets it run
 * again at the end.
 */
#include "core/config/SheetManager.h"
#include "engine/base/Clock.h"
#include "engine/data/Template.h"
#include "engine/draw/Light2D.h"
#include "engine/files/Resources.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "tests/Game.h"
#include "tests/SourceFolder.h"
#include "tests/engine/draw/Pictures.h"

#include <fstream>

// Shows what the layer under the game can do, and taps through it. Whoever wants to know how something is written finds
// it in the files beside this one; what it looks like is in tests/pictures/gallery-*.png.
class Gallery : public Game
{
protected:
    void Open()
    {
        // A file that can't be opened gives an empty text and no error here, so a wrong name shows
        // only when the scene is loaded.
        auto read = [](const std::string& name) {
            std::ifstream file(SourceFolder() + "/tests/gallery/" + name + ".json");
            return std::string(std::istreambuf_iterator<char>(file), {});
        };
        Resources::Give("Scenes/Gallery.json", read("Gallery"));
        for (std::string page : {"Widgets", "Words", "Pictures", "Motion", "Light"})
            Resources::Give("Gallery/" + page + ".json", read(page));
        SheetManager::Instance()->Load();
        Forget(Scene::Load("Gallery"));
        Frames(2);
        Fill("Rows/List/Viewport/Content", "UI/Shared/Button", 12, {160, 32});
        Fill("Cards/Viewport/Content", "UI/Shared/Tooltip", 6, {64, 56});
        Fill("Grid", "UI/Shared/Close", 7, {});
        Find("提灯 Lamp")->Get<Light2D>()->Flicker = 0; // it holds still for its picture
    }
    void Fill(const std::string& list, const char* with, int count, Vec2 size)
    {
        auto row = Resources::Load<Template>(with);
        // Counted from 1, for the number is part of the label: 12 rows read Clue 1 to Clue 12.
        for (int i = 1; i <= count; ++i) {
            auto made = row->Create(Find(list));
            made->Rect()->SetSizeDelta(size);
            // Not every template has a text in it; those without are only placed and sized.
            if (auto text = made->GetInChildren<Text>())
                text->SetContent("线索 Clue " + std::to_string(i));
        }
    }
    // In a few large steps, for every picture takes its time.
    void Wait()
    {
        // Twenty steps of 0.2 make four seconds in only twenty frames.
        for (int i = 0; i < 20; ++i)
            Frame::Step(0.2f);
    }
};

TEST_F(Gallery, CanBeUsed)
{
    Open();
    Tap("Button_Open");
    Seconds(0.5f);
    EXPECT_EQ(ReadText("Note"), "");
    Tap("Afraid");
    // Choosing one toggle has to switch off the other.
    EXPECT_FALSE(Get<Toggle>("Calm")->IsOn());
    Drag("Volume/Area/Handle", {30, 0});
    EXPECT_GT(Get<Slider>("Volume")->Value(), 0.7);
    Tap("Controls/Name");
    Type("阿雾");
    EXPECT_EQ(Get<InputField>("Controls/Name")->Content(), "阿雾");
    auto before = ReadText("Localized");
    Tap("Language");
    // The entries of the list are told apart by place only, so the second one gets a name that Tap
    // can find.
    Find("Dropdown List")->AllInChildren<Toggle>()[1]->Owner()->SetName("Second");
    Tap("Second");
    EXPECT_EQ(ReadText("Language"), "English");
    EXPECT_NE(ReadText("Localized"), before);
    Drag("Rows/List", {0, 100});
    EXPECT_LT(Get<ScrollView>("Rows/List")->NormalizedPosition().Y, 0.9);
    Drag("Cards", {-60, 0});
    EXPECT_GT(Get<ScrollView>("Cards")->NormalizedPosition().X, 0.1);

    Tap("Tab_Words");
    // The typing has only begun, so words from further on can't be there yet. The four seconds of
    // Wait are enough for 240 characters at the 60 a second of GalleryWriting.
    EXPECT_THAT(ReadText("Chinese/Words"), Not(testing::HasSubstr("侧耳倾听")));
    Wait();
    EXPECT_THAT(ReadText("Chinese/Words"), testing::HasSubstr("侧耳倾听"));
    EXPECT_THAT(ReadText("English/Words"), testing::HasSubstr("Raise the lamp"));

    Tap("Tab_Motion");
    Tap("Button_Push");
    Seconds(0.5f);
    EXPECT_EQ(Get<Animator>("Door")->State(), "Open");
    EXPECT_THAT(ReadText("Names"), testing::HasSubstr("creak"));
    Tap("Button_Sequence");
    Tap("Button_Shake");
    // The sequence takes a second and is cut short here. Completing it must still leave the card
    // at full alpha and make the last call, which writes the words.
    Tap("Button_End");
    EXPECT_THAT(ReadText("Names"), testing::HasSubstr("All done"));
    EXPECT_EQ(Get<CanvasGroup>("Card")->Alpha, 1);

    Tap("Tab_Light");
    for (auto& pass : Find("Ground/Passes")->Children()) {
        // Passes have to start switched off: the first tap puts one on, the second takes it away,
        // so none is left on for the next.
        Tap("Choices/" + pass->Name());
        EXPECT_TRUE(pass->IsActive()) << pass->Name();
        Frames(2);
        Tap("Choices/" + pass->Name());
        EXPECT_FALSE(pass->IsActive());
    }
}

TEST_F(Gallery, CostsNoMemoryWhileNothingHappens)
{
    Open();
    Input::PutMouse({300, 300}); // it lies there, too
    Seconds(1);
    // The second before lets everything come to rest; after that three frames may not allocate
    // even once.
    EXPECT_EQ(CountAllocations([&] { Frames(3); }), 0);
}

TEST_F(Gallery, LooksRightOnEveryScreen)
{
    if (!CanDraw())
        GTEST_SKIP() << "no picture to be had";
    Clock::Stop(0); // carets blink by it
    Open();
    for (std::string page : {"Widgets", "Words", "Pictures", "Motion", "Light"}) {
        Tap("Tab_" + page);
        Wait();
        if (page == "Widgets") { // while somebody writes and chooses
            Tap("Controls/Name");
            Type("阿");
            // A finished character stands in the field and an unfinished one after it, so the
            // picture shows both.
            Input::PutComposition("wu");
            Frames();
            Get<Dropdown>("Language")->Open();
        }
        if (page == "Motion")
            for (auto [width, height, screen] : {std::tuple{800, 360, "phone"}, {640, 480, "tablet"}})
                EXPECT_TRUE(LooksLike(TakePicture(width, height), std::string("gallery-") + screen));
        // These two are off until tapped, and wouldn't be in the picture.
        if (page == "Light")
            for (auto* pass : {"晕影 Vignette", "水波 Wave"})
                Tap(std::string("Choices/") + pass);
        EXPECT_TRUE(LooksLike(TakePicture(1280, 720), "gallery-" + page));
        // Opened on the first page only, but closed on every round, before the next tab is tapped.
        Get<Dropdown>("Language")->Close();
    }
    // Reached even if a picture differs, since EXPECT goes on. An ASSERT in the loop would leave
    // the clock stopped for whatever runs next.
    Clock::Run();
}
