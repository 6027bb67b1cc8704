/*
 * Shows text through a TextLayout, which holds the content and the style. The setters compare
 * first and call Layout::Change only for a real difference. Write reveals characters by raising
 * VisibleCharacters, which AddTo passes on when drawing. Touches are looked up as links in the
 * object's own space, after Lines has given the layout its current box.
 */
#include "engine/ui/Text.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/scene/RectTransform.h"
#include "engine/task/Time.h"
#include "engine/ui/Layout.h"

REGISTER_CLASS(Text);

Text::Text() { TakesPointer = false; }

void Text::SetContent(std::string_view content)
{
    if (content == _layout.Text())
        return;
    _layout.SetText(content);
    Layout::Change();
}

void Text::SetStyle(const TextStyle& style)
{
    if (style == _layout.Style())
        return;
    _layout.SetStyle(style);
    Layout::Change();
}

void Text::SetSize(float size)
{
    auto style = Style();
    style.Size = size;
    SetStyle(style);
}

void Text::SetAlignment(ETextAlignment alignment)
{
    auto style = Style();
    style.Alignment = alignment;
    SetStyle(style);
}

Task<> Text::Write(float seconds, size_t first, std::function<bool()> isEnough)
{
    // Each call begins a new writing, which ends the loop of an earlier one still waiting.
    const uint32_t writing = _writing.Begin();
    auto isOver = [&] { return !_writing.Is(writing) || (isEnough && isEnough()); };
    // By the clock, not from frame to frame: a slow device shows several at a time, and is done as early as a fast one.
    double next = Time::Now();
    // Starts with the first characters already visible and includes the full count, so the last
    // character gets its time too. If first exceeds the count, everything is shown at once.
    for (size_t i = first, count = Lines().CharacterCount(); i <= count && !isOver(); ++i) {
        VisibleCharacters = i;
        next += seconds;
        co_await Until([&] { return Time::Now() >= next || isOver(); });
    }
    if (_writing.Is(writing)) // else somebody writes it anew
        VisibleCharacters = TextLayout::All;
}

const TextLayout& Text::Lines() const
{
    // The rectangle may have changed since the last drawing, so the box is set before anyone reads
    // lines or links.
    if (auto* place = Trans().Raw()->AsRect())
        _layout.SetBox(place->LocalRect());
    return _layout;
}

bool Text::IsHitBy(Vec3 point) const { return Graphic::IsHitBy(point) || Lines().LinkAt(Trans()->ToLocal(point).Flat()); }

void Text::OnPointerClick(const PointerEvent& event)
{
    if (auto target = Lines().LinkAt(Trans()->ToLocal(event.World).Flat()))
        OnLink.Raise(*target);
}

void Text::AddTo(Batch& batch, Drawing drawing, struct Rect place)
{
    _layout.SetBox(place);
    // What the markup coloured keeps its colour.
    _layout.SetColor(Color.WithAlpha(1));
    // The colour comes from this graphic's Tint, the alpha from the drawing passed in.
    drawing.Tint = Tint.WithAlpha(drawing.Tint.A);
    _layout.AddTo(batch, drawing, VisibleCharacters);
}

void Text::Describe(Fields& f)
{
    Graphic::Describe(f);
    // Described through copies that are handed back to the setters, so that values read in also
    // reach the layout, and unchanged ones cause no new one.
    std::string content = Content();
    f("Content", content);
    SetContent(content);
    TextStyle style = Style();
    f("Font", style.Font);
    f("Bold", style.IsBold);
    f("Size", style.Size);
    f("LineSpacing", style.LineSpacing);
    f("Alignment", style.Alignment);
    f("Horizontal", style.Horizontal);
    f("Vertical", style.Vertical);
    f("Markup", style.HasMarkup);
    f("BestFit", style.IsBestFit);
    f("MinimumSize", style.MinimumSize);
    f("MaximumSize", style.MaximumSize);
    SetStyle(style);
    f("OnLink", OnLink, Authored | Copied);
}
