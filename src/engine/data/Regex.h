#pragma once
#include <stdexcept>

namespace engine {

// Thrown for an invalid regular expression; the message says where the mistake is.
class WrongPattern : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A match of a regular expression. The views point into the searched text.
struct RegexMatch {
    size_t start = 0, length = 0;          // place of the match in the searched text, in bytes
    std::vector<std::string_view> groups;  // 0 is the whole match; a group that wasn't used is empty
    std::vector<std::pair<std::string, std::string_view>> named;

    std::string_view operator[](size_t group) const {
        return group < groups.size() ? groups[group] : std::string_view();
    }
    std::string_view operator[](std::string_view name) const;
};

// A regular expression over UTF-8 text; letters and digits are those of all scripts.
class Regex {
public:
    enum Option : unsigned {
        None = 0,
        AnyCase = 1,
        DotMatchesAll = 2,    // a dot also stands for a line break
        OnlyNamedGroups = 4,  // (…) doesn't make a group, only (?<name>…) does
    };
    explicit Regex(std::string_view pattern, unsigned options = None);

    bool IsIn(std::string_view text) const { return Find(text).has_value(); }
    std::optional<RegexMatch> Find(std::string_view text, size_t from = 0) const;
    std::vector<RegexMatch> FindAll(std::string_view text) const;
    // Replaces all matches by the text `by`, which is inserted unchanged.
    std::string Replace(std::string_view text, std::string_view by) const;
    std::string Replace(std::string_view text, const std::function<std::string(const RegexMatch&)>& by) const;

private:
    struct Code;
    std::shared_ptr<const Code> code_;
};

}  // namespace engine
