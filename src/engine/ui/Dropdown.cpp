/*
 * Opens a copy of the list template with a row for each option, above an unseen cover that catches
 * touches beside it. A tap on a row closes both and sets the value, which renews the caption and
 * raises OnChange if the number is a new one. Copy and cover are held by weak references, and
 * IsOpen asks nothing but the one to the copy.
 */
#include "engine/ui/Dropdown.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/data/Template.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/SingleTap.h"
#include "engine/ui/Toggle.h"

#include <algorithm>

REGISTER_CLASS(Dropdown);

namespace {

constexpr int ListOrder = 30000; // over everything else

// The canvas that all others of the object lie on.
Ref<Canvas> ScreenOf(Ref<SceneObject> object)
{
    Ref<Canvas> screen;
    for (; object; object = object->Parent())
        if (auto canvas = object->Get<Canvas>())
            screen = canvas;
    return screen;
}

// A list that would reach below the screen moves up as far as it must.
void KeepOnScreen(const Ref<SceneObject>& list)
{
    auto screen = ScreenOf(list);
    if (!screen)
        return;
    // The bottom edge is read from the rectangle, which the rows just filled in may change, so the
    // layout comes first. With the screen ending at -180 and the list at -200, 20 are missing and
    // the list moves up by 20.
    Layout::Rebuild(list);
    auto bottom = [](const Ref<RectTransform>& rect) { return rect->ToWorld(Vec3(0, rect->LocalRect().Y)).Y; };
    float missing = bottom(screen->Owner()->Rect()) - bottom(list->Rect());
    if (missing > 0)
        list->Trans()->SetPosition(list->Trans()->Position() + Vec3(0, missing));
}

} // namespace

void Dropdown::SetOptions(std::vector<std::string> options)
{
    _options = std::move(options);
    // Brings the old number into the range of the new options: 5 becomes 2 if there are three. The
    // caption follows, but OnChange isn't raised.
    SetValueSilently(_value);
}

void Dropdown::SetValue(int value)
{
    int before = _value;
    SetValueSilently(value);
    // A listener may destroy the dropdown, so this reference holds it until Raise is done.
    Ref<Dropdown> self(this);
    if (_value != before)
        OnChange.Raise(_value);
}

void Dropdown::SetValueSilently(int value)
{
    // The inner max keeps the upper limit from falling to -1 without options, as clamp needs
    // limits in order. The value is then 0 though no such option exists, which is why the caption
    // checks for that.
    _value = std::clamp(value, 0, std::max(static_cast<int>(_options.size()) - 1, 0));
    if (auto caption = Caption.Lock())
        caption->SetContent(_options.empty() ? "" : _options[_value]);
}

void Dropdown::Open()
{
    auto list = List.Lock();
    if (IsOpen() || !list)
        return;
    Cover();
    auto open = CopyOf(list);
    open->SetName("Dropdown List");
    auto canvas = open->GetOrAdd<Canvas>();
    canvas->SortingOrder = ListOrder;
    open->GetOrAdd<SingleTap>();
    // Has to be set before FillRows, which finds the rows through it.
    _open = open;
    FillRows();
    open->SetActive(true);
    KeepOnScreen(open);
}

void Dropdown::FillRows()
{
    auto first = _open->GetInChildren<Toggle>(true);
    if (!first)
        return Log::Error(Owner()->Path() + ": the list has no toggle to make rows of");
    auto row = first->Owner();
    for (int i = 0; i < static_cast<int>(_options.size()); ++i) {
        // The last option takes the original row and the others take copies, so three options need
        // two copies. The original must stay unfilled until then, or the copies would start with
        // its text. Moving each to the end puts the rows in the order of the options.
        auto copy = i + 1 < static_cast<int>(_options.size()) ? CopyOf(row) : row;
        copy->SetAsLastSibling();
        copy->SetActive(true);
        if (auto text = copy->GetInChildren<Text>(true))
            text->SetContent(_options[i]);
        auto toggle = copy->Get<Toggle>();
        toggle->SetOnSilently(i == _value);
        // The new state of the toggle is ignored: whichever way it switched, its row is the
        // choice. If that option was set already, SetValue raises nothing.
        toggle->OnChange.Add([self = Weak(Ref(this)), i](bool) {
            if (auto dropdown = self.Lock()) {
                dropdown->Close();
                dropdown->SetValue(i);
            }
        });
    }
    if (_options.empty())
        row->SetActive(false);
}

// A touch beside the list closes it and does nothing else.
void Dropdown::Cover()
{
    auto screen = ScreenOf(Owner());
    if (!screen)
        return;
    auto cover = SceneObject::CreateRect("Dropdown Cover", screen->Owner());
    cover->Rect()->Stretch();
    // One below the list, so the cover lies over canvases of lower order and still leaves the rows
    // within reach.
    cover->Add<Canvas>()->SortingOrder = ListOrder - 1;
    // At alpha 0 Graphic::Draw leaves the image out, but IsHitBy doesn't look at the colour, so it
    // still takes touches.
    cover->Add<Image>()->SetAlpha(0);
    cover->Add<SingleTap>(); // or whoever taps twice sees no list
    cover->Add<Button>()->OnClick.Add([self = Weak(Ref(this))] {
        if (auto dropdown = self.Lock())
            dropdown->Close();
    });
    _cover = cover;
}

// Does nothing when nothing is open, so Escape, a tap on the cover, OnDisabled and OnDestroyed can
// all end here without asking first.
void Dropdown::Close()
{
    for (auto* part : {&_open, &_cover})
        if (auto object = part->Lock())
            object->Destroy();
}

void Dropdown::OnPointerClick(const PointerEvent&)
{
    if (CanBeUsed())
        Open();
}

// Whatever else the key would close is covered, and stays.
void Dropdown::OnLate()
{
    Selectable::OnLate();
    if (Input::WentDown(EKey::Escape))
        Close();
}

void Dropdown::OnCreated()
{
    Selectable::OnCreated();
    // The template only serves to be copied and stays hidden itself.
    if (auto list = List.Lock())
        list->SetActive(false);
    SetValueSilently(_value);
}

void Dropdown::OnDisabled()
{
    Selectable::OnDisabled();
    Close();
}

void Dropdown::OnDestroyed() { Close(); }

void Dropdown::Describe(Fields& f)
{
    Selectable::Describe(f);
    f("Caption", Caption);
    f("List", List);
    f("Options", _options);
    f("Value", _value);
    f("OnChange", OnChange, Authored | Copied);
}
