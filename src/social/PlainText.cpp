#include "social/PlainText.h"

std::string AsPlainText(std::string_view written, size_t longest) {
    constexpr size_t kMostBytesOfCharacter = 4;
    std::u16string text = ToUtf16(written.substr(0, longest * kMostBytesOfCharacter)).substr(0, longest);
    for (char16_t& unit : text) {
        const bool breaksLine = unit < u' ' || unit == u'\u0085' || unit == u'\u2028' || unit == u'\u2029';
        const bool turnsText = (unit >= u'\u202A' && unit <= u'\u202E') || (unit >= u'\u2066' && unit <= u'\u2069');
        if (breaksLine || turnsText) unit = u' ';
        if (unit == u'<') unit = u'‹';
        if (unit == u'>') unit = u'›';
    }
    // A text with links would read \U0000003c as the beginning of a tag.
    for (size_t at = 0; (at = text.find(u"\\U", at)) != text.npos;) text[at] = u'∖';
    return ToUtf8(text);
}
