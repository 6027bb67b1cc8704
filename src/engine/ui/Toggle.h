#pragma once

#include "engine/ui/Selectable.h"

class ToggleGroup;

// On or off.
class Toggle : public Selectable
{
public:
    // With the new value. Setting the value it has already raises nothing.
    BoundEvent<bool> OnChange;
    Weak<Graphic> Checkmark; // seen while it is on
    // Only one of a group is on. Joining one selects nothing.
    Weak<ToggleGroup> Group;

    bool IsOn() const { return _isOn; }
    // The last one of a group stays on, unless the group allows that all are off.
    void SetOn(bool isOn);
    // Without the event, for rows that are used again. The rest of the group goes off as silently.
    void SetOnSilently(bool isOn);

    void OnPointerClick(const PointerEvent& event) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void Describe(Fields& f) override;

private:
    friend class ToggleGroup;
    void Change(bool isOn, bool isSilent);
    void ShowMark();

    bool _isOn = false;
};

class ToggleGroup : public Component
{
public:
    bool AllowsAllOff = false;

    // None if all are off.
    Ref<Toggle> Selected() const;

    void Describe(Fields& f) override;

private:
    friend class Toggle;
    void TurnOthersOff(const Toggle& except, bool isSilent);
};
