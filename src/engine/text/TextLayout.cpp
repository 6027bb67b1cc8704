/*
 * Works out a text in stages, each kept until something it depends on changes: Shape makes letters
 * with glyphs and widths, Arrange breaks them into lines and places these in the box, BuildMeshes
 * makes quads for each atlas page. A setter marks the earliest stage it spoils, and a query runs
 * the stages it needs. The measuring methods break lines into _trial, not _lines, but share
 * _letters with the arrangement; shaping at another size therefore drops the arrangement. Lines
 * refer to letters by index, and these indices are also what callers count characters and carets
 * with.
 */
#include "engine/text/TextLayout.h"

#include "engine/text/GlyphAtlas.h"
#include "engine/text/Markup.h"
#include "engine/text/Typesetting.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Color LinkColor{0xB1 / 255.0f, 0x86 / 255.0f, 0x32 / 255.0f, 1};
constexpr float Unlimited = 1e9f;
// Widths and heights that went through a few sums still count as the same.
constexpr float Tolerance = 0.01f;
// The lowest part of a line holds no ink, so it may stand out of a box that is a little too low. In ems.
constexpr float EmptyBelow = 0.07f;
constexpr float TabWidth = 2;
// Bounds the sizes from the style and those from markup.
constexpr float LargestSize = 1000;

// These keep their place in _letters, so that indices count them, but have no glyph and start with
// no advance.
bool IsInvisible(char32_t c) { return c == '\n' || c == '\r' || c == 0x200B || c == 0xFEFF || (c >= 0xFE00 && c < 0xFE10); }

// 0, 1 and 2 for left, center and right; 0, 1 and 2 for top, middle and bottom.
int Column(ETextAlignment alignment) { return static_cast<int>(alignment) % 3; }
// Both rely on the order of ETextAlignment: MiddleRight is 5, so its column is 5 % 3 = 2, right,
// and its row is 5 / 3 = 1, middle.
int Row(ETextAlignment alignment) { return static_cast<int>(alignment) / 3; }

Rect Around(Rect a, Rect b)
{
    float x = std::min(a.X, b.X), y = std::min(a.Y, b.Y);
    return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Top(), b.Top()) - y};
}

} // namespace

void TextLayout::SetText(std::string_view text)
{
    if (text == _text)
        return;
    _text = text;
    Forget();
}

void TextLayout::SetStyle(const TextStyle& style)
{
    if (style == _style)
        return;
    _style = style;
    Forget();
}

void TextLayout::SetBox(Rect box)
{
    if (box == _box)
        return;
    _box = box;
    // The letters stay: their widths don't depend on the box. With best fit, Arrange looks for a
    // new size and shapes them again if it differs.
    _isArranged = false;
}

void TextLayout::SetColor(Color color)
{
    if (color == _color)
        return;
    _color = color;
    // The colour is written into the vertices, so the quads are built again, but no line moves.
    _isMeshed = false;
}

void TextLayout::Forget()
{
    // Shape clamps its size to at least 1, so 0 matches no request and the next call reads the
    // text again.
    _shapedSize = 0;
    _isArranged = false;
}

// Turns the text into letters that know their glyph and their width.
void TextLayout::Shape(float size) const
{
    // Clamped before the comparison, because _shapedSize holds the clamped size; otherwise a size
    // of 0.5 would be shaped anew at each call.
    size = std::clamp(size, 1.0f, LargestSize);
    if (_shapedSize == size)
        return;
    _shapedSize = size;
    _isArranged = false;
    // Fonts and sizes must be known for all letters before PlaceLetters, which looks at the
    // neighbours on both sides.
    ReadLetters(size);
    PlaceLetters();
}

void TextLayout::ReadLetters(float size) const
{
    _letters.clear();
    _links.clear();
    MarkupReader reader(_text, _style.HasMarkup);
    while (reader.Next()) {
        auto& font = Font::Get(_style.Font, _style.IsBold || reader.IsBold);
        // A size from markup stands as it is. It doesn't shrink or grow with the size that best
        // fit tries.
        float letterSize = reader.Size > 0 ? std::clamp(reader.Size, 1.0f, LargestSize) : size;
        _letters.push_back({reader.Character, 0, &font, letterSize, 0, 0, reader.Color, reader.Link});
    }
    // The order is that of the reader, so Letter::Link is an index into _links. The areas stay
    // empty until Arrange has placed the lines.
    for (const auto& target : reader.Links())
        _links.push_back({target, {}});
}

