/*
 * Turns the text of a cell into numbers, texts, lists and maps. Single numbers go through
 * ReadNumber, which refuses an empty cell. Lists are cut by ForEachPiece, and each piece goes
 * through ReadElement, which drops brackets and takes an empty piece as 0. What can't be read ends
 * in a BadCell, which makes TableRows leave out the row.
 */
#include "tables/TableUtil.h"

#include "engine/data/Json.h"

namespace {

[[noreturn]] void Refuse(std::string_view cell) { throw BadCell(fmt::format("\"{}\" is no such number", cell)); }

// The number must fill the whole text: "12x" stops at the x and fails. Blanks and a plus sign in
// front fail too, as std::from_chars takes neither.
template <class T>
bool ReadPlainNumber(std::string_view text, T& number) {
    const char* end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, number);
    if (result.ec != std::errc() || result.ptr != end) return false;
    // Refuses infinity and NaN, which std::from_chars accepts.
    if constexpr (std::is_floating_point_v<T>) return std::isfinite(number);
    return true;
}

// Tries the cell as it stands, and only then without outer blanks and a plus sign: " +7 " becomes
// "7".
template <class T>
T ReadNumber(std::string_view cell) {
    T number{};
    if (ReadPlainNumber(cell, number)) return number;
    constexpr std::string_view spaces = "\t\n\v\f\r ";
    const size_t start = cell.find_first_not_of(spaces);
    if (start == std::string_view::npos) Refuse(cell);
    std::string_view digits = cell.substr(start, cell.find_last_not_of(spaces) + 1 - start);
    // "+-5" keeps its plus sign and is therefore refused; without it, it would read as -5.
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
    if (!ReadPlainNumber(digits, number)) Refuse(cell);
    return number;
}

std::string WithoutBrackets(std::string_view text) {
    std::string plain(text);
    std::erase_if(plain, [](char character) { return character == '[' || character == ']'; });
    return plain;
}

// Most of the work is avoided if the piece is a plain number, as no copy is made. Otherwise
// brackets go wherever they are, so "[4" is 4 and "[]" is 0, but a lone blank is refused.
template <class T>
T ReadElement(std::string_view piece) {
    if constexpr (std::is_same_v<T, std::string>) {
        return WithoutBrackets(piece);
    } else {
        T number{};
        if (ReadPlainNumber(piece, number)) return number;
        const std::string plain = WithoutBrackets(piece);
        return plain.empty() ? 0 : ReadNumber<T>(plain);
    }
}

// Visits at least one piece: "" gives one empty piece and "1," gives two. An empty cell is thus a
// list with one element.
template <class Visit>
void ForEachPiece(std::string_view text, char separator, Visit&& visit) {
    for (size_t start = 0;;) {
        const size_t end = std::min(text.find(separator, start), text.size());
        visit(text.substr(start, end - start));
        if (end == text.size()) return;
        start = end + 1;
    }
}

template <class T>
std::vector<T> ReadList(std::string_view text, char separator) {
    std::vector<T> list;
    list.reserve(std::ranges::count(text, separator) + 1);
    ForEachPiece(text, separator, [&](std::string_view piece) { list.push_back(ReadElement<T>(piece)); });
    return list;
}

template <class T>
std::vector<std::vector<T>> ReadLists(std::string_view text) {
    std::vector<std::vector<T>> lists;
    lists.reserve(std::ranges::count(text, ',') + 1);
    ForEachPiece(text, ',', [&](std::string_view piece) {
        // ReadList would make one element of an empty piece, so the empty inner list is made here.
        // "[]" isn't empty and becomes a list with a single 0.
        lists.push_back(piece.empty() ? std::vector<T>() : ReadList<T>(piece, '@'));
    });
    return lists;
}

}  // namespace

int32_t TableUtil::LoadInt(std::string_view cell) { return ReadNumber<int32_t>(cell); }
int64_t TableUtil::LoadLong(std::string_view cell) { return ReadNumber<int64_t>(cell); }
float TableUtil::LoadFloat(std::string_view cell) { return ReadNumber<float>(cell); }

std::vector<int32_t> TableUtil::LoadInts(std::string_view cell) { return ReadList<int32_t>(cell, ','); }
std::vector<int64_t> TableUtil::LoadLongs(std::string_view cell) { return ReadList<int64_t>(cell, ','); }
std::vector<float> TableUtil::LoadFloats(std::string_view cell) { return ReadList<float>(cell, ','); }
std::vector<std::string> TableUtil::LoadStrings(std::string_view cell) {
    std::string text(cell);
    // Both separators count alike, so "x@y,z" gives three texts.
    std::ranges::replace(text, '@', ',');
    return ReadList<std::string>(text, ',');
}

std::vector<std::vector<int32_t>> TableUtil::LoadIntsArray(std::string_view cell) { return ReadLists<int32_t>(cell); }
std::vector<std::vector<int64_t>> TableUtil::LoadLongsArray(std::string_view cell) { return ReadLists<int64_t>(cell); }
std::vector<std::vector<float>> TableUtil::LoadFloatsArray(std::string_view cell) { return ReadLists<float>(cell); }
std::vector<std::vector<std::string>> TableUtil::LoadStringsArray(std::string_view cell) {
    return ReadLists<std::string>(cell);
}

// Bad JSON is rethrown as BadCell, so that callers have one type to catch. A member that is no
// int32_t throws BadCell from LoadInt.
std::map<std::string, int32_t> TableUtil::LoadDictString2Int(std::string_view cell) {
    std::map<std::string, int32_t> numbers;
    try {
        const Json members = Json::Parse(cell);
        for (const auto& [name, number] : members.GetMembers()) numbers[name] = LoadInt(number.AsText());
    } catch (const WrongJson& fault) {
        throw BadCell(fault.what());
    }
    return numbers;
}
