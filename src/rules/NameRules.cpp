#include "rules/NameRules.h"

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/uspoof.h>

#include "engine/data/Regex.h"

namespace NameRules {

bool Length::Fits(std::string_view name) const {
    const auto length = std::ssize(engine::ToUtf16(name));
    return length >= least && length <= most;
}

// Arabic signs that only accompany a letter. They are drawn above or below it, make it longer, or are invisible beside
// a Latin letter.
constexpr uint32_t kCompanions = U_GC_MN_MASK | U_GC_LM_MASK;

// Returns the common form of an Arabic letter that many people write in several ways, and any other letter unchanged.
static UChar32 CommonForm(UChar32 letter) {
    switch (letter) {
        case U'أ':
        case U'إ':
        case U'آ': return U'ا';
        case U'ة': return U'ه';
        case U'ى': return U'ي';
        default: return letter;
    }
}

// Removes the characters of these categories, and gives the other ones their common form.
static icu::UnicodeString Without(uint32_t categories, std::string_view name) {
    UErrorCode error = U_ZERO_ERROR;
    const auto text = icu::UnicodeString::fromUTF8({name.data(), static_cast<int>(name.size())});
    // Joins letters that are stored as two characters, such as an alef and its hamza. Otherwise the loop below would
    // keep only the first character.
    const icu::UnicodeString whole = icu::Normalizer2::getNFCInstance(error)->normalize(text, error);
    icu::UnicodeString letters;
    for (int32_t at = 0; at < whole.length(); at = whole.moveIndex32(at, 1))
        if (const UChar32 letter = whole.char32At(at); (U_GET_GC_MASK(letter) & categories) == 0)
            letters.append(CommonForm(letter));
    return letters;
}

bool IsWellFormed(std::string_view name) {
    // Latin, Chinese and Arabic letters. The Arabic range contains some invisible characters, which Without removes.
    // Only a few signs may come first.
    static const engine::Regex allowed("^[/;A-Za-z0-9一-龥؆-؛؝-ۜ۞-ۿ][_+-;=?!@#$%^&*()A-Za-z0-9一-龥؆-؛؝-ۜ۞-ۿ]*\\z");
    return name != "none" && allowed.IsIn(name) && !Without(kCompanions, name).isEmpty();
}

// Replaces each letter by a common one for all letters that look like it, in any script.
static icu::UnicodeString Plainest(const icu::UnicodeString& text) {
    UErrorCode error = U_ZERO_ERROR;
    static USpoofChecker* const checker = uspoof_open(&error);
    icu::UnicodeString plain;
    uspoof_getSkeletonUnicodeString(checker, 0, text, plain, &error);
    return U_FAILURE(error) ? text : plain;
}

std::string LookOf(std::string_view name) {
    icu::UnicodeString look = Plainest(Without(kCompanions | U_GC_P_MASK | U_GC_S_MASK, name));
    if (look.isEmpty()) look = Plainest(Without(kCompanions, name));  // the name has only signs
    look.foldCase().findAndReplace("i", "l");  // `i` counts as `l`, because a capital I looks like an l
    std::string result;
    return Plainest(look).toUTF8String(result);
}

std::string PlainSpelling(std::string_view text) {
    std::string plain;
    return Without(kCompanions, text).toUTF8String(plain);
}

char32_t LatinLike(char32_t character) {
    constexpr char32_t kLastAscii = 0x7F;
    if (character <= kLastAscii || u_charDirection(character) != U_LEFT_TO_RIGHT) return character;
    const char32_t plain = Plainest(icu::UnicodeString(static_cast<UChar32>(character))).char32At(0);
    return plain <= kLastAscii && u_isalpha(plain) ? plain : character;
}

}  // namespace NameRules