void TextLayout::PlaceLetters() const
{
    // Also bounds the index, so that the look at i + 1 below is allowed at the last letter.
    auto isLatin = [&](size_t i) {
        return i < _letters.size() && _letters[i].Character < 0x250 && _letters[i].Character > ' ';
    };
    // A lone "……" is Chinese, too.
    bool isChinese = true;
    // One wide character makes the whole text Chinese; without any, a single Latin letter or digit
    // makes it not Chinese. "Hi 夜" is Chinese, "Hi" and "12" are not, and neither is mixed within
    // one text.
    for (size_t i = 0; i < _letters.size(); ++i) {
        if (Typesetting::IsWide(_letters[i].Character)) {
            isChinese = true;
            break;
        }
        isChinese &= !isLatin(i);
    }
    for (size_t i = 0; i < _letters.size(); ++i) {
        auto& letter = _letters[i];
        if (IsInvisible(letter.Character))
            continue;
        // "Don’t" keeps its apostrophe within a Chinese sentence.
        bool isApostrophe = letter.Character == U'’' && i > 0 && isLatin(i - 1) && isLatin(i + 1);
        char32_t drawn = letter.Character < ' ' ? ' ' : letter.Character;
        letter.Glyph = letter.Font->Glyph(drawn, !isChinese || isApostrophe);
        letter.Advance =
            letter.Character == '\t' ? TabWidth * letter.Size : letter.Font->Advance(drawn, letter.Glyph) * letter.Size;
        if (i == 0 || _letters[i - 1].Character == '\n')
            continue;
        // A letter's position is the sum of the advances before it, so the gap in front of this
        // letter is added to its left neighbour. Two Latin letters of the same font take kerning
        // in place of the Chinese spacing. Where sizes differ, the smaller one scales the gap.
        auto& left = _letters[i - 1];
        float spacing = isChinese ? Typesetting::ChineseSpacing(left.Character, letter.Character) : 0;
        if (left.Font == letter.Font && isLatin(i - 1) && isLatin(i))
            spacing = letter.Font->Kerning(left.Character, letter.Character);
        left.Advance += spacing * std::min(left.Size, letter.Size);
    }
}

// Breaks at clause ends first, then without them, and takes the second result if it has fewer
// lines. So keeping clauses whole never costs a line.
void TextLayout::BreakLines(float width, std::vector<Line>& lines) const
{
    FillLines(width, lines, true);
    if (lines.size() < 2)
        return;
    // Static to reuse its memory. All layouts share it, so lines may be broken on one thread at a
    // time.
    static std::vector<Line> full;
    FillLines(width, full, false);
    if (full.size() < lines.size())
        lines = full;
}

// Chinese breaks anywhere, and so through names. Where a clause ends just before the end of a line, the next one begins on
// the next.
size_t TextLayout::ClauseEnd(size_t first, size_t end) const
{
    constexpr size_t few = 2, enough = 8; // characters that go on, and that stay
    // With first = 0 and end = 20, the breaks before letters 20, 19 and 18 are tried in this
    // order, so at most two letters move down. The bound on the left keeps eight letters on the
    // line.
    for (size_t i = end; i >= first + enough && i + few >= end; --i)
        if (Typesetting::IsWide(_letters[i - 1].Character) && Typesetting::EndsClause(_letters[i - 1].Character) &&
            Typesetting::CanBreakBetween(_letters[i - 1].Character, _letters[i].Character))
            return i;
    return end;
}

