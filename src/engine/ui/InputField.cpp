/*
 * Edits one line of text: each frame the strokes change _content and _caret, then the line, a
 * caret bar and an underline are brought up to date. _caret counts characters while strings are
 * cut by bytes, so ByteAt has to stand between them. Insert and Remove move the caret and end in
 * SetContent, which applies the limit and raises OnChange. What is still being composed is put
 * into the shown text only, not into _content.
 */
#include "engine/ui/InputField.h"

#include "engine/base/Clock.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"

#include <algorithm>
#include <cmath>

REGISTER_CLASS(InputField);

namespace {

// Where a character begins, in bytes.
size_t ByteAt(std::string_view text, size_t character) { return FirstCharacters(text, character).size(); }

// A line has no breaks and no other invisible signs.
std::string OneLine(std::string_view text)
{
    std::string result;
    for (char c : text)
        if (static_cast<unsigned char>(c) >= ' ' && c != 127)
            result += c;
    return result;
}

} // namespace

void InputField::SetContent(const std::string& content)
{
    std::string fitting(CharacterLimit > 0 ? FirstCharacters(content, CharacterLimit) : std::string_view(content));
    // The same text raises nothing, so a listener that writes back what it was given starts no
    // endless round.
    if (fitting == _content)
        return;
    _content = fitting;
    _caret = std::min(_caret, CountCharacters(_content));
    Show();
    // A listener may set other content or destroy the field; the local text and this reference
    // outlast both.
    Ref<InputField> self(this);
    OnChange.Raise(fitting);
}

void InputField::Insert(std::string_view text)
{
    std::string line = OneLine(text);
    if (CharacterLimit > 0) {
        // The counts are unsigned: with a limit of 5 and 7 characters present, 5 - 7 would wrap to
        // a huge number, while 7 - 7 gives 0. The new text is cut here because SetContent would
        // cut the end of the whole instead.
        size_t room = std::max<size_t>(CharacterLimit, CountCharacters(_content)) - CountCharacters(_content);
        line = FirstCharacters(line, room);
    }
    std::string content = _content;
    // After two Chinese characters of three bytes each the caret is 2, but the text goes in at
    // byte 6.
    content.insert(ByteAt(content, _caret), line);
    _caret += CountCharacters(line);
    SetContent(content);
}

void InputField::Remove(size_t from, size_t count)
{
    std::string content = _content;
    size_t start = ByteAt(content, from);
    // Both ends are found in the text before anything is erased. Taking character 1 out of "a中b"
    // gives the bytes 1 and 4, so three bytes go.
    content.erase(start, ByteAt(content, from + count) - start);
    _caret = from;
    SetContent(content);
}

void InputField::Press(EKey key)
{
    size_t count = CountCharacters(_content);
    switch (key) {
    case EKey::Backspace:
        if (_caret > 0)
            Remove(_caret - 1, 1);
        break;
    case EKey::Delete:
        if (_caret < count)
            Remove(_caret, 1);
        break;
    // Subtracts 1 if there is a character to the left and 0 at the start, so the unsigned caret
    // can't wrap around.
    case EKey::Left: _caret -= _caret > 0; break;
    case EKey::Right: _caret += _caret < count; break;
    case EKey::Home: _caret = 0; break;
    case EKey::End: _caret = count; break;
    case EKey::Enter:
    // Escape ends editing just as Enter does, and what was written stays.
    case EKey::Escape: EndEditing(); break;
    default: break;
    }
}

void InputField::BeginEditing()
{
    // Sets the flag and tells what it was, so another call while editing neither moves the caret
    // nor begins typing again.
    if (std::exchange(_isEditing, true))
        return;
    _caret = CountCharacters(_content);
    _since = Clock::Seconds();
    Rect area;
    auto canvas = Owner()->GetInParents<Canvas>();
    // Two opposite corners give the field's rectangle on the screen. Without a canvas or a camera
    // the area keeps its default.
    if (auto camera = canvas ? canvas->ShownBy() : nullptr) {
        auto place = Owner()->Rect();
        Rect local = place->LocalRect();
        Vec2 from = camera->WorldToScreen(place->ToWorld({local.X, local.Y})).Flat();
        Vec2 to = camera->WorldToScreen(place->ToWorld({local.Right(), local.Top()})).Flat();
        area = {from.X, from.Y, to.X - from.X, to.Y - from.Y};
    }
    Input::BeginTyping(area);
    Show();
}

void InputField::EndEditing()
{
    // Enter, a touch elsewhere and OnDisabled may all lead here, but only the first call gets
    // past, so OnEnd is raised once for each editing. The flag is off before Show, which then
    // leaves the composition out.
    if (!std::exchange(_isEditing, false))
        return;
    Input::EndTyping();
    Show();
    Ref<InputField> self(this);
    OnEnd.Raise(std::string(_content));
}

