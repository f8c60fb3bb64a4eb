#include "social/mail/MailArgs.h"

#include <charconv>

#include "social/PlainText.h"

std::string MailArgs::operator[](size_t index) const { return AsPlainText(Raw(index)); }

Values MailArgs::From(size_t first) const {
    Values rest;
    for (size_t index = first; index < size(); ++index) rest.push_back((*this)[index]);
    return rest;
}

int MailArgs::Id(size_t index) const { return std::max(Parse32(Raw(index)).value_or(0), 0); }

std::optional<int64_t> MailArgs::Parse(std::string_view text) {
    int64_t number = 0;
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), number);
    return fault == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

std::optional<int32_t> MailArgs::Parse32(std::string_view text) {
    const auto number = Parse(text);
    return number && std::in_range<int32_t>(*number) ? std::optional(static_cast<int32_t>(*number)) : std::nullopt;
}
