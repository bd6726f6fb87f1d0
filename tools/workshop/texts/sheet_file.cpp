/*
 * Cuts a sheet into rows and cells, keeps them raw, and joins them with the same separators.
 * Cell() turns the raw form into plain text and SetCell() turns commas back. Key() and SetCell()
 * don't check their indices: callers take them from RowCount(), ColumnOf() and RowsWithout().
 */
#include "workshop/texts/sheet_file.h"

#include <algorithm>
#include <filesystem>

#include "ui/texts/translation_sheet.h"

namespace {

bool IsBlank(const std::string& cell) {
    return cell.find_first_not_of("\" \t") == std::string::npos;
}

}  // namespace

SheetFile::SheetFile(std::string path, std::string_view text) : path_(std::move(path)) {
    // What follows the last row's end is no row: three ends give four pieces, so three rows and
    // rest_.
    std::vector<std::string> pieces = SplitAt(text, kEndOfSheetRow);
    rest_ = pieces.back();
    pieces.pop_back();
    for (const std::string& row : pieces)
        rows_.push_back(SplitAt(row, ","));
}

std::string SheetFile::Name() const {
    return std::filesystem::path(path_).filename();
}

size_t SheetFile::ColumnOf(const std::string& language_code) const {
    for (size_t column = 1; !rows_.empty() && column < CellCount(0); ++column)
        if (rows_[0][column] == language_code)
            return column;
    return 0;
}

std::string SheetFile::Key(size_t row) const {
    // The raw cell keeps its line breaks for Text(); the key is given without them.
    std::string key = rows_[row][0];
    std::erase_if(key, [](char letter) { return letter == '\n' || letter == '\r'; });
    return key;
}

std::string SheetFile::Cell(size_t row, size_t column) const {
    std::string text;
    if (column >= CellCount(row))
        return text;
    for (char letter : rows_[row][column]) {
        if (letter == '\n')
            text += "\\n";
        else if (letter != '\r')
            text += letter == ';' ? ',' : letter;
    }
    return text;
}

std::vector<size_t> SheetFile::RowsWithout(size_t column) const {
    std::vector<size_t> rows;
    for (size_t row = kHeadingRows; row < RowCount(); ++row)
        if (IsBlank(Cell(row, column)) && (column == kSourceColumn || !IsBlank(Cell(row, kSourceColumn))))
            rows.push_back(row);
    return rows;
}

bool SheetFile::CanHold(const std::string& text) {
    // In the file a comma stands before the cell, and together with it the text could read as the
    // end of the row. Commas further in are no danger, as SetCell() makes them semicolons.
    if (("," + text).starts_with(kEndOfSheetRow) || std::ranges::any_of(text, [](unsigned char c) { return c < ' '; }))
        return false;
    try {
        return !ReadTranslationCell(text).empty();
    } catch (const std::runtime_error&) {
        return false;
    }
}

void SheetFile::SetCell(size_t row, size_t column, std::string text) {
    std::ranges::replace(text, ',', ';');
    // Fills up a short row, so that the column exists, and never cuts a long one: three cells
    // under a heading of six become six.
    rows_[row].resize(std::max(CellCount(row), CellCount(0)));
    rows_[row][column] = std::move(text);
}

std::string SheetFile::Text() const {
    std::string text;
    for (const std::vector<std::string>& row : rows_) {
        for (size_t column = 0; column < row.size(); ++column)
            text += (column ? "," : "") + row[column];
        text += kEndOfSheetRow;
    }
    return text + rest_;
}
