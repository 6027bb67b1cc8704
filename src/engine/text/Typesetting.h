#pragma once

// The rules by which Chinese and English are set.
namespace Typesetting {

// Chinese characters and their full-width marks.
bool IsWide(char32_t c);
bool IsBlank(char32_t c);
// Quotation marks and the like, which Chinese and English share but draw at different widths.
bool IsSharedMark(char32_t c);

// A comma, a full stop and the like.
bool EndsClause(char32_t c);

// May a line end between these two? Chinese breaks between any two characters, but no closing mark begins a line and no
// opening one ends it; English breaks at blanks and hyphens.
bool CanBreakBetween(char32_t left, char32_t right);

// How much closer (below 0) or further apart two neighbours stand when one of them is Chinese, in ems. Full-width marks
// bring their own blank half, and two in a row would tear a hole into the line.
float ChineseSpacing(char32_t left, char32_t right);

} // namespace Typesetting
