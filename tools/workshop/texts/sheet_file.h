// A translation sheet as it stands in its file, so that a cell can be filled and every other byte stays.
#pragma once

#include <string>
#include <string_view>
#include <vector>

class SheetFile {
public:
    // The languages' codes, and their names.
    static constexpr size_t kHeadingRows = 2;
    static constexpr size_t kSourceColumn = 1;

    SheetFile(std::string path, std::string_view text);

    const std::string& path() const { return path_; }
    std::string Name() const;
    size_t RowCount() const { return rows_.size(); }
    size_t CellCount(size_t row) const { return rows_[row].size(); }
    // 0 when the sheet has no such column.
    size_t ColumnOf(const std::string& language_code) const;
    std::string Key(size_t row) const;
    // With its commas, on one line: a line break is a backslash and n. Empty beyond the end of a short row.
    std::string Cell(size_t row, size_t column) const;
    // The texts with nothing in this column. Those that lack their source lack it alone.
    std::vector<size_t> RowsWithout(size_t column) const;

    // Whether a cell can hold it so that the game reads it back.
    static bool CanHold(const std::string& text);
    void SetCell(size_t row, size_t column, std::string text);
    std::string Text() const;

private:
    std::string path_;
    std::vector<std::vector<std::string>> rows_;
    std::string rest_;  // behind the last end of a row
};
