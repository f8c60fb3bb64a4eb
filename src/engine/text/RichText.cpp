#include "engine/text/RichText.h"

namespace engine {

namespace {

constexpr size_t kLongestTag = 40;
constexpr size_t kDeepestNesting = 32;
constexpr int kLargestFontSize = 400;

struct NamedColor {
    std::string_view name;
    uint32_t value;  // 0xRRGGBBAA; AA is the opacity
};
// The colours that a <color> tag can name. Green is lighter than the web colour, because it is used for links on dark
// panels.
constexpr NamedColor kColors[] = {
    {"aqua", 0x00ffffff},   {"black", 0x000000ff},     {"blue", 0x0000ffff},    {"brown", 0xa52a2aff},
    {"cyan", 0x00ffffff},   {"darkblue", 0x0000a0ff},  {"fuchsia", 0xff00ffff}, {"green", 0x73d66eff},
    {"grey", 0x808080ff},   {"lightblue", 0xadd8e6ff}, {"lime", 0x00ff00ff},    {"magenta", 0xff00ffff},
    {"maroon", 0x800000ff}, {"navy", 0x000080ff},      {"olive", 0x808000ff},   {"orange", 0xffa500ff},
    {"purple", 0x800080ff}, {"red", 0xff0000ff},       {"silver", 0xc0c0c0ff},  {"teal", 0x008080ff},
    {"white", 0xffffffff},  {"yellow", 0xffff00ff},
};

Color FromHex(uint32_t value) {
    const auto part = [value](int shift) { return static_cast<float>((value >> shift) & 0xff) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

std::optional<Color> ReadColor(std::string_view text) {
    if (text.empty()) return std::nullopt;
    if (text[0] != '#') {
        const auto* found =
            std::find_if(std::begin(kColors), std::end(kColors), [&](const auto& color) { return color.name == text; });
        return found == std::end(kColors) ? std::nullopt : std::optional(FromHex(found->value));
    }
    text.remove_prefix(1);
    uint32_t value = 0;
    for (const char c : text) {
        const int digit = c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
        if (digit < 0) return std::nullopt;
        value = value << 4 | static_cast<uint32_t>(digit);
    }
    if (text.size() == 6) return FromHex(value << 8 | 0xff);
    return text.size() == 8 ? std::optional(FromHex(value)) : std::nullopt;
}

std::optional<int> ReadSize(std::string_view text) {
    if (text.empty() || text.size() > 3) return std::nullopt;
    int size = 0;
    for (const char c : text) {
        if (c < '0' || c > '9') return std::nullopt;
        size = size * 10 + (c - '0');
    }
    return size > 0 ? std::optional(std::min(size, kLargestFontSize)) : std::nullopt;
}

struct Tag {
    enum class Kind { Bold, Italic, Size, Color };
    Kind kind = Kind::Bold;
    bool isClosing = false;
    int size = 0;
    Color color;
    int length = 0;  // length of the whole tag, with its brackets
};

// Reads the tag at the start of the text; returns nothing if there is no valid one.
std::optional<Tag> ReadTag(std::u16string_view text) {
    std::string tag;
    for (const char16_t c : text.substr(1, kLongestTag)) {
        if (c == '>') break;
        if (c < ' ' || c > '~' || c == '<') return std::nullopt;
        tag += static_cast<char>(c >= 'A' && c <= 'Z' ? c | 0x20 : c);
    }
    if (tag.size() + 1 >= text.size() || text[tag.size() + 1] != '>') return std::nullopt;

    Tag result;
    result.length = static_cast<int>(tag.size()) + 2;
    std::string_view name = tag, value;
    result.isClosing = name.starts_with('/');
    if (result.isClosing) name.remove_prefix(1);
    const size_t equals = name.find('=');
    const bool hasValue = equals != std::string_view::npos;
    if (hasValue) {
        value = name.substr(equals + 1);
        name = name.substr(0, equals);
        if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    }
    const bool needsValue = !result.isClosing && (name == "size" || name == "color");
    if (hasValue != needsValue) return std::nullopt;

    if (name == "b") {
        result.kind = Tag::Kind::Bold;
    } else if (name == "i") {
        result.kind = Tag::Kind::Italic;
    } else if (name == "size") {
        result.kind = Tag::Kind::Size;
        const auto size = ReadSize(value);
        if (needsValue && !size) return std::nullopt;
        result.size = size.value_or(0);
    } else if (name == "color") {
        result.kind = Tag::Kind::Color;
        const auto color = ReadColor(value);
        if (needsValue && !color) return std::nullopt;
        result.color = color.value_or(Color());
    } else {
        return std::nullopt;
    }
    return result;
}

CharacterStyle StyleInside(const std::vector<Tag>& open, CharacterStyle style) {
    int look = static_cast<int>(style.fontStyle);
    for (const Tag& tag : open) switch (tag.kind) {
            case Tag::Kind::Bold: look |= static_cast<int>(FontStyle::Bold); break;
            case Tag::Kind::Italic: look |= static_cast<int>(FontStyle::Italic); break;
            case Tag::Kind::Size: style.fontSize = tag.size; break;
            case Tag::Kind::Color: style.color = tag.color; break;
        }
    style.fontStyle = static_cast<FontStyle>(look);
    return style;
}

// Updates the list of open tags. Returns false if the tag closes nothing or is nested too deeply; the tag is then shown
// as a part of the text.
bool Apply(const Tag& tag, std::vector<Tag>& open) {
    if (!tag.isClosing) {
        if (open.size() == kDeepestNesting) return false;
        open.push_back(tag);
        return true;
    }
    const auto found =
        std::find_if(open.rbegin(), open.rend(), [&](const Tag& other) { return other.kind == tag.kind; });
    if (found == open.rend()) return false;
    open.erase(std::next(found).base());
    return true;
}

}  // namespace

std::vector<StyledPart> ReadRichText(std::u16string_view text, const CharacterStyle& usual) {
    std::vector<StyledPart> parts = {{0, 0, usual}};
    std::vector<Tag> open;
    for (size_t i = text.find(u'<'); i != text.npos; i = text.find(u'<', i)) {
        const auto tag = ReadTag(text.substr(i));
        if (!tag || !Apply(*tag, open)) {
            ++i;
            continue;
        }
        parts.back().last = static_cast<int>(i);
        i += tag->length;
        parts.push_back({static_cast<int>(i), 0, StyleInside(open, usual)});
    }
    parts.back().last = static_cast<int>(text.size());
    return parts;
}

}  // namespace engine
