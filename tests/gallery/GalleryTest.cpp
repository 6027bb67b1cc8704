#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Template.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"
#include "engine/motion/Tween.h"
#include "engine/text/Markup.h"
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
#include <sstream>

namespace {

constexpr const char* Pages[] = {
    "第<color=#A8322A>三</color>夜，雾又漫过了堤岸。守灯人说他什么也没听见，可他的<b>靴子</b>是湿的。\n\n"
    "<size=15>你可以</size>\n<a href=lamp>[举起提灯]</a>\n<a href=listen>[侧耳倾听，直到水声停下来为止]</a>",
    "On the <color=#A8322A>third</color> night the fog came over the dyke again. The keeper says that he heard nothing, "
    "but his <b>boots</b> are wet.\n\n<size=15>You may</size>\n<a href=lamp>[raise the lamp]</a>\n"
    "<a href=listen>[listen until the water falls silent]</a>"};

// A page that is typed, and turned by a button.
class GalleryPaper : public Component
{
public:
    std::string Chosen;

    void Switch()
    {
        _page = 1 - _page;
        Type();
    }
    void OnStarted() override
    {
        Words()->OnLink.Add([this](auto& target) { Chosen = target; });
        Type();
    }

private:
    Ref<Text> Words() const { return Owner()->GetInChildren<Text>(); }
    void Type()
    {
        auto words = Words();
        words->SetContent(Pages[_page]);
        size_t count = CountVisible(Pages[_page]);
        Tweens::Run(words, 0.5f, [words = words.Raw(), count](float progress) {
            words->VisibleCharacters = static_cast<size_t>(progress * static_cast<float>(count));
        });
    }
    int _page = 0;
};
REGISTER_CLASS(GalleryPaper);
REGISTER_OPERATION(GalleryPaper, Switch);

} // namespace

// Shows what the layer under the game can do, and taps through it.
class Gallery : public Game
{
protected:
    Gallery()
    {
        std::stringstream text;
        text << std::ifstream(SourceFolder() + "/tests/gallery/Gallery.json").rdbuf();
        Resources::Give("Scenes/Gallery.json", text.str());
        CanDraw();
        Forget(Scene::Load("Gallery"));
        Frames(2);
        auto row = Resources::Load<Template>("UI/Shared/Button");
        for (int i = 1; i <= 12; ++i)
            row->Create(Find("Rows/Viewport/Content"))->GetInChildren<Text>()->SetContent("线索 Clue " + ToText(i));
        Seconds(1);
    }
};

TEST_F(Gallery, CanBeUsed)
{
    EXPECT_THAT(ReadText("Words"), testing::HasSubstr("守灯人"));
    Tap("Button_Start");
    Seconds(1);
    EXPECT_THAT(ReadText("Words"), testing::HasSubstr("The keeper"));
    Tap("Afraid");
    EXPECT_FALSE(Get<Toggle>("Calm")->IsOn());
    Drag("Volume/Area/Handle", {30, 0});
    EXPECT_GT(Get<Slider>("Volume")->Value(), 0.7);
    Tap("Language");
    Find("Dropdown List")->AllInChildren<Toggle>()[1]->Owner()->SetName("Second");
    Tap("Second");
    EXPECT_EQ(ReadText("Language"), "English");
    Tap("Controls/Name");
    Type("阿雾");
    EXPECT_EQ(Get<InputField>("Controls/Name")->Content(), "阿雾");
    Drag("Rows", {0, 100});
    EXPECT_LT(Get<ScrollView>("Rows")->NormalizedPosition().Y, 0.9);
}

TEST_F(Gallery, CostsNoMemoryWhileNothingHappens)
{
    Window::Close();
    Input::PutMouse({300, 300}); // it lies there, too
    Frames(3);
    EXPECT_EQ(CountAllocations([&] { Frames(3); }), 0);
}

TEST_F(Gallery, LooksRightOnEveryScreen)
{
    if (!CanDraw())
        GTEST_SKIP() << "no picture to be had";
    EXPECT_TRUE(LooksLike(TakePicture(1280, 720), "gallery"));
    EXPECT_TRUE(LooksLike(TakePicture(800, 360), "gallery-phone"));
    EXPECT_TRUE(LooksLike(TakePicture(640, 480), "gallery-tablet"));
}
