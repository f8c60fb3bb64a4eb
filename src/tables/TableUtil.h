#pragma once
#include <stdexcept>

// Thrown if a cell doesn't contain a value of its column's type.
class BadCell : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Functions that read one cell of a table. They throw BadCell if the cell is malformed.
//
// A list is written "3,5,8", a list of lists "1@2,3@4@5". Brackets are allowed anywhere and mean nothing;
// an empty element is 0 or an empty text.
class TableUtil {
public:
    static int32_t LoadInt(std::string_view cell);
    static int64_t LoadLong(std::string_view cell);
    static float LoadFloat(std::string_view cell);

    static std::vector<int32_t> LoadInts(std::string_view cell);
    static std::vector<int64_t> LoadLongs(std::string_view cell);
    static std::vector<float> LoadFloats(std::string_view cell);
    static std::vector<std::string> LoadStrings(std::string_view cell);

    // Read a list of lists. An inner list that is left out, as in "1@2,,3", is empty; others have at least one element.
    static std::vector<std::vector<int32_t>> LoadIntsArray(std::string_view cell);
    static std::vector<std::vector<int64_t>> LoadLongsArray(std::string_view cell);
    static std::vector<std::vector<float>> LoadFloatsArray(std::string_view cell);
    static std::vector<std::vector<std::string>> LoadStringsArray(std::string_view cell);

    // Reads a cell such as {"metal": 3}.
    static std::map<std::string, int32_t> LoadDictString2Int(std::string_view cell);
};
