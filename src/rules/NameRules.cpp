#include "rules/NameRules.h"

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

std::string LookOf(std::string_view name) {
    icu::UnicodeString look = Plainest(icu::UnicodeString::fromUTF8({name.data(), static_cast<int>(name.size())}));
    look.foldCase().findAndReplace("i", "l");  // a capital I looks like an l
    std::string result;
    return Plainest(look).toUTF8String(result);
}

}  // namespace NameRules
