#pragma once

#include "engine/draw/Batch.h"
#include "engine/text/Font.h"

#include <limits>
#include <optional>
#include <string>
#include <vector>

enum class ETextAlignment {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};
BOOST_DESCRIBE_ENUM(ETextAlignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
                    LowerCenter, LowerRight)

enum class EHorizontalOverflow { Wrap, Overflow };
BOOST_DESCRIBE_ENUM(EHorizontalOverflow, Wrap, Overflow)

// Truncate leaves out the lines that don't fit whole, except the first.
enum class EVerticalOverflow { Truncate, Overflow };
BOOST_DESCRIBE_ENUM(EVerticalOverflow, Truncate, Overflow)

// How a text looks. Sizes are in canvas units.
struct TextStyle
{
    EFont Font = EFont::Sans;
    bool IsBold = false;
    float Size = 14;
    float LineSpacing = 1; // in usual distances from one line to the next
    ETextAlignment Alignment = ETextAlignment::UpperLeft;
    EHorizontalOverflow Horizontal = EHorizontalOverflow::Wrap;
    EVerticalOverflow Vertical = EVerticalOverflow::Truncate;
    bool HasMarkup = true; // see Markup.h
    // The largest whole size between these two at which everything fits the box; the smallest if none does.
    bool IsBestFit = false;
    float MinimumSize = 10, MaximumSize = 40;

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// A text in a box: lines, glyphs and links. Keep it beside what shows it. It works only when asked and only after a
// change; setting what is already there costs nothing. Places are in the space of the box.
//
//   TextLayout label;
//   label.SetText("第<color=#B18632>三</color>夜");
//   label.SetBox({0, 0, 120, 40});
//   label.AddTo(batch, {.Place = place, .SortingLayer = layer, .Order = order});
class TextLayout
{
public:
    static constexpr size_t All = std::numeric_limits<size_t>::max();

    void SetText(std::string_view text);
    void SetStyle(const TextStyle& style);
    void SetBox(Rect box);
    // Of all that has no colour of its own by markup, which keeps its colour and takes on the transparency.
    void SetColor(Color color);

    const std::string& Text() const { return _text; }
    const TextStyle& Style() const { return _style; }

    // Of the longest line if none is wrapped, and of all lines if they are wrapped at a width. The box doesn't matter.
    float PreferredWidth() const;
    float PreferredHeight(float width) const;

    // Characters that a player sees, blanks and line breaks included: what a typewriter counts.
    size_t CharacterCount() const;
    // As high as its line. Empty for one that was left out.
    Rect CharacterRect(size_t index) const;
    // Between two characters, for a caret: from 0 to the number of characters, nearest to a point.
    size_t CaretAt(Vec2 point) const;
    // Where a caret stands: as high as its line, without width.
    Rect CaretRect(size_t index) const;

    struct Link
    {
        std::string Target;
        std::vector<Rect> Areas; // one for each line that it is on
    };
    const std::vector<Link>& Links() const;
    // The target of the link at a point.
    std::optional<std::string> LinkAt(Vec2 point) const;

    // Draws the first characters, or all. The drawing tells place, tint, clipping and order; mesh and texture come from
    // here. The layout must stay as it is until the batch was drawn.
    void AddTo(Batch& batch, Drawing drawing, size_t characters = All) const;

private:
    struct Letter
    {
        char32_t Character;
        uint32_t Glyph;
        class Font* Font;
        float Size;
        float Advance;
        float X = 0; // from the start of its line
        std::optional<struct Color> Color;
        int Link;
    };
    struct Line
    {
        size_t First, End; // letters, with blanks and the line break that end it
        float Width;       // without the blanks that end it
        float Size;        // of its largest letter
        bool IsTorn;       // ends within a word
        Vec2 Start{};      // on the base line, in the box's space
    };
    // The glyphs on one page of the atlas.
    struct Sheet
    {
        const Texture* Page;
        std::vector<Vertex> Mesh;
        std::vector<uint32_t> Letters; // one for each quad
    };

    void Shape(float size) const;
    void ReadLetters(float size) const;
    void PlaceLetters() const;
    void BreakLines(float width, std::vector<Line>& lines) const;
    void FillLines(float width, std::vector<Line>& lines, bool keepsClauses) const;
    size_t ClauseEnd(size_t first, size_t end) const;
    void KeepCompany(std::vector<Line>& lines) const;
    Line MakeLine(size_t first, size_t end, bool isTorn) const;
    float HeightOf(const std::vector<Line>& lines) const;
    // From the base line of one line to that of the next.
    float Distance(const Line& upper, const Line& lower) const;
    float FittingSize() const;
    bool Fits(float size) const;
    void Arrange() const;
    void LeaveOutLines() const;
    void FindLinkAreas() const;
    void BuildMeshes() const;
    void AddGlyph(const Letter& letter, uint32_t index, Vec2 pen) const;
    const Line* LineOf(size_t letter) const;
    void Forget();

    std::string _text;
    TextStyle _style;
    Rect _box;
    Color _color;

    // What follows from the above, worked out when it is needed.
    mutable float _shapedSize = 0; // 0: not shaped yet
    mutable bool _isArranged = false, _isMeshed = false;
    mutable uint32_t _atlasRevision = 0;
    mutable std::vector<Letter> _letters;
    mutable std::vector<Line> _lines, _trial;
    mutable std::vector<Link> _links;
    mutable std::vector<Sheet> _sheets;
};
