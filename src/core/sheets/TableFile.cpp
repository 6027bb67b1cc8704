/*
 * Turns table rows into a stream of tagged values and back. After signature and version, a sheet
 * is its tag, its name and a row count, followed by the rows, each a record led by its size. On
 * reading, Take alone moves forward, so its bound check covers every value, and cells find their
 * columns by tag. Both directions build the tags with TagOf, which keeps them in step.
 */
#include "core/sheets/TableFile.h"

#include <bit>
#include <cstring>

static_assert(std::endian::native == std::endian::little, "the table file is little-endian");

namespace sheets {

namespace {

constexpr std::string_view Signature = "VESPRA";
constexpr uint32_t Version = 4;

enum Kind : uint32_t { Int16 = 1, Int32, Int64, UInt16, UInt32, UInt64, Float, String, Bool, Enumeration };
// Lists have no length: each element is a field of its own, of this many above its kind.
constexpr uint32_t ListOf = 100;
// 111 is 0x6f, so SheetTag, 0x6f0000, is this kind with number 0.
constexpr uint32_t Records = 111;

// In the order of Column::Value.
constexpr uint32_t Kinds[] = {Int32, Float, String, ListOf + Int32, ListOf + String};

// The kind sits above the lower 16 bits, the column's number in them: an int32_t column at place 3
// gives 2 << 16 | 3, which is 0x20003, and a list of int32_t there 0x660003.
uint32_t TagOf(uint32_t number, const Column& column) { return Kinds[column.Value.index()] << 16 | number; }

} // namespace

std::string_view TableFileReader::Take(size_t size)
{
    if (size > _rest.size())
        throw std::runtime_error("Out of struct bound");
    // This is a view into the source bytes, not a copy, so they must outlive whatever still points
    // at them.
    auto taken = _rest.substr(0, size);
    _rest.remove_prefix(size);
    return taken;
}

template <class T>
T TableFileReader::Read()
{
    T value;
    std::memcpy(&value, Take(sizeof value).data(), sizeof value);
    return value;
}

void TableFileReader::ReadHeader()
{
    if (ReadString() != Signature)
        throw std::runtime_error("Invalid vespra file");
    if (Read<uint32_t>() != Version)
        throw std::runtime_error("Invalid vespra version");
}

std::optional<uint32_t> TableFileReader::NextTag()
{
    if (_rest.size() < sizeof(uint32_t))
        return std::nullopt;
    return Read<uint32_t>();
}

uint32_t TableFileReader::ReadCount() { return Read<uint32_t>(); }

std::string_view TableFileReader::ReadString() { return Take(ReadCount()); }

TableFileReader TableFileReader::ReadRecord() { return TableFileReader(ReadString()); }

void TableFileReader::ReadRow(Row& row, Columns& columns)
{
    // The columns point into one row's members, so they have to be listed anew for each row.
    columns.Clear();
    row.ListColumns(columns);
    while (auto tag = NextTag()) {
        uint32_t number = *tag & 0xffff;
        // A column whose kind differs from the one in the file doesn't match the tag: its value is
        // skipped and the member keeps its initial value.
        if (number < columns.Count() && TagOf(number, columns[number]) == *tag)
            ReadInto(columns[number]);
        else
            Skip(*tag);
    }
}

void TableFileReader::ReadInto(const Column& column)
{
    struct
    {
        TableFileReader& From;
        void operator()(int32_t* value) { *value = From.Read<int32_t>(); }
        void operator()(float* value) { *value = From.Read<float>(); }
        void operator()(std::string* value) { *value = From.ReadString(); }
        void operator()(std::vector<int32_t>* value) { value->push_back(From.Read<int32_t>()); }
        void operator()(std::vector<std::string>* value) { value->emplace_back(From.ReadString()); }
    } read{*this};
    std::visit(read, column.Value);
}

void TableFileReader::Skip(uint32_t tag)
{
    uint32_t kind = tag >> 16;
    // Records must be caught before ListOf is taken off: 111 would become 11, which is no kind.
    if (kind == Records) {
        for (uint32_t left = ReadCount(); left > 0; --left)
            ReadRecord();
        return;
    }
    switch (kind > ListOf ? kind - ListOf : kind) {
    case Bool: Take(1); break;
    case Int16:
    case UInt16: Take(2); break;
    case Int32:
    case UInt32:
    case Float:
    case Enumeration: Take(4); break;
    case Int64:
    case UInt64: Take(8); break;
    case String: ReadString(); break;
    default: throw std::runtime_error("Invalid tag type");
    }
}

TableFileWriter::TableFileWriter()
{
    Write(Signature);
    Write(Version);
}

template <class T>
void TableFileWriter::Write(const T& value)
{
    _bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

void TableFileWriter::Write(std::string_view text)
{
    Write(static_cast<uint32_t>(text.size()));
    _bytes += text;
}

void TableFileWriter::StartSheet(std::string_view name, uint32_t rows)
{
    Write(SheetTag);
    Write(name);
    Write(rows);
}

void TableFileWriter::WriteRow(Row& row)
{
    size_t start = _bytes.size();
    Write(uint32_t(0)); // its size, known at the end
    Columns columns;
    row.ListColumns(columns);
    for (uint32_t number = 0; number < columns.Count(); ++number)
        WriteCell(number, columns[number]);
    // The size leaves out its own four bytes: a row with a single int32_t cell has 4 for the tag
    // and 4 for the value, so 8. It is stored by index because _bytes may have moved while it
    // grew.
    auto size = static_cast<uint32_t>(_bytes.size() - start - sizeof(uint32_t));
    std::memcpy(&_bytes[start], &size, sizeof size);
}

void TableFileWriter::WriteCell(uint32_t number, const Column& column)
{
    auto field = [&](const auto& value) {
        Write(TagOf(number, column));
        // A std::string would match the template better than the string_view overload and go out
        // as raw object bytes, so it is converted first.
        if constexpr (std::is_same_v<decltype(value), const std::string&>)
            Write(std::string_view(value));
        else
            Write(value);
    };
    // List elements are written even when zero or empty, or the later ones would move up. A single
    // value equal to T() is left out.
    auto write = [&]<class T>(T* value) {
        if constexpr (std::is_same_v<T, std::vector<int32_t>> || std::is_same_v<T, std::vector<std::string>>)
            for (const auto& element : *value)
                field(element);
        else if (*value != T())
            field(*value);
    };
    std::visit(write, column.Value);
}

} // namespace sheets
