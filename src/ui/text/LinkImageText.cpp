#include "ui/text/LinkImageText.h"

#include <charconv>

#include "core/OvrenUtils.h"

BIND(LinkImageText)

namespace {

// Takes what stands up to the end mark off the text, mark included.
std::optional<std::string_view> TakeUpTo(std::string_view& text, std::string_view end) {
    const size_t at = text.find(end);
    if (at == std::string_view::npos) return std::nullopt;
    const std::string_view taken = text.substr(0, at);
    text.remove_prefix(at + end.size());
    return taken;
}

bool TakeStart(std::string_view& text, std::string_view start) {
    if (!text.starts_with(start)) return false;
    text.remove_prefix(start.size());
    return true;
}

std::optional<float> NumberIn(std::string_view text) {
    if (text.find_first_not_of("0123456789.") != std::string_view::npos) return std::nullopt;
    float number = 0;
    const auto end = std::from_chars(text.data(), text.data() + text.size(), number).ptr;
    return !text.empty() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace

void LinkImageText::Read(std::string_view text) {
    const std::string decoded = OvrenUtils::DecodeUTF16(std::string(text));
    ReadTags(decoded, [this](std::string_view& rest) { return ReadLink(rest) || ReadPicture(rest); });
}

void LinkImageText::ReadTags(std::string_view text, const TagReader& reader) {
    while (!text.empty()) {
        const size_t tag = std::min(text.find('<'), text.size());
        Write(text.substr(0, tag));
        text.remove_prefix(tag);
        if (text.empty() || reader(text)) continue;
        Write("<");  // a colour, or just this
        text.remove_prefix(1);
    }
}

bool LinkImageText::ReadLink(std::string_view& text) {
    std::string_view rest = text;
    if (!TakeStart(rest, "<a href=")) return false;
    const auto value = TakeUpTo(rest, ">");
    if (!value || value->empty() || value->find_first_of(" \t\r\n") != std::string_view::npos) return false;
    const auto shown = TakeUpTo(rest, "</a>");
    if (!shown) return false;
    text = rest;
    const int first = Written();
    ReadTags(*shown, [this](std::string_view& inside) { return ReadPicture(inside); });
    AddLink(*value, first);
    return true;
}

bool LinkImageText::ReadPicture(std::string_view& text) {
    std::string_view rest = text;
    if (!TakeStart(rest, "<quad name=")) return false;
    const auto name = TakeUpTo(rest, " atlas="), atlas = TakeUpTo(rest, " sizeWidth=");
    const auto width = TakeUpTo(rest, " sizeHeight="), height = TakeUpTo(rest, " />");
    if (!name || !atlas || !width || !height) return false;
    const auto x = NumberIn(*width), y = NumberIn(*height);
    if (!x || !y) return false;
    text = rest;
    WritePicture(*name, *atlas, {*x, *y});
    return true;
}
