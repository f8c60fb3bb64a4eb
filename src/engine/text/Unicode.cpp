#include "engine/text/Unicode.h"

#include <unicode/ubrk.h>
#include <unicode/ucasemap.h>
#include <unicode/ustring.h>
#include <unicode/utf16.h>

namespace engine {

namespace {

constexpr UChar32 kReplacement = 0xFFFD;

// Returns an iterator over the borders between the characters of `text`. All calls share this iterator, because
// creating one is expensive.
UBreakIterator* CharacterBorders(std::u16string_view text) {
    static const std::unique_ptr<UBreakIterator, decltype(&ubrk_close)> borders = [] {
        UErrorCode error = U_ZERO_ERROR;
        return std::unique_ptr<UBreakIterator, decltype(&ubrk_close)>(ubrk_open(UBRK_CHARACTER, "", nullptr, 0, &error),
                                                                      &ubrk_close);
    }();
    UErrorCode error = U_ZERO_ERROR;
    ubrk_setText(borders.get(), text.data(), static_cast<int32_t>(text.size()), &error);
    return borders.get();
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
    std::u16string result(text.size(), u'\0');  // a text never has more UTF-16 units than bytes in UTF-8
    int32_t length = 0;
    UErrorCode error = U_ZERO_ERROR;
    u_strFromUTF8WithSub(result.data(), static_cast<int32_t>(result.size()), &length, text.data(),
                         static_cast<int32_t>(text.size()), kReplacement, nullptr, &error);
    result.resize(U_SUCCESS(error) ? length : 0);
    return result;
}

std::string ToUtf8(std::u16string_view text) {
    std::string result(text.size() * 3, '\0');  // a UTF-16 unit takes at most three bytes in UTF-8
    int32_t length = 0;
    UErrorCode error = U_ZERO_ERROR;
    u_strToUTF8WithSub(result.data(), static_cast<int32_t>(result.size()), &length, text.data(),
                       static_cast<int32_t>(text.size()), kReplacement, nullptr, &error);
    result.resize(U_SUCCESS(error) ? length : 0);
    return result;
}

void AppendCharacter(std::u16string& text, char32_t character) {
    if (character > 0xFFFF) text += static_cast<char16_t>(U16_LEAD(character));
    text += static_cast<char16_t>(character > 0xFFFF ? U16_TRAIL(character) : character);
}

template <typename Change>
static std::string Changed(std::string_view text, Change change) {
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<UCaseMap, decltype(&ucasemap_close)> rules(ucasemap_open("", 0, &error), &ucasemap_close);
    std::string result(text.size() * 3, '\0');  // a letter becomes at most three letters when its case changes
    const int32_t length = change(rules.get(), result.data(), static_cast<int32_t>(result.size()), text.data(),
                                  static_cast<int32_t>(text.size()), &error);
    if (U_FAILURE(error)) return std::string(text);
    result.resize(length);
    return result;
}

std::string ToUpper(std::string_view text) { return Changed(text, ucasemap_utf8ToUpper); }
std::string ToTitle(std::string_view text) { return Changed(text, ucasemap_utf8ToTitle); }

std::string ToLower(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower)
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    return lower;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return a.size() == b.size() && ToLower(a) == ToLower(b);
}

int NextCharacter(std::u16string_view text, int position) {
    const int length = static_cast<int>(text.size());
    const int next = ubrk_following(CharacterBorders(text), std::clamp(position, 0, length));
    return next == UBRK_DONE ? length : next;
}

int PreviousCharacter(std::u16string_view text, int position) {
    const int length = static_cast<int>(text.size());
    const int previous = ubrk_preceding(CharacterBorders(text), std::clamp(position, 0, length));
    return previous == UBRK_DONE ? 0 : previous;
}

}  // namespace engine
