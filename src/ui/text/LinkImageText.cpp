#include "ui/text/LinkImageText.h"

#include "core/OvrenUtils.h"

BIND(LinkImageText)

namespace {

// Returns the text before the end mark, and removes it together with the mark. Returns nothing if there is no end mark.
std::optional<std::string_view> TakeUpTo(std::string_view& text, std::string_view end) {
    const size_t at = text.find(end);
    if (at == std::string_view::npos) return std::nullopt;
    const std::string_view taken = text.substr(0, at);
    text.remove_prefix(at + end.size());
    return taken;
}

std::optional<float> NumberIn(std::string_view text) {
    if (text.find_first_not_of("0123456789.") != std::string_view::npos) return std::nullopt;
    float number = 0;
    const auto end = std::from_chars(text.data(), text.data() + text.size(), number).ptr;
    return !text.empty() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace

void LinkImageText::ReadTags(std::string_view text, std::string_view start, const TagReader& tag,
                             const PlainReader& plain) {
    for (size_t at = 0; (at = text.find(start)) != std::string_view::npos;) {
        plain(text.substr(0, at));
        text.remove_prefix(at + start.size());
        if (!tag(text)) plain(start);
    }
    plain(text);
}

void LinkImageText::Read(std::string_view text) {
    ReadTags(
        text, "<a href=", [this](std::string_view& rest) { return ReadLink(rest); },
        [this](std::string_view part) { ReadPictures(part); });
}

bool LinkImageText::ReadLink(std::string_view& text) {
    std::string_view rest = text;
    const auto value = TakeUpTo(rest, ">");
    if (!value || value->empty() || value->find_first_of(" \t\r\n") != std::string_view::npos) return false;
    auto shown = TakeUpTo(rest, "</a>");
    if (!shown) return false;
    text = rest;
    // The text of a link may end with a blank, which must not stand before a full stop.
    const bool isEndOfPhrase =
        !rest.empty() && std::string_view(".,:;!?)").find(rest.front()) != std::string_view::npos;
    if (isEndOfPhrase && shown->ends_with(' ')) shown->remove_suffix(1);
    const int first = Written();
    ReadPictures(*shown);
    AddLink(*value, first);
    return true;
}

// Writes a text with pictures. Escapes are decoded only here, after the links have been read, so that they can't
// contain a link.
void LinkImageText::ReadPictures(std::string_view text) {
    ReadTags(
        OvrenUtils::DecodeUTF16(std::string(text)),
        "<quad name=", [this](std::string_view& rest) { return ReadPicture(rest); },
        [this](std::string_view part) { Write(part); });
}

bool LinkImageText::ReadPicture(std::string_view& text) {
    std::string_view rest = text;
    const auto name = TakeUpTo(rest, " atlas="), atlas = TakeUpTo(rest, " sizeWidth=");
    const auto width = TakeUpTo(rest, " sizeHeight="), height = TakeUpTo(rest, " />");
    if (!name || !atlas || !width || !height) return false;
    const auto x = NumberIn(*width), y = NumberIn(*height);
    if (!x || !y) return false;
    text = rest;
    WritePicture(*name, *atlas, {*x, *y});
    return true;
}
