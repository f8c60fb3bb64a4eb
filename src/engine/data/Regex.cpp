#define PCRE2_CODE_UNIT_WIDTH 8
#include "engine/data/Regex.h"

#include <pcre2.h>

namespace engine {

namespace {

std::string ErrorText(int code) {
    PCRE2_UCHAR text[256] = "";
    pcre2_get_error_message(code, text, sizeof(text));
    return reinterpret_cast<const char*>(text);
}

}  // namespace

struct Regex::Code {
    ~Code() { pcre2_code_free(code); }
    pcre2_code* code = nullptr;
    std::vector<std::pair<std::string, size_t>> names;  // names of the pattern's groups, with their numbers
};

std::string_view RegexMatch::operator[](std::string_view name) const {
    for (const auto& [group, text] : named)
        if (group == name) return text;
    return {};
}

Regex::Regex(std::string_view pattern, unsigned options) {
    uint32_t flags = PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF;
    if (options & AnyCase) flags |= PCRE2_CASELESS;
    if (options & DotMatchesAll) flags |= PCRE2_DOTALL;
    if (options & OnlyNamedGroups) flags |= PCRE2_NO_AUTO_CAPTURE;
    auto code = std::make_shared<Code>();
    int error = 0;
    PCRE2_SIZE place = 0;
    code->code =
        pcre2_compile(reinterpret_cast<PCRE2_SPTR>(pattern.data()), pattern.size(), flags, &error, &place, nullptr);
    if (!code->code) throw WrongPattern(fmt::format("{} at {} in the pattern {}", ErrorText(error), place, pattern));
    pcre2_jit_compile(code->code, PCRE2_JIT_COMPLETE);  // if this fails, matching is only slower

    uint32_t count = 0, size = 0;
    PCRE2_SPTR table = nullptr;
    pcre2_pattern_info(code->code, PCRE2_INFO_NAMECOUNT, &count);
    pcre2_pattern_info(code->code, PCRE2_INFO_NAMEENTRYSIZE, &size);
    pcre2_pattern_info(code->code, PCRE2_INFO_NAMETABLE, &table);
    for (; count > 0; --count, table += size)
        code->names.emplace_back(reinterpret_cast<const char*>(table + 2), table[0] << 8 | table[1]);
    code_ = std::move(code);
}

std::optional<RegexMatch> Regex::Find(std::string_view text, size_t from) const {
    const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> data(
        pcre2_match_data_create_from_pattern(code_->code, nullptr), pcre2_match_data_free);
    const int found =
        pcre2_match(code_->code, reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), from, 0, data.get(), nullptr);
    if (found == PCRE2_ERROR_NOMATCH) return std::nullopt;
    if (found < 0) {
        // The pattern needs too many attempts for this text. It counts as not found, so that the game goes on.
        LogError("a regular expression gave up: {}", ErrorText(found));
        return std::nullopt;
    }
    const PCRE2_SIZE* places = pcre2_get_ovector_pointer(data.get());
    RegexMatch match;
    match.start = places[0];
    match.length = places[1] > places[0] ? places[1] - places[0] : 0;
    for (uint32_t i = 0; i < pcre2_get_ovector_count(data.get()); ++i) {
        const bool tookPart = static_cast<int>(i) < found && places[2 * i] != PCRE2_UNSET;
        match.groups.push_back(tookPart ? text.substr(places[2 * i], places[2 * i + 1] - places[2 * i])
                                        : std::string_view());
    }
    for (const auto& [name, group] : code_->names) match.named.emplace_back(name, match.groups[group]);
    return match;
}

std::vector<RegexMatch> Regex::FindAll(std::string_view text) const {
    std::vector<RegexMatch> matches;
    size_t from = 0;
    while (from <= text.size()) {
        auto match = Find(text, from);
        if (!match) break;
        from = match->start + match->length;
        if (match->length == 0) {
            // An empty match would be found again and again: go on behind the next character.
            ++from;
            while (from < text.size() && (text[from] & 0xC0) == 0x80) ++from;
        }
        matches.push_back(std::move(*match));
    }
    return matches;
}

std::string Regex::Replace(std::string_view text, std::string_view by) const {
    return Replace(text, [by](const RegexMatch&) { return std::string(by); });
}

std::string Regex::Replace(std::string_view text, const std::function<std::string(const RegexMatch&)>& by) const {
    std::string result;
    size_t end = 0;
    for (const RegexMatch& match : FindAll(text)) {
        result += text.substr(end, match.start - end);
        result += by(match);
        end = match.start + match.length;
    }
    result += text.substr(end);
    return result;
}

}  // namespace engine