void InputField::OnPointerClick(const PointerEvent& event)
{
    if (!CanBeUsed())
        return;
    BeginEditing();
    // Comes after BeginEditing, which puts the caret at the end. The shown line may also hold a
    // composition, so the place found in it is limited to the length of the content.
    if (auto line = Line.Lock())
        _caret = std::min(line->Lines().CaretAt(line->Trans()->ToLocal(event.World).Flat()), CountCharacters(_content));
}

void InputField::OnCreated()
{
    Selectable::OnCreated();
    if (auto line = Line.Lock()) {
        auto style = line->Style();
        style.HasMarkup = false; // what players write is shown as it is
        style.Horizontal = EHorizontalOverflow::Overflow;
        line->SetStyle(style);
        // The place where the line rests; ShowCaret counts its shift from here.
        _home = line->Rect()->AnchoredPosition().X;
    }
    Show();
}

void InputField::OnDisabled()
{
    Selectable::OnDisabled();
    EndEditing();
}

void InputField::OnFrame()
{
    if (!_isEditing)
        return;
    // Walks over a copy, so the loop doesn't depend on the list of Input while listeners run. If a
    // stroke ends the editing, those after it are dropped.
    for (auto& stroke : std::vector(Input::Strokes())) {
        if (!_isEditing)
            return;
        // Starts the blinking over, so the bar is lit right after a stroke.
        _since = Clock::Seconds();
        stroke.Text.empty() ? Press(stroke.Key) : Insert(stroke.Text);
    }
    // A touch anywhere else means that the player is done.
    auto began = [](auto& touch) { return touch.Phase == Touch::Began; };
    if (std::any_of(Input::Touches().begin(), Input::Touches().end(), began)) {
        auto& hits = Pointer::Hits();
        // Only the first hit counts. Editing goes on if it is the field or something below it, and
        // ends if nothing was hit.
        if (hits.empty() || !hits[0] || (hits[0] != Owner() && !hits[0]->IsBelow(Owner())))
            EndEditing();
    }
}

void InputField::OnLate()
{
    Selectable::OnLate();
    // The composition can change without the content, so the text is renewed each frame, and
    // before ShowCaret, which measures it.
    if (_isEditing)
        Show();
    ShowCaret();
}

void InputField::Show()
{
    std::string text = _content;
    if (_isEditing)
        text.insert(ByteAt(text, _caret), Input::Composition());
    if (auto line = Line.Lock())
        line->SetContent(text);
    // Looks at the text with the composition, so the placeholder goes as soon as something is
    // being composed.
    if (auto placeholder = Placeholder.Lock())
        placeholder->SetEnabled(text.empty());
}

// The bar where the next character goes, and the line below what isn't finished.
Ref<Image> InputField::Mark(std::string name)
{
    auto image = SceneObject::CreateRect(std::move(name), Line->Owner())->Add<Image>();
    image->TakesPointer = false;
    image->Color = Line->Color;
    return image;
}

void InputField::ShowCaret()
{
    auto line = Line.Lock();
    // The marks are made at the first editing. Once they exist this goes on after it too, to hide
    // them and bring the line back home.
    if (!line || (!_isEditing && !_bar))
        return;
    if (!_bar) {
        _bar = Mark("Caret");
        _underline = Mark("Underline");
    }
    size_t composed = _isEditing ? CountCharacters(Input::Composition()) : 0;
    Rect from = line->Lines().CaretRect(_caret), to = line->Lines().CaretRect(_caret + composed);

    // A long line moves so that the caret stays in sight.
    Rect box = line->Rect()->LocalRect();
    // With the box ending at 100 and the caret at 130 the shift is -31, which leaves 1 for the
    // width of the bar. The min keeps a line that fits at home.
    float shift = _isEditing ? std::min(0.0f, box.Right() - to.X - 1) : 0;
    line->Rect()->SetAnchoredPosition({_home + shift, line->Rect()->AnchoredPosition().Y});

    auto put = [](const Weak<Image>& mark, Rect place, bool isShown) {
        mark->SetEnabled(isShown);
        mark->Rect()->SetSize(place.Size());
        mark->Rect()->SetLocalPosition(Vec3(place.Center()));
    };
    // Lit in the first half of each second since the last stroke: after 2.3 seconds the rest is
    // 0.3 and the bar shows, after 2.7 it doesn't.
    bool isLit = std::fmod(Clock::Seconds() - _since, 1.0) < 0.5;
    put(_bar, {to.X, to.Y, 1, to.Height}, _isEditing);
    _bar->SetAlpha(isLit ? line->Color.A : 0); // switching it would count as a change of the tree
    put(_underline, {from.X, from.Y, to.X - from.X, 1}, composed > 0);
}

void InputField::Describe(Fields& f)
{
    Selectable::Describe(f);
    f("Line", Line);
    f("Placeholder", Placeholder);
    f("CharacterLimit", CharacterLimit);
    f("Content", _content);
    f("OnChange", OnChange, Authored | Copied);
    f("OnEnd", OnEnd, Authored | Copied);
}