// Fills each line until a letter that isn't blank passes the width, then goes back to the last
// allowed break, or tears the word if there was none. Blanks may hang over the end. The result
// holds at least one line, even for an empty text, and other methods count on that when they take
// the first or last line.
void TextLayout::FillLines(float width, std::vector<Line>& lines, bool keepsClauses) const
{
    lines.clear();
    size_t first = 0, lastBreak = 0;
    float x = 0;
    for (size_t i = 0; i < _letters.size(); ++i) {
        char32_t character = _letters[i].Character;
        if (character == '\n') {
            // The break belongs to the line it ends. A text that ends with one gets an empty line
            // after it, where a caret can stand.
            lines.push_back(MakeLine(first, i + 1, false));
            KeepCompany(lines);
            first = lastBreak = i + 1;
            x = 0;
            continue;
        }
        if (i > first && Typesetting::CanBreakBetween(_letters[i - 1].Character, character))
            lastBreak = i;
        x += _letters[i].Advance;
        // The first letter of a line is taken however wide it is; otherwise a narrow box would
        // yield empty lines without end.
        if (x <= width + Tolerance || i == first || Typesetting::IsBlank(character))
            continue;
        bool isTorn = lastBreak == first;
        size_t end = isTorn ? i : keepsClauses ? ClauseEnd(first, lastBreak) : lastBreak;
        lines.push_back(MakeLine(first, end, isTorn));
        first = lastBreak = end;
        i = end - 1; // what was carried over is measured anew
        x = 0;
    }
    lines.push_back(MakeLine(first, _letters.size(), false));
    KeepCompany(lines);
}

// A word alone on the last line looks forgotten, and loses the weight that an end has. Some of the line above joins it: the
// whole clause, if that isn't long.
void TextLayout::KeepCompany(std::vector<Line>& lines) const
{
    constexpr float lonely = 4, wide = 12; // in ems
    if (lines.size() < 2)
        return;
    auto &above = lines[lines.size() - 2], &last = lines.back();
    // A paragraph's last line is lonely below 4 ems, and the line above must be at least 12 ems
    // wide to spare something. The check for a line break keeps paragraphs apart.
    if (above.IsTorn || _letters[above.End - 1].Character == '\n' || last.Width <= 0 || last.Width >= lonely * last.Size ||
        above.Width < wide * above.Size)
        return;
    size_t start = 0;
    float joined = last.Width;
    // Walks back from the end of the line above. The first break that brings the last line to 4
    // ems is remembered, but a clause end found before 60 % of the upper width wins. That limit
    // also keeps the joined line narrower than the one above was. As i stays above 1, a start of 0
    // can mean that nothing was found.
    for (size_t i = last.First - 1; i > above.First + 1; --i) {
        joined += _letters[i].Advance;
        if (joined > above.Width * 0.6f)
            break;
        if (!Typesetting::CanBreakBetween(_letters[i - 1].Character, _letters[i].Character))
            continue;
        // A clause may end with a blank behind its mark; the mark is what counts.
        const size_t before = Typesetting::IsBlank(_letters[i - 1].Character) ? i - 2 : i - 1;
        const bool endsClause = Typesetting::EndsClause(_letters[before].Character);
        if (endsClause || (start == 0 && joined >= lonely * last.Size))
            start = i;
        if (endsClause)
            break;
    }
    if (start == 0)
        return;
    last = MakeLine(start, last.End, false);
    above = MakeLine(above.First, start, false);
}

TextLayout::Line TextLayout::MakeLine(size_t first, size_t end, bool isTorn) const
{
    Line line{first, end, 0, 0, isTorn};
    float x = 0;
    for (size_t i = first; i < end; ++i) {
        const auto& letter = _letters[i];
        x += letter.Advance;
        line.Size = std::max(line.Size, letter.Size);
        // The width grows only at letters that aren't blank, so blanks at the end don't shift
        // centered or right-aligned lines.
        if (!Typesetting::IsBlank(letter.Character))
            line.Width = x;
    }
    // An empty line has no letter to take its height from.
    if (first == end)
        line.Size = _shapedSize;
    return line;
}

float TextLayout::Distance(const Line& upper, const Line& lower) const
{
    return (Font::Descent * upper.Size + Font::Ascent * lower.Size) * _style.LineSpacing;
}

