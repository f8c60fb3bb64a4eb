#include "engine/text/DisplayOrder.h"

#include <fribidi.h>
#include <unicode/utf16.h>

#include "engine/text/Unicode.h"

namespace engine {

namespace {

constexpr char32_t kTagPlace = 0xFFFC;  // stands for a whole tag while a line is put into order
constexpr int kMaxBrackets = 500;

// Returns whether a character is a letter in its joined form. Lam with alef doesn't count, because some keyboards type
// it like that.
bool IsJoinedForm(char32_t c) { return (c >= 0xFB50 && c <= 0xFBFF) || (c >= 0xFE70 && c <= 0xFEF4); }

// Returns whether a character is an Arabic letter as typed on a keyboard. ToDisplayOrder always replaces such letters
// by their joined forms.
bool IsTypedLetter(char32_t c) { return c >= 0x622 && c <= 0x64A && c != 0x640; }

bool IsMark(char32_t c) {
    return (c >= 0x64B && c <= 0x65F) || c == 0x670 || (c >= 0x610 && c <= 0x61A) || (c >= 0x6D6 && c <= 0x6ED);
}

bool IsRightToLeftType(FriBidiCharType type) { return type == FRIBIDI_TYPE_RTL || type == FRIBIDI_TYPE_AL; }

// Keeps signs with their number, even after Arabic letters: +2%, not %2+.
void KeepSignsWithNumbers(const std::vector<FriBidiChar>& characters, std::vector<FriBidiCharType>& types) {
    const auto isDigit = [](FriBidiChar c) { return c >= '0' && c <= '9'; };
    for (size_t i = 0; i < types.size(); ++i) {
        const bool isBehind = i > 0 && isDigit(characters[i - 1]);
        const bool isBefore = i + 1 < types.size() && isDigit(characters[i + 1]);
        // Units are characters such as % and $; signs are characters such as + and -.
        const bool isUnit = types[i] == FRIBIDI_TYPE_ET, isSign = types[i] == FRIBIDI_TYPE_ES;
        if ((isUnit && (isBehind || isBefore)) || (isSign && isBefore && !isBehind)) types[i] = FRIBIDI_TYPE_EN;
    }
}

// Returns the type of each character, by which the bidirectional algorithm orders a text. If the text is already in
// display order, everything in it runs to the right, except words that were typed, such as a player's name.
std::vector<FriBidiCharType> TypesOf(const std::vector<FriBidiChar>& characters) {
    std::vector<FriBidiCharType> types(characters.size());
    fribidi_get_bidi_types(characters.data(), static_cast<FriBidiStrIndex>(characters.size()), types.data());
    if (std::none_of(characters.begin(), characters.end(), IsJoinedForm)) {
        KeepSignsWithNumbers(characters, types);
        return types;
    }
    for (size_t i = 0; i < types.size(); ++i)
        if (!IsTypedLetter(characters[i]) && types[i] != FRIBIDI_TYPE_WS && types[i] != FRIBIDI_TYPE_NSM)
            types[i] = FRIBIDI_TYPE_LTR;
    return types;
}

void FindLevels(const FriBidiChar* characters, const FriBidiCharType* types, size_t length, FriBidiParType base,
                FriBidiLevel* levels) {
    std::vector<FriBidiBracketType> brackets(length);
    const auto count = static_cast<FriBidiStrIndex>(length);
    fribidi_get_bracket_types(characters, count, types, brackets.data());
    // The time for finding pairs of brackets grows with the square of their number. So in a text with more than
    // kMaxBrackets brackets, none are paired.
    const auto unpaired = std::count(brackets.begin(), brackets.end(), FRIBIDI_NO_BRACKET);
    if (count - unpaired > kMaxBrackets) std::fill(brackets.begin(), brackets.end(), FRIBIDI_NO_BRACKET);
    if (fribidi_get_par_embedding_levels_ex(types, brackets.data(), count, &base, levels) == 0)
        std::fill_n(levels, length, FriBidiLevel(0));  // out of memory: everything runs to the right
}

FriBidiParType BaseOf(TextDirection direction) {
    switch (direction) {
        case TextDirection::LeftToRight: return FRIBIDI_PAR_LTR;
        case TextDirection::RightToLeft: return FRIBIDI_PAR_RTL;
        default: return FRIBIDI_PAR_ON;
    }
}

// Returns the length of the tag with which the text begins; 0 if there is none.
size_t TagLength(std::u16string_view text) {
    const size_t name = text.size() > 1 && text[1] == '/' ? 2 : 1;
    if (text.size() <= name || text[0] != '<' || !((text[name] | 0x20) >= 'a' && (text[name] | 0x20) <= 'z')) return 0;
    const size_t end = text.find_first_of(u"<>\n", 1);
    return end != text.npos && text[end] == '>' ? end + 1 : 0;
}

// Returns the bracket that faces the other way; any other character stays as it is.
char32_t Turn(char32_t c) {
    FriBidiChar turned = c;
    fribidi_get_mirror_char(c, &turned);
    return turned;
}

bool IsTurnedByCaller(char32_t c) { return c == '(' || c == ')' || c == '<' || c == '>'; }

// A line that is being put into display order.
struct Line {
    std::vector<FriBidiChar> characters;
    std::vector<std::u16string> tags;

