/*
 * Defuse cuts a text and then replaces units of UTF-16 one for one, so the length stays the same
 * after the cut. The functions that call it differ in whether line breaks stay and whether KeepEnd
 * gets the result.
 */
#include "ui/text/PlainText.h"

#include "ui/text/EmojiInUguiManager.h"
#include "ui/text/KeepEnd.h"

static std::string Defuse(std::string_view written, bool keepsLines) {
    constexpr size_t kLongest = 400, kMaxBytesOfCharacter = 8;
    // Limits the input to 3200 bytes before the conversion, so a huge text isn't converted as a
    // whole. The exact cut follows in the next step.
    const std::u16string whole = ToUtf16(written.substr(0, kLongest * kMaxBytesOfCharacter));
    std::u16string text(EmojiInUguiManager::Beginning(whole, kLongest));
    for (char16_t& unit : text) {
        if (unit == u'\n' && keepsLines) continue;
        const bool breaksLine = unit < u' ' || unit == u'\u0085' || unit == u'\u2028' || unit == u'\u2029';
        // These are the Unicode controls for embedding, override and isolation, which could
        // reorder the text around them.
        const bool turnsText = (unit >= u'\u202A' && unit <= u'\u202E') || (unit >= u'\u2066' && unit <= u'\u2069');
        if (breaksLine || turnsText) unit = u' ';
        if (unit == u'<') unit = u'‹';
        if (unit == u'>') unit = u'›';
    }
    // Replaces the backslash of codes such as \U0000003c, which LinkImageText would decode as "<", the beginning of a
    // tag.
    for (size_t at = 0; (at = text.find(u"\\U", at)) != text.npos;) text[at] = u'∖';
    return ToUtf8(text);
}

std::string AsPlainText(std::string_view written) { return Defuse(written, false); }

std::string AsPlainMessage(std::string_view written) { return KeepEnd(AsPlainText(written)); }

std::string AsPlainLetter(std::string_view written) { return Defuse(written, true); }

Values PlainWords(const std::vector<std::string>& words) {
    Values plain;
    for (const std::string& word : words) plain.push_back(AsPlainText(word));
    return plain;
}