float TextLayout::HeightOf(const std::vector<Line>& lines) const
{
    // Line spacing acts between base lines and not above the first or below the last line. Two
    // lines of size 20 at a spacing of 1 are 40 * (Ascent + Descent) high.
    float height = Font::Ascent * lines.front().Size + Font::Descent * lines.back().Size;
    for (size_t i = 1; i < lines.size(); ++i)
        height += Distance(lines[i - 1], lines[i]);
    return height;
}

float TextLayout::PreferredWidth() const
{
    // Measures at the style's own size, even with best fit. If the text was arranged at another
    // size, the next Arrange has to start over.
    Shape(_style.Size);
    BreakLines(Unlimited, _trial);
    float width = 0;
    for (const auto& line : _trial)
        width = std::max(width, line.Width);
    return width;
}

float TextLayout::PreferredHeight(float width) const
{
    Shape(_style.Size);
    BreakLines(_style.Horizontal == EHorizontalOverflow::Wrap ? width : Unlimited, _trial);
    return HeightOf(_trial);
}

bool TextLayout::Fits(float size) const
{
    Shape(size);
    BreakLines(_style.Horizontal == EHorizontalOverflow::Wrap ? _box.Width : Unlimited, _trial);
    if (HeightOf(_trial) > _box.Height + EmptyBelow * size)
        return false;
    // A torn word counts as not fitting, so that best fit takes a smaller size rather than break a
    // word.
    return std::all_of(_trial.begin(), _trial.end(),
                       [&](const Line& line) { return !line.IsTorn && line.Width <= _box.Width + Tolerance; });
}

float TextLayout::FittingSize() const
{
    auto smallest = static_cast<int>(std::clamp(_style.MinimumSize, 1.0f, LargestSize));
    auto largest = static_cast<int>(std::clamp(_style.MaximumSize, 1.0f, LargestSize));
    // Halves the range each time and relies on smaller sizes fitting wherever a larger one does.
    // Between 10 and 40 it tries 25, then goes on with 25 to 40 or 10 to 24. Rounding up matters:
    // with 10 and 11 left, rounding down would try 10 forever. The smallest size is returned
    // without a test of its own.
    while (smallest < largest) {
        int middle = (smallest + largest + 1) / 2;
        if (Fits(static_cast<float>(middle)))
            smallest = middle;
        else
            largest = middle - 1;
    }
    return static_cast<float>(smallest);
}

// Puts the lines into the box.
void TextLayout::Arrange() const
{
    if (_isArranged)
        return;
    // FittingSize leaves the letters at the size it tried last, so they are shaped once more at
    // the size it chose.
    Shape(_style.IsBestFit ? FittingSize() : _style.Size);
    BreakLines(_style.Horizontal == EHorizontalOverflow::Wrap ? _box.Width : Unlimited, _lines);
    if (_style.Vertical == EVerticalOverflow::Truncate)
        LeaveOutLines();

    // Must follow LeaveOutLines, so that the remaining lines are aligned. With 20 units free,
    // middle moves them down by 10 and bottom by 20. If the lines are too high, the free height is
    // negative and middle lets them stand out evenly on both sides.
    float freeHeight = _box.Height - HeightOf(_lines);
    float y = _box.Top() - freeHeight * static_cast<float>(Row(_style.Alignment)) / 2 - Font::Ascent * _lines[0].Size;
    for (size_t i = 0; i < _lines.size(); ++i) {
        auto& line = _lines[i];
        if (i > 0)
            y -= Distance(_lines[i - 1], line);
        line.Start = {_box.X + (_box.Width - line.Width) * static_cast<float>(Column(_style.Alignment)) / 2, y};
        float x = 0;
        for (size_t k = line.First; k < line.End; ++k) {
            _letters[k].X = x;
            x += _letters[k].Advance;
        }
    }
    _isArranged = true;
    _isMeshed = false;
    // Needs the start of each line and the X of each letter from the loop above.
    FindLinkAreas();
}

void TextLayout::LeaveOutLines() const
{
    // Follows the distance from the top of the text to the current base line. The first line that
    // doesn't fit goes together with all behind it; the first line of the text isn't tested.
    float bottom = Font::Ascent * _lines[0].Size;
    for (size_t i = 1; i < _lines.size(); ++i) {
        bottom += Distance(_lines[i - 1], _lines[i]);
        if (bottom + (Font::Descent - EmptyBelow) * _lines[i].Size <= _box.Height + Tolerance)
            continue;
        _lines.erase(_lines.begin() + static_cast<ptrdiff_t>(i), _lines.end());
        return;
    }
}

