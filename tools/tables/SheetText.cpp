/*
 * Fills sheets from tab-separated text. ReadSheetFolder picks the sheet by the file's name and
 * hands the text to ReadSheetText, which feeds it line by line to one SheetText. That object
 * remembers the line number and the header between calls: the first line that is neither blank nor
 * a comment names the columns, and each later one becomes a row. The first fault throws and ends
 * the reading, while rows added before it stay in the sheet.
 */
#include "tools/tables/SheetText.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>

namespace {

// Lines are split before cells are, so a cell can't hold a real line break and writes it as a
// backslash and an n.
std::string Unescape(const std::string& cell) { return ReplaceAll(cell, "\\n", "\n"); }

// "a; b" gives "a" and "b". An empty cell gives no elements, not a single empty one.
std::vector<std::string> SplitList(const std::string& cell)
{
    std::vector<std::string> elements;
    if (cell.empty())
        return elements;
    for (const auto& element : Split(cell, ";"))
        elements.emplace_back(Trim(element));
    return elements;
}

// One overload for each kind of column.
struct Fill
{
    const std::string& Cell;

    void operator()(std::string* value) { *value = Unescape(Cell); }
    void operator()(int32_t* value)
    {
        // An empty cell leaves the number that the new row came with. A text, in contrast, is
        // always set.
        if (!Cell.empty())
            *value = ParseInt(Cell);
    }
    void operator()(float* value)
    {
        if (!Cell.empty())
            *value = ParseFloat(Cell);
    }
    void operator()(std::vector<std::string>* value)
    {
        // Split first and unescaped afterwards, so that the trimming can't take away a line break
        // at the edge of an element.
        for (const auto& element : SplitList(Cell))
            value->push_back(Unescape(element));
    }
    void operator()(std::vector<int32_t>* value)
    {
        for (const auto& element : SplitList(Cell))
            value->push_back(ParseInt(element));
    }
};

class SheetText
{
public:
    SheetText(sheets::AnySheet& sheet, const std::string& file) : _sheet(sheet), _file(file) {}

    void ReadLine(std::string_view line)
    {
        // Counted before anything is skipped, so that the number in a fault is the one an editor
        // shows, from 1 on.
        ++_line;
        // Left by Windows line ends; it would otherwise cling to the last cell, or to the last
        // name of the header and make it unknown.
        if (line.ends_with('\r'))
            line.remove_suffix(1);
        // Only a # at the very start makes a comment; with a space before it, the line is read as
        // data.
        if (Trim(line).empty() || line.starts_with('#'))
            return;
        auto cells = Split(line, "\t");
        if (_header.empty())
            ReadHeader(cells);
        else
            ReadRow(cells);
    }

private:
    [[noreturn]] void Fail(const std::string& column, const std::string& fault)
    {
        throw std::runtime_error(_file + ":" + ToText(_line) + ": " + column + ": " + fault);
    }

    // A row's columns, and where in its lines the text has them.
    void ReadHeader(const std::vector<std::string>& names)
    {
        sheets::Columns columns;
        // This row serves only to tell its columns, so what is kept are their indices, not
        // pointers into it. If a row lists Id and Name and the text has Name first, _header is 1,
        // 0. Thus the text may order its columns freely and leave some out.
        _sheet.NewRow()->ListColumns(columns);
        for (const auto& name : names) {
            auto found = std::find_if(columns.begin(), columns.end(), [&](const auto& c) { return c.Name == name; });
            if (found == columns.end())
                Fail(name, "the sheet has no such column");
            _header.push_back(found - columns.begin());
        }
    }

    void ReadRow(const std::vector<std::string>& cells)
    {
        auto row = _sheet.NewRow();
        sheets::Columns columns;
        row->ListColumns(columns);
        // Fewer cells than names are allowed, and the remaining columns keep what the new row has.
        if (cells.size() > _header.size())
            Fail("\"" + cells[_header.size()] + "\"", "more cells than the header has names");
        for (size_t i = 0; i < cells.size(); ++i) {
            const auto& column = columns[_header[i]];
            try {
                // The column's value points into this very row, which is why the columns are
                // listed anew for each. What a parser throws gains file, line and column below.
                std::visit(Fill{cells[i]}, column.Value);
            } catch (const std::exception& fault) {
                Fail(column.Name, fault.what());
            }
        }
        // Added only when it is filled, since its key comes from the cells.
        if (!_sheet.Add(row))
            Fail(columns[0].Name, "an earlier row has the same key");
    }

    sheets::AnySheet& _sheet;
    std::string _file;
    int32_t _line = 0;
    std::vector<size_t> _header;
};

} // namespace

void ReadSheetText(sheets::AnySheet& sheet, const std::string& text, const std::string& file)
{
    SheetText reader(sheet, file);
    for (const auto& line : Split(text, "\n"))
        reader.ReadLine(line);
}

void ReadSheetFolder(sheets::Table& table, const std::string& folder)
{
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".tsv")
            files.push_back(entry.path());
    // A directory is listed in no particular order; sorted, the same folder gives the same order
    // of reading, and the same first fault.
    std::sort(files.begin(), files.end());

    for (const auto& file : files) {
        // Without folder and extension: Cards.tsv looks for the sheet Cards.
        auto* sheet = table.FindSheet(file.stem().string());
        if (!sheet)
            throw std::runtime_error(file.string() + ": no sheet has this name");
        std::ifstream stream(file, std::ios::binary);
        ReadSheetText(*sheet, {std::istreambuf_iterator<char>(stream), {}}, file.string());
    }
}