    Line(std::u16string_view text, DisplayOrderOptions options) {
        characters.reserve(text.size());
        for (size_t i = 0; i < text.size();) {
            if (const size_t length = TagLength(text.substr(i))) {
                tags.emplace_back(text.substr(i, length));
                characters.push_back(kTagPlace);
                i += length;
                continue;
            }
            char32_t c;
            U16_NEXT(text.data(), i, text.size(), c);
            if (c == kTagPlace || (!options.keepMarks && IsMark(c))) continue;
            if (options.arabicDigits && c >= '0' && c <= '9') c += 0x660 - '0';
            characters.push_back(c);
        }
    }

    // Joins the Arabic letters and puts all characters into display order. Returns the direction levels of the
    // characters in that order. `places` is reordered in the same way.
    std::vector<FriBidiLevel> Order(std::vector<int>& places) {
        const auto length = static_cast<FriBidiStrIndex>(characters.size());
        const std::vector<FriBidiCharType> types = TypesOf(characters);
        std::vector<FriBidiLevel> levels(length);
        if (std::none_of(types.begin(), types.end(), IsRightToLeftType)) return levels;
        FindLevels(characters.data(), types.data(), length, FRIBIDI_PAR_RTL, levels.data());

        std::vector<FriBidiJoiningType> joining(length);
        fribidi_get_joining_types(characters.data(), length, joining.data());
        for (int i = 0; i < length; ++i)
            if (characters[i] == kTagPlace) joining[i] = FRIBIDI_JOINING_TYPE_T;
        fribidi_join_arabic(types.data(), length, levels.data(), joining.data());
        fribidi_shape_arabic(FRIBIDI_FLAGS_ARABIC, levels.data(), length, joining.data(), characters.data());

        if (fribidi_reorder_line(FRIBIDI_FLAG_REORDER_NSM, types.data(), length, 0, FRIBIDI_PAR_RTL, levels.data(),
                                 characters.data(), places.data()) == 0)
            return levels;
        std::vector<FriBidiLevel> ordered(length);
        for (int i = 0; i < length; ++i) ordered[i] = levels[places[i]];
        return ordered;
    }
};

}  // namespace

std::string ToDisplayOrder(std::string_view text, DisplayOrderOptions options) {
    Line line(ToUtf16(text.substr(0, TextLayout::kMaxLength * 3)), options);
    std::vector<int> places(line.characters.size());
    for (size_t i = 0; i < places.size(); ++i) places[i] = static_cast<int>(i);
    std::vector<int> tagOf(places.size());
    for (size_t i = 0, tag = 0; i < places.size(); ++i)
        if (line.characters[i] == kTagPlace) tagOf[i] = static_cast<int>(tag++);
    const std::vector<FriBidiLevel> levels = line.Order(places);

    std::u16string result;
    const auto add = [&result](char32_t c) { AppendCharacter(result, c); };
    for (size_t i = 0; i < levels.size(); ++i) {
        const char32_t c = line.characters[i];
        if (c == FRIBIDI_CHAR_FILL) continue;  // a placeholder for the second of two letters that were joined into one
        if (c == kTagPlace) {
            for (const char16_t part : line.tags[tagOf[places[i]]]) add(IsTurnedByCaller(part) ? Turn(part) : part);
            continue;
        }
        const bool runsLeft = levels[i] % 2 != 0;
        add(runsLeft != IsTurnedByCaller(c) ? Turn(c) : c);
    }
    return ToUtf8(result);
}

// Returns whether the first letter of the text runs to the left. Tags don't count.
static bool BeginsRightToLeft(std::u16string_view text) {
    const std::vector<FriBidiCharType> types = TypesOf(Line(text, {}).characters);
    return fribidi_get_par_direction(types.data(), static_cast<FriBidiStrIndex>(types.size())) == FRIBIDI_PAR_RTL;
}

std::u16string KeepEndWithWords(std::u16string text, TextDirection line) {
    constexpr char16_t kLeftToRightMark = 0x200E, kRightToLeftMark = 0x200F;
    for (size_t end = text.size(); end > 0; --end) {
        const char16_t last = text[end - 1];
        const FriBidiCharType type = U16_IS_SURROGATE(last) ? FRIBIDI_TYPE_ON : fribidi_get_bidi_type(last);
        if (type == FRIBIDI_TYPE_EN || type == FRIBIDI_TYPE_AN) break;  // after a number, the full stop needs no mark
        const bool isRightToLeft = IsRightToLeftType(type);
        if (!isRightToLeft && type != FRIBIDI_TYPE_LTR) continue;
        // If the sentence runs with the line, and only ends with a name of the other direction, the full stop follows
        // the sentence.
        const bool isForeign = isRightToLeft != (line == TextDirection::RightToLeft);
        if (end < text.size() && isForeign && BeginsRightToLeft(text) == isRightToLeft)
            text += isRightToLeft ? kRightToLeftMark : kLeftToRightMark;
        break;
    }
    return text;
}

std::vector<int8_t> ReadingLevels(std::u16string_view text, TextDirection direction) {
    constexpr char16_t kFirstRightToLeft = 0x590;
    if (std::none_of(text.begin(), text.end(), [](char16_t c) { return c >= kFirstRightToLeft; })) return {};

    std::vector<FriBidiChar> characters(text.size());  // second halves of surrogate pairs stay 0
    for (size_t i = 0; i < text.size();) {
        const size_t first = i;
        char32_t c;
        U16_NEXT(text.data(), i, text.size(), c);
        characters[first] = c;
    }
    std::vector<FriBidiCharType> types = TypesOf(characters);
    for (size_t i = 0; i < text.size(); ++i)
        if (U16_IS_TRAIL(text[i])) types[i] = FRIBIDI_TYPE_NSM;  // keeps both halves of a surrogate pair together
    if (std::none_of(types.begin(), types.end(), IsRightToLeftType)) return {};

    std::vector<int8_t> levels(text.size());
    const bool isOrdered = std::any_of(text.begin(), text.end(), IsJoinedForm);
    const FriBidiParType base = isOrdered ? FRIBIDI_PAR_LTR : BaseOf(direction);
    for (size_t first = 0; first < text.size();) {
        const size_t end = std::min(text.find(u'\n', first), text.size());
        // Each paragraph is ordered separately: one without right-to-left letters runs to the right, whatever stands
        // around it.
        const bool isOwn = std::any_of(types.begin() + first, types.begin() + end, IsRightToLeftType);
        if (isOwn) FindLevels(&characters[first], &types[first], end - first, base, &levels[first]);
        if (end < text.size()) levels[end] = isOwn && base == FRIBIDI_PAR_RTL ? 1 : 0;
        first = end + 1;
    }
    return levels;
}

std::vector<int> OrderByLevels(std::vector<int8_t> levels) {
    std::vector<int> order(levels.size());
    for (size_t i = 0; i < order.size(); ++i) order[i] = static_cast<int>(i);
    const std::vector<FriBidiCharType> types(levels.size(), FRIBIDI_TYPE_LTR);
    if (fribidi_reorder_line(0, types.data(), static_cast<FriBidiStrIndex>(levels.size()), 0, FRIBIDI_PAR_LTR,
                             levels.data(), nullptr, order.data()) == 0)
        LogWarning("a text is shown in the order in which it was typed");
    return order;
}

}  // namespace engine