void TextLayout::FindLinkAreas() const
{
    // Arrange can run again without the letters being read again, so areas from the last time may
    // still be here.
    for (auto& link : _links)
        link.Areas.clear();
    if (_links.empty())
        return;
    for (const auto& line : _lines) {
        int current = -1;
        for (size_t i = line.First; i < line.End; ++i) {
            const auto& letter = _letters[i];
            if (letter.Link >= 0 && letter.Character != '\n') {
                Rect place{line.Start.X + letter.X, line.Start.Y - Font::Descent * letter.Size, letter.Advance,
                           (Font::Ascent + Font::Descent) * letter.Size};
                auto& areas = _links[letter.Link].Areas;
                // Neighbouring letters of the same link share one rectangle, which grows to the
                // highest of them. The link before is forgotten at each line, so no rectangle
                // spans two lines.
                if (current == letter.Link)
                    areas.back() = Around(areas.back(), place);
                else
                    areas.push_back(place);
            }
            current = letter.Link;
        }
    }
}

size_t TextLayout::CharacterCount() const
{
    // The count is the same at every size. Any letters that are there will do, and an arrangement
    // at another size isn't lost.
    if (_shapedSize == 0)
        Shape(_style.Size);
    return _letters.size();
}

const TextLayout::Line* TextLayout::LineOf(size_t letter) const
{
    // Finds the last line that begins at or before the letter. Where one line wraps into the next,
    // the shared index belongs to the lower one. An index beyond the lines that were kept gives
    // null.
    Arrange();
    auto line = std::upper_bound(_lines.begin(), _lines.end(), letter,
                                 [](size_t index, const Line& candidate) { return index < candidate.First; });
    // The caret may stand behind the last letter, too.
    return line == _lines.begin() || letter > std::prev(line)->End ? nullptr : &*std::prev(line);
}

Rect TextLayout::CharacterRect(size_t index) const
{
    auto* line = LineOf(index);
    if (!line || index >= line->End)
        return {};
    auto result = CaretRect(index);
    result.Width = _letters[index].Advance;
    return result;
}

Rect TextLayout::CaretRect(size_t index) const
{
    auto* line = LineOf(index);
    if (!line)
        return {};
    float x = 0;
    if (index < line->End)
        x = _letters[index].X;
    else if (index > line->First)
        x = _letters[index - 1].X + _letters[index - 1].Advance;
    return {line->Start.X + x, line->Start.Y - Font::Descent * line->Size, 0, (Font::Ascent + Font::Descent) * line->Size};
}

size_t TextLayout::CaretAt(Vec2 point) const
{
    Arrange();
    // Y grows upwards, so the first line whose lower edge isn't above the point is taken. The last
    // line is left out of the search and serves as the answer for points below everything.
    auto line = std::find_if(_lines.begin(), std::prev(_lines.end()), [&](const Line& candidate) {
        return point.Y >= candidate.Start.Y - Font::Descent * candidate.Size;
    });
    size_t index = line->First;
    // The caret passes a letter once the point lies right of its middle, and stops in front of a
    // line break.
    while (index < line->End && _letters[index].Character != '\n' &&
           line->Start.X + _letters[index].X + _letters[index].Advance / 2 < point.X)
        ++index;
    // Behind the end of a wrapped line would be the start of the next.
    bool isBeyond = index == line->End && std::next(line) != _lines.end() && index > line->First;
    return isBeyond ? index - 1 : index;
}

const std::vector<TextLayout::Link>& TextLayout::Links() const
{
    Arrange();
    return _links;
}

std::optional<std::string> TextLayout::LinkAt(Vec2 point) const
{
    for (const auto& link : Links())
        for (const auto& area : link.Areas)
            if (area.Contains(point))
                return link.Target;
    return std::nullopt;
}

