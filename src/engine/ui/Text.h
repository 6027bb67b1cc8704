#pragma once

#include "engine/data/Operations.h"
#include "engine/task/Opening.h"
#include "engine/task/Task.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerListener.h"

// Something to read. It lets touches through, except on its links, and except if TakesPointer is switched on.
class Text : public Graphic, public PressListener
{
public:
    Text();

    // With markup: see Markup.h.
    const std::string& Content() const { return _layout.Text(); }
    void SetContent(std::string_view content);

    const TextStyle& Style() const { return _layout.Style(); }
    void SetStyle(const TextStyle& style);
    float Size() const { return Style().Size; }
    void SetSize(float size);
    ETextAlignment Alignment() const { return Style().Alignment; }
    void SetAlignment(ETextAlignment alignment);

    // How many characters are shown; what a typewriter moves.
    size_t VisibleCharacters = TextLayout::All;
    // Writes it, at so many seconds for each character; the first ones are there already. All of it is laid out from
    // the beginning, so that no word jumps to another line. When it is enough, the rest is there at once.
    Task<> Write(float seconds, size_t first = 0, std::function<bool()> isEnough = nullptr);

    // With the target of a link that was tapped.
    BoundEvent<const std::string&> OnLink;

    // Lines, characters and links, in the space of the object's rectangle.
    const TextLayout& Lines() const;

    float PreferredWidth() const override { return _layout.PreferredWidth(); }
    float PreferredHeight(float width) const override { return _layout.PreferredHeight(width); }
    bool IsHitBy(Vec3 point) const override;
    void OnPointerClick(const PointerEvent& event) override;
    void Describe(Fields& f) override;

protected:
    void AddTo(Batch& batch, Drawing drawing, struct Rect place) override;

private:
    mutable TextLayout _layout;
    Opening _writing;
};
