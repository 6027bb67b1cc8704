/*
 * Turns characters into glyph numbers, measures and pixels, with HarfBuzz for the first two and
 * FreeType for the last. Get opens a font on first use: it finds a file, picks a face in it, reads
 * the measures and hands the outlines to std::async, whose result the first Draw of a real glyph
 * collects. Glyph gives the number that Advance and Draw then take. Without a face, or for glyph
 * 0, boxes and fixed widths stand in.
 */
#include "engine/text/Font.h"

#include "engine/base/Log.h"
#include "engine/text/Typesetting.h"

#include <hb-ot.h>
#include <hb.h>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <array>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <future>
#include <optional>
#include <unordered_map>
#include <unordered_set>

namespace {

bool isFixed = false;

template <auto Destroy>
struct Destroyer
{
    template <class T>
    void operator()(T* thing) const
    {
        Destroy(thing);
    }
};
template <class T, auto Destroy>
using Handle = std::unique_ptr<T, Destroyer<Destroy>>;
using HbFont = Handle<hb_font_t, hb_font_destroy>;
using HbBuffer = Handle<hb_buffer_t, hb_buffer_destroy>;

// Reading the outlines of a Chinese font takes far longer than its measures, so they open in a thread of their own.
struct Outlines
{
    Outlines(const std::string& file, int index)
    {
        // FreeType returns nonzero on failure. Either failure leaves Face null, and Draw then
        // falls back to boxes.
        if (FT_Init_FreeType(&Library))
            Library = nullptr;
        else if (FT_New_Face(Library, file.c_str(), index, &Face))
            Face = nullptr;
    }
    Outlines(const Outlines&) = delete;
    Outlines& operator=(const Outlines&) = delete;
    ~Outlines()
    {
        if (Library)
            FT_Done_FreeType(Library); // and its faces
    }

    FT_Library Library = nullptr;
    FT_Face Face = nullptr;
};

// Every font file of the machine, by its name without the ending.
std::unordered_map<std::string, std::string> FontFiles()
{
    std::unordered_map<std::string, std::string> files;
    std::vector<std::string> folders = {"/usr/share/fonts", "/usr/local/share/fonts", "/system/fonts"};
    if (auto* home = std::getenv("HOME"))
        folders.push_back(std::string(home) + "/.local/share/fonts");
    for (const auto& folder : folders) {
        // With an error code, a folder that does not exist ends the loop below before it starts
        // instead of throwing.
        std::error_code error;
        std::filesystem::recursive_directory_iterator entry(
            folder, std::filesystem::directory_options::skip_permission_denied, error);
        for (; !error && entry != std::filesystem::recursive_directory_iterator(); entry.increment(error)) {
            auto ending = entry->path().extension();
            // emplace keeps the first file of a name, so the system's folders win over the one in
            // the home directory.
            if (ending == ".ttc" || ending == ".otf" || ending == ".ttf")
                files.emplace(entry->path().stem().string(), entry->path().string());
        }
    }
    return files;
}

// The file for a typeface, or for the one most like it.
std::string FindFile(EFont font, bool isBold)
{
    // The folders are searched once per run; a font installed later is not seen until the next
    // start.
    static const auto files = FontFiles();
    constexpr const char* families[][3] = {{"NotoSansCJK", "NotoSansCJKsc", "NotoSansSC"},
                                           {"NotoSerifCJK", "NotoSerifCJKsc", "NotoSerifSC"}};
    // Falls back by weight first, then by family: bold Serif tries Serif bold, Serif regular, Sans
    // bold, Sans regular. Sans never falls back to Serif.
    for (int family = static_cast<int>(font); family >= 0; --family)
        for (int weight = isBold; weight >= 0; --weight)
            for (auto* name : families[family])
                if (auto found = files.find(std::string(name) + (weight ? "-Bold" : "-Regular")); found != files.end())
                    return found->second;
    return "";
}

// A collection holds the same font for several languages, which draw many characters differently.
unsigned FindSimplifiedChinese(hb_blob_t* file)
{
    unsigned count = hb_face_count(file);
    for (unsigned i = 0; i < count; ++i) {
        Handle<hb_face_t, hb_face_destroy> face(hb_face_create(file, i));
        char name[64] = "";
        // Goes in as the room in the array and comes back as the length of the name.
        unsigned size = sizeof name;
        hb_ot_name_get_utf8(face.get(), HB_OT_NAME_ID_FONT_FAMILY, hb_language_from_string("en", -1), &size, name);
        std::string_view family(name);
        // Takes "Noto Sans CJK SC" but passes over "Noto Sans Mono CJK SC". If no name fits, the
        // first face is used.
        if (family.ends_with(" SC") && family.find("Mono") == family.npos)
            return i;
    }
    return 0;
}

// An empty frame that stands on the base line. At 32 pixels its line is 2 thick, it starts 2 to
// the right of the pen, and it is 12 wide and 24 high.
GlyphPicture Box(float pixels)
{
    GlyphPicture box;
    int line = std::max(1, static_cast<int>(pixels / 16));
    box.Left = line;
    box.Top = static_cast<int>(std::ceil(pixels * 0.75f));
    box.Height = box.Top;
    box.Width = std::max(1, static_cast<int>(pixels / 2) - 2 * line);
    box.Pixels.resize(static_cast<size_t>(box.Width) * box.Height);
    for (int y = 0; y < box.Height; ++y)
        for (int x = 0; x < box.Width; ++x)
            if (std::min({x, y, box.Width - 1 - x, box.Height - 1 - y}) < line)
                box.Pixels[static_cast<size_t>(y) * box.Width + x] = 255;
    return box;
}

} // namespace