void TextLayout::BuildMeshes() const
{
    _isMeshed = true;
    for (auto& sheet : _sheets) {
        // The sheets and their memory stay for the next build; AddTo drops them when the atlas has
        // a new revision.
        sheet.Mesh.clear();
        sheet.Letters.clear();
    }
    // Going through letters in order keeps Sheet::Letters sorted, which the binary search in AddTo
    // needs.
    for (const auto& line : _lines)
        for (size_t i = line.First; i < line.End; ++i)
            if (!Typesetting::IsBlank(_letters[i].Character) && !IsInvisible(_letters[i].Character))
                AddGlyph(_letters[i], static_cast<uint32_t>(i), {line.Start.X + _letters[i].X, line.Start.Y});
}

void TextLayout::AddGlyph(const Letter& letter, uint32_t index, Vec2 pen) const
{
    // Glyphs sit on whole pixels, or they blur. Latin letters are so narrow that a pixel more or less between them
    // shows: they are drawn anew for each quarter of a pixel.
    auto& atlas = GlyphAtlas::Instance();
    float pixels = atlas.PixelsPerUnit();
    float steps = Typesetting::IsWide(letter.Character) ? 1 : 4;
    // At 2 pixels per unit, a Latin letter at 10.3 is at 20.6 pixels, rounded to 20.5: the glyph
    // is drawn with a shift of 0.5 and placed at pixel 20. Wide characters round to whole pixels
    // and get a shift of 0.
    float x = std::round(pen.X * pixels * steps) / steps;
    auto glyph = atlas.Find(*letter.Font, letter.Glyph, letter.Size, x - std::floor(x));
    if (!glyph.Page)
        return;

    auto sheet = std::find_if(_sheets.begin(), _sheets.end(), [&](const Sheet& s) { return s.Page == glyph.Page; });
    if (sheet == _sheets.end())
        sheet = _sheets.insert(sheet, {glyph.Page, {}, {}});
    Rect place = glyph.Place;
    place.X += std::floor(x) / pixels;
    place.Y += std::round(pen.Y * pixels) / pixels;
    // Markup comes before the link colour, and that before the text's own. The first two take on
    // the text's alpha, so the whole text fades together.
    auto color = letter.Color ? *letter.Color : letter.Link >= 0 ? LinkColor : _color;
    if (letter.Color || letter.Link >= 0)
        color.A *= _color.A;
    Meshes::AddQuad(sheet->Mesh, place, glyph.Uv, color);
    // Goes in step with AddQuad: one index for each four vertices, by which AddTo cuts the mesh.
    sheet->Letters.push_back(index);
}

void TextLayout::AddTo(Batch& batch, Drawing drawing, size_t characters) const
{
    // Comes before the check of _isMeshed, since arranging clears that flag.
    Arrange();
    auto& atlas = GlyphAtlas::Instance();
    if (auto revision = atlas.Revision(); _atlasRevision != revision) {
        // The sheets point to pages and places of the earlier revision, so they can't be reused.
        _sheets.clear();
        _atlasRevision = revision;
        _isMeshed = false;
    }
    if (!_isMeshed)
        BuildMeshes();

    // A text that is neither turned nor sized keeps its glyphs on whole pixels wherever it moves.
    auto& place = drawing.Place;
    if (place.Right == Vec3{1, 0} && place.Up == Vec3{0, 1}) {
        float pixels = atlas.PixelsPerUnit();
        place.Origin.X = std::round(place.Origin.X * pixels) / pixels;
        place.Origin.Y = std::round(place.Origin.Y * pixels) / pixels;
    }
    for (const auto& sheet : _sheets) {
        // Counts the quads whose letter comes before the limit. For "a b" the indices are 0 and 2,
        // as the blank has no quad; a limit of 2 gives one quad, 4 vertices.
        auto end = characters == All ? sheet.Letters.end()
                                     : std::lower_bound(sheet.Letters.begin(), sheet.Letters.end(), characters);
        size_t quads = end - sheet.Letters.begin();
        if (quads == 0)
            continue;
        drawing.Mesh = std::span(sheet.Mesh).first(quads * 4);
        drawing.Texture = sheet.Page;
        batch.Add(drawing);
    }
}
