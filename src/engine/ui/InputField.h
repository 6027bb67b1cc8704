#pragma once

#include "engine/input/Input.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

// A line that the player writes, with whatever the system offers for that: Chinese is put together before it arrives.
class Image;

class InputField : public Selectable
{
public:
    // With the new content. Setting the content it has already raises nothing.
    BoundEvent<const std::string&> OnChange;
    // When the player is done.
    BoundEvent<const std::string&> OnEnd;
    Weak<Text> Line;
    Weak<Graphic> Placeholder; // seen while there is nothing else
    int CharacterLimit = 0;    // 0: none

    const std::string& Content() const { return _content; }
    void SetContent(const std::string& content);

    bool IsEditing() const { return _isEditing; }
    void BeginEditing();
    void EndEditing();

    void OnPointerClick(const PointerEvent& event) override;
    void OnCreated() override;
    void OnDisabled() override;
    void OnFrame() override;
    // After the layout: the caret stands where the text is.
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    void Insert(std::string_view text);
    void Remove(size_t from, size_t count);
    void Press(EKey key);
    void Show();
    void ShowCaret();
    Ref<class Image> Mark(std::string name);

    std::string _content;
    size_t _caret = 0; // in characters
    bool _isEditing = false;
    double _since = 0; // when the caret last moved
    float _home = 0;   // where the line stands while it fits
    Weak<class Image> _bar, _underline;
};
