/*
 * Switches between on and off, and keeps the enabled toggles of a group to one that is on. Clicks
 * and SetOn pass through the group's rule, then Change stores the state, shows the mark, turns the
 * others off and raises OnChange. Groups hold no list of members; they search the shared list of
 * enabled toggles.
 */
#include "engine/ui/Toggle.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

#include <algorithm>

REGISTER_CLASS(Toggle);
REGISTER_CLASS(ToggleGroup);

namespace {

std::vector<Toggle*> running; // groups look for theirs here

} // namespace

void Toggle::SetOn(bool isOn)
{
    auto group = Group.Lock();
    // Clicking the selected toggle again changes nothing, unless its group allows all to be off.
    bool isNeeded = group && !group->AllowsAllOff && group->Selected().Raw() == this;
    if (isOn || !isNeeded)
        Change(isOn, false);
}

// Skips the check in SetOn, so this can switch off the last one of a group.
void Toggle::SetOnSilently(bool isOn) { Change(isOn, true); }

void Toggle::Change(bool isOn, bool isSilent)
{
    if (isOn == _isOn)
        return;
    Ref<Toggle> self(this);
    auto group = Group.Lock();
    _isOn = isOn;
    ShowMark();
    // Those that go off say so first, so that whoever was just selected has the last word.
    if (isOn && group)
        group->TurnOthersOff(*this, isSilent);
    if (!isSilent)
        OnChange.Raise(isOn);
}

void Toggle::ShowMark()
{
    if (auto mark = Checkmark.Lock())
        mark->SetEnabled(_isOn);
}

void Toggle::OnPointerClick(const PointerEvent&)
{
    if (CanBeUsed())
        SetOn(!_isOn);
}

void Toggle::OnCreated()
{
    Selectable::OnCreated();
    ShowMark();
}

void Toggle::OnEnabled()
{
    Selectable::OnEnabled();
    running.push_back(this);
}

void Toggle::OnDisabled()
{
    Selectable::OnDisabled();
    std::erase(running, this);
}

void Toggle::Describe(Fields& f)
{
    Selectable::Describe(f);
    f("IsOn", _isOn);
    f("Checkmark", Checkmark);
    f("Group", Group);
    f("OnChange", OnChange, Authored | Copied);
}

Ref<Toggle> ToggleGroup::Selected() const
{
    auto found = std::find_if(running.begin(), running.end(),
                              [this](auto* toggle) { return toggle->_isOn && toggle->Group.Lock().Raw() == this; });
    return found == running.end() ? nullptr : Ref<Toggle>(*found);
}

void ToggleGroup::TurnOthersOff(const Toggle& except, bool isSilent)
{
    // Collected first, because listeners may enable or disable toggles and so alter the list.
    // Change is called instead of SetOn, which could refuse to switch off one that still counts as
    // selected.
    std::vector<Ref<Toggle>> others;
    for (auto* toggle : running)
        if (toggle != &except && toggle->_isOn && toggle->Group.Lock().Raw() == this)
            others.emplace_back(toggle);
    for (auto& toggle : others)
        toggle.Raw()->Change(false, isSilent);
}

FIELDS_OF(ToggleGroup, Component, AllowsAllOff)
