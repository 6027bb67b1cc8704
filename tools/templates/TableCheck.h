#pragma once

class NameCheck;
namespace sheets {
class Table;
}

// What is wrong in the tables: words that nobody knows, files that aren't there. Their rows get to be known, and so does
// whom they name.
void CheckTables(sheets::Table& tables, NameCheck& names);
