#pragma once

#include "engine/base/Object.h"

#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace sheets {

// One cell of a row: its column's name and where the value lies.
struct Column
{
    const char* Name;
    std::variant<int32_t*, float*, std::string*, std::vector<int32_t>*, std::vector<std::string>*> Value;
};

// The columns of one row, in the order that numbers them in the table file.
class Columns
{
public:
    template <class T>
    void operator()(const char* name, T& value)
    {
        _columns.push_back({name, &value});
    }
    void Clear() { _columns.clear(); }

    auto begin() const { return _columns.begin(); }
    auto end() const { return _columns.end(); }
    size_t Count() const { return _columns.size(); }
    const Column& operator[](size_t number) const { return _columns[number]; }

private:
    std::vector<Column> _columns;
};

// A row of any sheet. Rows stay as they were read, and whoever holds one keeps it, even after the tables were read
// anew.
struct Row : Object
{
    // Names every column once: the table file, the texts it is made from and the look-ups all follow this.
    virtual void ListColumns(Columns& c) = 0;
    // What the row is found by; a sheet without a key column has none.
    std::monostate RowKey() const { return {}; }
};

} // namespace sheets
