#include "rules/NameRules.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/uspoof.h>

#include "engine/data/Regex.h"
#include "engine/text/Unicode.h"

namespace NameRules {

bool Length::Fits(std::string_view name) const {
    const auto length = std::ssize(engine::ToUtf16(name));
    return length >= least && length <= most;
}

bool IsWellFormed(std::string_view name) {
    // Latin, Chinese and Arabic letters; among the Arabic ones stand some that nobody sees. Few signs may come first.
    static const engine::Regex allowed(
        "^[/;A-Za-z0-9一-龥؆-؛؝-ۜ۞-ۿ][_+-;=?!@#$%^&*()A-Za-z0-9一-龥؆-؛؝-ۜ۞-ۿ]*\\z");
    return name != "none" && allowed.IsIn(name);
}

// One letter for all that look like it, whatever the script.
static icu::UnicodeString Plainest(const icu::UnicodeString& text) {
    UErrorCode error = U_ZERO_ERROR;
    static USpoofChecker* const checker = uspoof_open(&error);
    icu::UnicodeString plain;
    uspoof_getSkeletonUnicodeString(checker, 0, text, plain, &error);
    return U_FAILURE(error) ? text : plain;
}

// Without the vowel signs of Arabic, which are drawn above or below a letter, or not at all beside a Latin one.
static icu::UnicodeString WithoutMarks(std::string_view name) {
    const auto text = icu::UnicodeString::fromUTF8({name.data(), static_cast<int>(name.size())});
    icu::UnicodeString letters;
    for (int32_t at = 0; at < text.length(); at = text.moveIndex32(at, 1))
        if (const UChar32 letter = text.char32At(at); u_charType(letter) != U_NON_SPACING_MARK) letters.append(letter);
    return letters;
}

std::string LookOf(std::string_view name) {
    icu::UnicodeString look = Plainest(WithoutMarks(name));
    look.foldCase().findAndReplace("i", "l");  // a capital I looks like an l
    std::string result;
    return Plainest(look).toUTF8String(result);
}

}  // namespace NameRules
