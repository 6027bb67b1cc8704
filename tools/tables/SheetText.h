#pragma once

#include "core/sheets/Table.h"

// Adds the rows of one text file, as content/sheets/README.md describes it. A fault throws with file, line and column.
void ReadSheetText(sheets::AnySheet& sheet, const std::string& text, const std::string& file);

// Adds a whole folder of such files, one for each sheet and named after it.
void ReadSheetFolder(sheets::Table& table, const std::string& folder);
