#pragma once

#include "core/sheets/Row.h"

#include <optional>

// The layout of the table file, in both directions. Every value is told by a tag: its kind and the number of its
// column. So a game reads the tables of an older or a newer one, and skips what it doesn't know.

namespace sheets {

constexpr uint32_t SheetTag = 0x6f0000;

// Reads a stretch of bytes and never past its end: a value that would go further throws "Out of struct bound".
class TableFileReader
{
public:
    explicit TableFileReader(std::string_view bytes) : _rest(bytes) {}

    // The signature and the version.
    void ReadHeader();
    // None once fewer than four bytes are left.
    std::optional<uint32_t> NextTag();
    uint32_t ReadCount();
    std::string_view ReadString();
    // The next record's own bytes. Reading goes on behind them, whatever is read of them.
    TableFileReader ReadRecord();
    // Fills a row with the rest of these bytes. The columns only lend their memory, row after row.
    void ReadRow(Row& row, Columns& columns);
    void Skip(uint32_t tag);

private:
    std::string_view Take(size_t size);
    template <class T>
    T Read();
    void ReadInto(const Column& column);

    std::string_view _rest;
};

class TableFileWriter
{
public:
    TableFileWriter();

    // Starts a sheet, which then needs exactly so many rows.
    void StartSheet(std::string_view name, uint32_t rows);
    // Cells that hold nothing take no room.
    void WriteRow(Row& row);

    const std::string& Bytes() const { return _bytes; }

private:
    template <class T>
    void Write(const T& value);
    void Write(std::string_view text);
    void WriteCell(uint32_t number, const Column& column);

    std::string _bytes;
};

} // namespace sheets
