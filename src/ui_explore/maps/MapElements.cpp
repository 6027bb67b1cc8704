#include "ui_explore/maps/MapElements.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/MapEventHelper.h"
#include "map/rooms/BattleMapViewConfig.h"

REGISTER_CLASS(UIMapChooseElement);
REGISTER_CLASS(UIMapPowerElement);

// --- A place ---

void UIMapChooseElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("SelectLoopSpr", SelectLoopSpr, Authored | Copied);
    f("SelectConsumeSpr", SelectConsumeSpr, Authored | Copied);
    f("SelectNotSpr", SelectNotSpr, Authored | Copied);
    f("NoneLoopSpr", NoneLoopSpr, Authored | Copied);
    f("NoneConsumeSpr", NoneConsumeSpr, Authored | Copied);
    f("NoneNotSpr", NoneNotSpr, Authored | Copied);
    f("SelectColor", SelectColor, Authored | Copied);
    f("NotColor", NotColor, Authored | Copied);
    f("MoveTime", MoveTime, Authored | Copied);
    f("MoveXDis", MoveXDis, Authored | Copied);
    BIND_ALL("", Image_SelectBg, Image_NotBg, Text_NodeName, Button_Click);
}

void UIMapChooseElement::OnCreated()
{
    _labelPlace = Text_NodeName->Rect()->AnchoredPosition();
    _selectPlace = Image_SelectBg->Rect()->AnchoredPosition();
}

void UIMapChooseElement::Refesh(const Ref<MapNodeData>& data, std::function<void()> onClick)
{
    NodeData = data;
    NodeIsTrigger = MapEventHelper::IsReach(data->TriggerChecks, nullptr);
    Owner()->SetActive(MapEventHelper::IsReach(data->DisplayChecks, nullptr));
    GameHelper::SetLocalization(Text_NodeName.Lock(), data->NodeName);
    Button_Click->OnClick.RemoveAll();
    Button_Click->OnClick.Add(std::move(onClick));
}

void UIMapChooseElement::SetState(ENodeState state)
{
    State = state;
    const auto index = static_cast<size_t>(state);
    Image_SelectBg->SetSprite(std::array{SelectLoopSpr, SelectConsumeSpr, SelectNotSpr}[index]);
    Image_NotBg->SetSprite(std::array{NoneLoopSpr, NoneConsumeSpr, NoneNotSpr}[index]);
}

void UIMapChooseElement::SetSelected(bool selected)
{
    Image_SelectBg->Owner()->SetActive(selected);
    Image_NotBg->Owner()->SetActive(!selected);
    Text_NodeName->Color = selected ? SelectColor : NotColor;
    auto slide = [](const Ref<RectTransform>& part, Vec2 place, float seconds) {
        Tweens::Change(part, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, place, seconds);
    };
    const float seconds = selected ? MoveTime : 0;
    slide(Image_SelectBg->Rect(), selected ? Vec2{0, _selectPlace.Y} : _selectPlace, seconds);
    slide(Text_NodeName->Rect(), selected ? _labelPlace + Vec2{MoveXDis, 0} : _labelPlace, seconds);
}

// --- An effort ---

void UIMapPowerElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("GreenSpr", GreenSpr, Authored | Copied);
    f("YelSpr", YelSpr, Authored | Copied);
    f("NoneSpr", NoneSpr, Authored | Copied);
    f.Bind("Image_Power", Image_Power);
}

void UIMapPowerElement::SwitchPowerSpr(EPowerState state)
{
    if (auto blink = std::exchange(_blink, nullptr))
        blink->Kill();
    Image_Power->SetAlpha(1);
    Image_Power->SetSprite(std::array{GreenSpr, YelSpr, NoneSpr}[static_cast<size_t>(state)]);
    if (state == EPowerState::Consume)
        _blink = Tweens::Change(Image_Power.Lock(), &Graphic::Alpha, &Graphic::SetAlpha, 0.5f, 0.5f)->Repeat(-1, true);
}
