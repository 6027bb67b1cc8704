/*
 * Builds a panel around one missing or broken thing after another and checks that each is reported
 * by name while a button beside it still works. The fixture lays out a broken sound, picture and
 * template. Each case is pasted into a template of its own, loaded, created under the canvas and
 * given two frames, and then the button is tapped.
 */
#include "engine/data/Template.h"
#include "engine/files/Resources.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Button.h"
#include "tests/Game.h"
#include "tests/engine/draw/Pictures.h"

#include <fstream>

using testing::HasSubstr;

// Whatever is missing or broken is told with its place, and the player goes on.
class BrokenThingsTest : public Game
{
protected:
    BrokenThingsTest()
    {
        // Sounds are looked for in this folder, so Cracked.ogg is found and fails only when it is
        // read.
        setenv("HOLLOWMERE_CONTENT", Folder().c_str(), 1);
        std::ofstream(Folder() + "/Cracked.ogg") << "no sound";
        Resources::Give("Broken.png", "no picture");
        Resources::Give("Broken.json", R"({"Name": )");
    }
    ~BrokenThingsTest() override
    {
        Mixer::Close();
        unsetenv("HOLLOWMERE_CONTENT");
    }
};

TEST_F(BrokenThingsTest, EndNothing)
{
    CanDraw();
    Show(R"([{"Name": "Go", "Image": {}, "Button": {}}])");
    int taps = 0;
    Get<Button>("Go")->OnClick.Add([&] { ++taps; });

    int count = 0;
    for (auto [what, told] : std::initializer_list<std::pair<const char*, const char*>>{
             {R"("Image": {"Sprite": "Nowhere/Lamp"})", "Nowhere/Lamp"},
             {R"("Image": {"Sprite": "Broken"})", "Broken.png"},
             {R"("Image": {"Material": "Nowhere/Glow"})", "Nowhere/Glow"},
             {R"("Text": {"Content": "雾", "Font": "Scrawl"})", "Scrawl"},
             {R"("AudioSource": {"Clip": "Nowhere/Knock", "Loop": true})", "Nowhere/Knock"},
             {R"("AudioSource": {"Clip": "Cracked", "Loop": true})", "Cracked.ogg"},
             {R"("Animator": {"Controller": "Nowhere/Flame"})", "Nowhere/Flame"},
             {R"("Ghost": {})", "Ghost"},
             {R"("Image": {}, "Slider": {"Handle": "Way/Handle"})", "Way/Handle"},
             {R"("Image": {}, "Button": {"OnClick": "..:Dance"})", "Dance"},
             {R"("Children": [{"Template": "Nowhere/Row"}])", "Nowhere/Row"},
             {R"("Children": [{"Template": "Broken"}])", "Broken.json"},
         }) {
        // Each case gets a new name, so no template loaded earlier can stand in for it. Panels lie
        // at 200 to the side, where they don't cover Go.
        auto path = "Panel" + std::to_string(++count);
        Resources::Give(path + ".json", std::string(R"({"Name": "Panel", "Rect": {"At": [200, 0]}, )") + what + "}");
        // A template that can't be loaded gives null, and then only the error is left to check.
        if (auto panel = Resources::Load<Template>(path))
            panel->Create(Find("Canvas"));
        Frames(2);
        Tap("Go");
        // Both numbers run on through all cases, one tap for each, and earlier panels stay on the
        // screen.
        EXPECT_EQ(taps, count) << what;
        EXPECT_THAT(Errors(), Contains(HasSubstr(told))) << what;
    }
}
