/*
 * Turns a mail's text parameters into plain text or numbers, so that a missing or unreadable one
 * yields an empty text, nothing or 0.
 */
#include "social/mail/MailArgs.h"

#include "engine/data/WholeNumber.h"
#include "ui/text/PlainText.h"

std::string MailArgs::operator[](size_t index) const { return AsPlainText(Raw(index)); }

Values MailArgs::From(size_t first) const {
    Values rest;
    for (size_t index = first; index < size(); ++index) rest.push_back((*this)[index]);
    return rest;
}

// Both "-5" and "abc" give 0.
int MailArgs::Id(size_t index) const { return std::max(Parse32(Raw(index)).value_or(0), 0); }

std::optional<int64_t> MailArgs::Parse(std::string_view text) { return ParseWhole<int64_t>(text); }

std::optional<int32_t> MailArgs::Parse32(std::string_view text) { return ParseWhole(text); }
