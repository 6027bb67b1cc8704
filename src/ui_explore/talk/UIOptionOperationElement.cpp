/*
 * Fills a pooled row of the menu from one option and reports what the player does with it.
 * FreshData stores the option and sets the first look; the toggle then tells the panel that the
 * row is chosen, and the panel answers through FreshButtonActive on the old row and the new one.
 * The inner button hands the stored option to the panel, which runs it. Clear resets the row
 * before it goes back to the pool.
 */
#include "ui_explore/talk/UIOptionOperationElement.h"

#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/text/Markup.h"
#include "engine/text/Typesetting.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "services/AudioManager.h"
#include "ui/widgets/UIImageSwitch.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(UIOptionOperationElement);

namespace {

// Pictures of the switch: a check that can be repeated, one that can't, and anything else.
constexpr int Pictures[][2] = {{0, 4}, {1, 5}, {2, 3}};
constexpr Color OnLamplight{0.047f, 0.043f, 0.043f, 1};

bool IsWestern(char32_t character) { return character < 0x2000; }

} // namespace

void UIOptionOperationElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("ShowMaxCount", ShowMaxCount, Authored | Copied);
    f.Bind("Anim_Content", Anim_Content);
    f.Bind("Anim_Content", _group);
    f.Bind("Anim_Content/Toggle_Button", Toggle_Button);
    const std::string look = "Anim_Content/Toggle_Button/ImageSwitch_Select";
    f.Bind(look, ImageSwitch_Select);
    f.Bind(look, _switchAnim);
    BIND_ALL(look + "/", Text_Select, Button_Select);
    f.Bind(look + "/Button_Select/Text_Confire", Text_Confire);
}

void UIOptionOperationElement::OnCreated()
{
    Toggle_Button->OnChange.Add([self = Weak<UIOptionOperationElement>(this)](bool isOn) {
        // Only switching on is reported. A row that loses the choice gets its look back from the
        // panel's Select.
        if (isOn)
            UIOptionOperationPanel::Instance()->Select(self.Lock());
    });
    Button_Select->OnClick.Add([self = Weak<UIOptionOperationElement>(this)] {
        auto panel = UIOptionOperationPanel::Instance();
        // Taps that come while rows are still being added are dropped, without a sound.
        if (!panel->IsComplete)
            return;
        AudioManager::PlayFx(&SoundFxConfig::EventButton);
        panel->SetActionData(self->Data);
    });
}

void UIOptionOperationElement::FreshData(const OptionViewData& data, const Ref<ToggleGroup>& group)
{
    // Stored first, since FreshButtonActive below picks the picture from it.
    Data = data;
    // Where there is nothing to read first, one tap is enough.
    const auto& about = data.OptionDes;
    _switchAnim->SetBool("IsPlain", about.FirstDes.empty() && about.SecondDes.empty() && about.OtherDes.empty());
    FreshButtonActive(false);
    Anim_Content->Play("Show");
    Toggle_Button->Group = group;
    Text_Select->SetContent(Arrange(data.OptionName, ShowMaxCount));
}

void UIOptionOperationElement::FreshButtonActive(bool isSelected)
{
    // A skill that isn't double takes the second pair: 1 while it isn't chosen, 5 when it is.
    // IsDouble matters only for skills.
    ImageSwitch_Select->SetImage(Pictures[!Data.IsSkillBtn ? 2 : Data.IsDouble ? 0 : 1][isSelected]);
    _switchAnim->SetBool("IsActive", isSelected);
    Text_Select->Color = isSelected ? OnLamplight : Color();
}

void UIOptionOperationElement::Clear()
{
    Data = {};
    // The panel's group doesn't allow all toggles to be off, so the row leaves it before it is
    // switched off.
    Toggle_Button->Group = nullptr;
    Toggle_Button->SetOnSilently(false);
    // It stays unseen until it is shown again.
    _group->Alpha = 0;
    _switchAnim->SetBool("IsActive", false);
}

std::string UIOptionOperationElement::Arrange(const std::string& label, size_t firstLine)
{
    std::vector<char32_t> letters;
    for (MarkupReader reader(label); reader.Next();)
        letters.push_back(reader.Character);
    constexpr size_t longest = 10, shortest = 5;
    // A label of three characters gets 2 * (5 - 3) = 4 blanks, an empty one gets 10.
    if (letters.size() < shortest)
        return label + std::string(2 * (shortest - letters.size()), ' ');
    // Where words have blanks between them, the lines break there by themselves, and so do those of a whole sentence. One
    // letter alone isn't worth a line, and none begins with what closes a sentence.
    if (label.find('\n') != label.npos || letters.size() <= longest || letters.size() > 2 * firstLine ||
        firstLine + 1 >= letters.size() || (firstLine && IsWestern(letters[firstLine - 1])) ||
        IsWestern(letters[firstLine]) ||
        (firstLine && !Typesetting::CanBreakBetween(letters[firstLine - 1], letters[firstLine])))
        return label;
    // With firstLine at 10, only labels of 12 to 20 characters get this far: 11 would leave one
    // letter alone, 21 is more than twice the first line. The label is read again up to the break,
    // because the cut needs a position in the raw string, not a count of characters.
    MarkupReader reader(label);
    for (size_t i = 0; i < firstLine; ++i)
        reader.Next();
    return label.substr(0, reader.Position()) + "\n" + label.substr(reader.Position());
}
