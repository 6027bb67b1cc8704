#pragma once

#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

// One of several texts. A tap opens the list: a copy of its template, which an object named "Dropdown List" is then, with
// a row for each option. The row is the first toggle in the template, and shows its option in the first text below it.
class Dropdown : public Selectable
{
public:
    // With the number of the option. Setting the one it has already raises nothing.
    BoundEvent<int> OnChange;
    Weak<Text> Caption; // shows what is chosen
    Weak<SceneObject> List;

    const std::vector<std::string>& Options() const { return _options; }
    void SetOptions(std::vector<std::string> options);
    int Value() const { return _value; }
    void SetValue(int value);
    void SetValueSilently(int value);

    bool IsOpen() const { return bool(_open); }
    void Open();
    void Close();

    void OnPointerClick(const PointerEvent& event) override;
    void OnCreated() override;
    void OnLate() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    void FillRows();
    void Cover();

    std::vector<std::string> _options;
    int _value = 0;
    Weak<SceneObject> _open, _cover;
};