struct Font::Face
{
    HbFont Metrics;
    float UnitsPerEm;
    // Shared by all calls of Shape, so the spans that one call returns hold only until the next.
    HbBuffer Buffer{hb_buffer_create()};
    std::unordered_map<char32_t, uint32_t> NarrowGlyphs;
    std::unordered_map<uint64_t, float> Kerning;
    std::unordered_set<char32_t> Missing;
    std::future<std::unique_ptr<Outlines>> Opening;
    std::unique_ptr<Outlines> Opened;

    // What becomes of characters that stand together in a western text.
    std::span<hb_glyph_position_t> Shape(std::initializer_list<char32_t> characters, std::span<hb_glyph_info_t>& glyphs)
    {
        // Clearing also drops the direction and script, and shaping turns the content from
        // characters into glyphs, so everything is set anew for each call.
        hb_buffer_clear_contents(Buffer.get());
        for (auto c : characters)
            hb_buffer_add(Buffer.get(), c, 0);
        hb_buffer_set_content_type(Buffer.get(), HB_BUFFER_CONTENT_TYPE_UNICODE);
        hb_buffer_set_direction(Buffer.get(), HB_DIRECTION_LTR);
        hb_buffer_set_script(Buffer.get(), HB_SCRIPT_LATIN);
        // Proportional widths give the narrow western forms. Ligatures are off so that a pair
        // stays two glyphs, which Kerning needs to measure it.
        const hb_feature_t features[] = {{HB_TAG('p', 'w', 'i', 'd'), 1, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
                                         {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END}};
        hb_shape(Metrics.get(), Buffer.get(), features, std::size(features));
        unsigned count = 0;
        auto* infos = hb_buffer_get_glyph_infos(Buffer.get(), &count);
        glyphs = {infos, count};
        return {hb_buffer_get_glyph_positions(Buffer.get(), nullptr), count};
    }
};

Font::Font(int number, std::unique_ptr<Face> face) : Number(number), _face(std::move(face)) {}
Font::~Font() = default;

std::unique_ptr<Font::Face> Font::Open(EFont font, bool isBold)
{
    auto file = FindFile(font, isBold);
    Handle<hb_blob_t, hb_blob_destroy> blob(hb_blob_create_from_file_or_fail(file.c_str()));
    if (!blob) {
        Log::Error("No font for Chinese: please install Noto Sans CJK (Debian: fonts-noto-cjk)");
        return nullptr;
    }
    auto index = FindSimplifiedChinese(blob.get());
    Handle<hb_face_t, hb_face_destroy> face(hb_face_create(blob.get(), index));
    // HarfBuzz answers unreadable data with an empty face rather than null, so the number of
    // glyphs is what tells.
    if (!hb_face_get_glyph_count(face.get())) {
        Log::Error("Broken font: " + file);
        return nullptr;
    }
    auto result = std::make_unique<Face>();
    // The HarfBuzz font holds its own reference to the face, and the face one to the blob, so the
    // local handles may let go at the end.
    result->Metrics.reset(hb_font_create(face.get()));
    result->UnitsPerEm = static_cast<float>(hb_face_get_upem(face.get()));
    // File and index are captured by value, because the work can run after this function has
    // returned.
    result->Opening = std::async([file, index] { return std::make_unique<Outlines>(file, index); });
    return result;
}

Font& Font::Get(EFont font, bool isBold)
{
    static std::array<std::unique_ptr<Font>, 4> fonts;
    // Real fonts have the numbers 0 to 3, as bold Serif is 1 * 2 + 1; the boxes get 4, so they
    // never share a number with one.
    static Font boxes(fonts.size(), nullptr);
    if (isFixed)
        return boxes;
    int number = static_cast<int>(font) * 2 + isBold;
    auto& result = fonts[number];
    // A font that failed to open is kept too, without a face, so the search and its error message
    // are not repeated.
    if (!result)
        result.reset(new Font(number, Open(font, isBold)));
    return *result;
}

void Font::UseFixedMetrics(bool fixed) { isFixed = fixed; }

uint32_t Font::Glyph(char32_t character, bool isWestern)
{
    if (!_face)
        return 0;
    if (isWestern && Typesetting::IsSharedMark(character)) {
        auto [known, isNew] = _face->NarrowGlyphs.try_emplace(character);
        std::span<hb_glyph_info_t> glyphs;
        // After shaping, codepoint holds a glyph number, no longer a character. If nothing comes
        // back, the 0 from try_emplace stays and stands for a box.
        if (isNew && !_face->Shape({character}, glyphs).empty())
            known->second = glyphs[0].codepoint;
        return known->second;
    }
    hb_codepoint_t glyph = 0;
    // insert reports true only for the first time a character is missing, which keeps the log to
    // one warning for each font.
    if (!hb_font_get_nominal_glyph(_face->Metrics.get(), character, &glyph) && _face->Missing.insert(character).second)
        Log::Warning("The font lacks the character " + FromCharacters({&character, 1}) + " (" +
                     ToText(static_cast<uint32_t>(character)) + ")");
    return glyph;
}

float Font::Advance(char32_t character, uint32_t glyph) const
{
    if (!_face || glyph == 0)
        return Typesetting::IsWide(character) ? 1 : 0.5f;
    // HarfBuzz measures in font units here, since no other scale was set: 500 units of 1000 to the
    // em give 0.5.
    return static_cast<float>(hb_font_get_glyph_h_advance(_face->Metrics.get(), glyph)) / _face->UnitsPerEm;
}

float Font::Kerning(char32_t left, char32_t right)
{
    if (!_face)
        return 0;
    // The left character fills the upper 32 bits, so "AV" and "VA" are kept apart. A new pair
    // starts at 0 and keeps it unless shaping yields two glyphs.
    auto [known, isNew] = _face->Kerning.try_emplace(static_cast<uint64_t>(left) << 32 | right);
    if (!isNew)
        return known->second;
    std::span<hb_glyph_info_t> glyphs;
    auto places = _face->Shape({left, right}, glyphs);
    if (places.size() == 2) {
        // Measures the glyph that shaping chose, so a narrower form does not count as kerning.
        // With 600 units alone, 560 in the pair and 1000 to the em, the result is -0.04.
        auto alone = hb_font_get_glyph_h_advance(_face->Metrics.get(), glyphs[0].codepoint);
        known->second = static_cast<float>(places[0].x_advance - alone) / _face->UnitsPerEm;
    }
    return known->second;
}

GlyphPicture Font::Draw(uint32_t glyph, float pixels, float shift)
{
    if (!_face || glyph == 0)
        return Box(pixels);
    // get waits until the outlines are open and leaves the future invalid, so this happens once.
    if (_face->Opening.valid())
        _face->Opened = _face->Opening.get();

    auto* face = _face->Opened->Face;
    // FreeType counts in 64ths of a point, and at 72 dots per inch a point is a pixel: 12.5 pixels
    // become 800.
    if (!face || FT_Set_Char_Size(face, 0, std::lround(pixels * 64), 72, 72) ||
        // Light: strokes snap to rows of pixels, which sharpens them, but never to columns, which would shift letters.
        FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) ||
        face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return Box(pixels);
    // Must come between loading and rendering: it moves the outline, not finished pixels. A shift
    // of 0.25 is 16 sixty-fourths.
    FT_Outline_Translate(&face->glyph->outline, std::lround(shift * 64), 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL))
        return Box(pixels);

    const auto& bitmap = face->glyph->bitmap;
    GlyphPicture result{face->glyph->bitmap_left,
                        face->glyph->bitmap_top,
                        static_cast<int>(bitmap.width),
                        static_cast<int>(bitmap.rows),
                        {}};
    for (unsigned y = 0; y < bitmap.rows; ++y) {
        // Rows can be padded, so each starts a pitch after the last, and only its width is copied.
        // The copy is needed because the next load reuses the glyph's slot.
        auto* row = bitmap.buffer + static_cast<ptrdiff_t>(y) * bitmap.pitch;
        result.Pixels.insert(result.Pixels.end(), row, row + bitmap.width);
    }
    return result;
}
