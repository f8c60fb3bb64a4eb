/*
 * Writes random rows to match a table's column descriptions; the same seed gives the same texts.
 * The first cell is the row's number, so keys don't repeat within a text. Cell calls Join for
 * lists, which calls Cell for each element.
 */
#pragma once
#include "tables/TableRows.h"

// Creates random texts for tables. All cells are valid values of their column's type.
class SampleTable {
public:
    explicit SampleTable(uint32_t seed) : random_(seed) {}

    std::string Text(const TableInfo& table, int rows) {
        std::string text;
        for (int row = 1; row <= rows; ++row) {
            text += std::to_string(row);
            for (const TableColumn& column : table.columns.subspan(1)) text += '\t' + Cell(column.type);
            text += '\n';
        }
        return text;
    }

private:
    std::string Cell(std::string_view type) {
        // Must come before the test for "[]", which such a type also passes. The second inner list
        // holds ints, which number and text elements can both be read from.
        if (type.ends_with("[][]")) return Join(type.substr(0, type.size() - 4), '@') + ',' + Join("int", '@');
        if (type.ends_with("[]")) return Join(type.substr(0, type.size() - 2), ',');
        if (type == "text") return Random(3) ? "Hero.Name_" + std::to_string(Random(999)) : "na";
        if (type == "bool") return std::to_string(Random(2));
        if (type == "float") return std::to_string(Random(1000)) + ".5";
        return std::to_string(Random(4) ? Random(100) : Random(2'000'000'000));
    }
    std::string Join(std::string_view type, char separator) {
        std::string list = Cell(type);
        // Adds up to three elements to the first.
        for (int count = Random(4); count > 0; --count) list += separator + Cell(type);
        return list;
    }
    int Random(int end) { return static_cast<int>(random_() % end); }

    std::mt19937 random_;
};
