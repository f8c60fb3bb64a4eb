/*
 * Builds the marked-up strings that the game's texts show, such as colours, images, links and
 * positions, and measures finished texts. Colours pass through HexToColor and ColorToHex, so a
 * hexadecimal colour is checked before it reaches a tag. The overloads for game objects only pick
 * out fields and hand them to the overloads for plain strings. Nothing is kept between calls.
 */
#include <unicode/unistr.h>

#include "core/OvrenUtils.h"
#include "gds/Emoji.h"
#include "ui/text/LocalizationMgr.h"

namespace {

void RemoveAll(std::string& text, std::string_view part) {
    // The search goes on at the same index, because erasing moves the following text there.
    for (size_t at = text.find(part); at != std::string::npos; at = text.find(part, at)) text.erase(at, part.size());
}

// Returns the number that the hexadecimal `digits` stand for; nothing if another character is among them.
std::optional<uint32_t> ReadHex(std::string_view digits) {
    uint32_t value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    // from_chars stops quietly at the first character that is no digit, so "1G" would pass as 1
    // without the check of `end`.
    if (digits.empty() || error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
    return value;
}

// The codes from 0xD800 to 0xDFFF are halves of UTF-16 pairs and no characters by themselves;
// Unicode ends at 0x10FFFF.
bool IsCharacter(uint32_t code) { return code <= 0x10FFFF && (code < 0xD800 || code > 0xDFFF); }

}  // namespace

std::string OvrenUtils::ColorToHex(Color color) {
    // Clamping comes first, so that a part never needs more than two digits: 0.5 becomes 128,
    // written as 80, and 1.7 becomes FF. The alpha value is not written.
    const auto byte = [](float part) { return static_cast<int>(std::lround(std::clamp(part, 0.f, 1.f) * 255)); };
    return fmt::format("<color=#{:02X}{:02X}{:02X}>", byte(color.r), byte(color.g), byte(color.b));
}

// Accepts "0xFF8000", "#FF8000" and "FF8000", which all give red 1, green 128/255 and blue 0.
// Throws std::invalid_argument if one of the pairs it reads is missing or isn't hexadecimal.
Color OvrenUtils::HexToColor(std::string hex) {
    RemoveAll(hex, "0x");
    RemoveAll(hex, "#");
    const auto part = [&](size_t at) {
        const auto value = hex.size() >= at + 2 ? ReadHex(std::string_view(hex).substr(at, 2)) : std::nullopt;
        if (!value) throw std::invalid_argument("no colour: " + hex);
        return static_cast<float>(*value) / 255;
    };
    // Alpha is read only if there are exactly eight digits; otherwise the colour is opaque.
    return {part(0), part(2), part(4), hex.size() == 8 ? part(6) : 1};
}

std::string OvrenUtils::GetStringWithSpecialColor(const Value& text, const std::string& hex) {
    return GetStringWithSpecialColor(text, HexToColor(hex));
}

std::string OvrenUtils::GetStringWithSpecialColor(const Value& text, Color color) {
    return ColorToHex(color) + text.ToText() + "</color>";
}

std::string OvrenUtils::GetImageRegexText(const std::string& icon, const std::string& atlas, int width, int height) {
    return fmt::format("<quad name={} atlas={} sizeWidth={} sizeHeight={} />", icon, atlas, width, height);
}

std::string OvrenUtils::GetLinkRegexText(const Value&, const std::string& shown) {
    return fmt::format("<a href=point> <color=green>{}</color> </a>", shown);
}

std::string OvrenUtils::GetLinkAddressRegexText(const std::string& address, const std::string& shown) {
    return fmt::format("<a href={}>{}</a>", address, shown);
}

// Replaces each "\U" that is followed by eight hexadecimal digits with the UTF-8 bytes of that
// character: "\U0001F600" becomes four bytes.
std::string OvrenUtils::DecodeUTF16(const std::string& text) {
    static constexpr size_t kDigits = 8;
    std::string result;
    for (size_t at = 0; at < text.size();) {
        if (text.compare(at, 2, "\\U") == 0 && at + 2 + kDigits <= text.size()) {
            const auto code = ReadHex(std::string_view(text).substr(at + 2, kDigits));
            if (code && IsCharacter(*code)) {
                // toUTF8String appends to `result`; it doesn't replace what has been decoded so
                // far.
                icu::UnicodeString(static_cast<UChar32>(*code)).toUTF8String(result);
                at += 2 + kDigits;
                continue;
            }
        }
        // An incomplete or invalid escape stays as it is. Only one byte is copied, so an escape
        // that starts right after it is still found.
        result += text[at++];
    }
    return result;
}

std::string OvrenUtils::CovrtToALlName(const std::string& shortName, const std::string& longName) {
    return shortName.empty() ? longName : LocalizationMgr::GetTextForKey("UI.LeagueName", {shortName, longName});
}

std::string OvrenUtils::GetPos(const std::vector<std::string>& coordinates) {
    return coordinates.size() < 2 ? "(?\?,?\?)" : "(" + coordinates[0] + "," + coordinates[1] + ")";
}

std::string OvrenUtils::GetPos(const Msg::WPoint& tile) {
    return LocalizationMgr::GetTextForKey("Tips.Location", {std::to_string(tile.x), std::to_string(tile.y)});
}

std::string OvrenUtils::ToUpper(const std::string& text) { return engine::ToUpper(text); }

std::string OvrenUtils::GetEmojiRegexText(const Ovren::GDS::Emoji& emoji) {
    return GetImageRegexText(emoji.GetIcon(), emoji.GetIconAtlas(), emoji.GetWide(), emoji.GetHigh());
}

std::string OvrenUtils::CovrtToALlName(const Msg::AllianceInfo& info) {
    return CovrtToALlName(info.shortName, info.name);
}

std::string OvrenUtils::GetSuperLinkPos(const std::vector<std::string>& coordinates) {
    // With fewer than two coordinates, at() throws std::out_of_range, so the question marks of
    // GetPos never appear here.
    return GetPos({coordinates.at(0), coordinates.at(1)});
}

// ---- Measuring ----

int OvrenUtils::CalculateLengthOfText(const std::string& message, const Text& tex) {
    int length = 0;
    // Advances are added per UTF-16 unit, so a character beyond 0xFFFF, such as most emoji, is
    // looked up as two halves.
    for (const char16_t character : ToUtf16(message)) length += tex.AdvanceOf(character);
    return length;
}

int OvrenUtils::CalculateTextHeight(Text& tex) { return static_cast<int>(tex.PreferredHeight()); }

void OvrenUtils::AddLineText(Text& text, Image& line) { line.GetRect().SetWidth(text.PreferredWidth()); }
