#include "tests/support/Phrasebook.h"

#include <fstream>
#include <regex>

#include "engine/text/DisplayOrder.h"

static const std::regex kParameter(R"(\{(\d)[^}]*\})");

static std::unordered_map<std::string, std::string> TextsOf(const std::string& language) {
    std::unordered_map<std::string, std::string> texts;
    std::ifstream file("assets/language/lang_" + language + ".txt");
    for (std::string line; std::getline(file, line);)
        if (const size_t bar = line.find('|'); bar != std::string::npos)
            texts[line.substr(0, bar)] = std::regex_replace(line.substr(bar + 1), std::regex("<[^>]*>"), "");
    return texts;
}

// Returns the parameters if `text` consists of these parts with parameters between them.
static std::optional<std::vector<std::string>> Between(const std::vector<std::string>& parts, const std::string& text) {
    if (!text.starts_with(parts.front()) || !text.ends_with(parts.back())) return std::nullopt;
    std::vector<std::string> found;
    size_t from = parts.front().size();
    for (size_t i = 1; i < parts.size(); ++i) {
        const bool isLast = i + 1 == parts.size();
        const size_t to = isLast ? text.size() - parts[i].size() : text.find(parts[i], from + 1);
        if (to == std::string::npos || to < from) return std::nullopt;
        found.push_back(text.substr(from, to - from));
        from = to + parts[i].size();
    }
    return found;
}

Phrasebook::Phrasebook(const std::string& language) {
    const auto english = TextsOf("en");
    for (const auto& [key, text] : TextsOf(language)) {
        const auto original = english.find(key);
        if (original == english.end()) continue;
        std::vector<std::string> parts{std::sregex_token_iterator(text.begin(), text.end(), kParameter, -1), {}};
        if (!std::regex_search(text, kParameter)) {
            fixed_.emplace(text, original->second);
            fixed_.emplace(engine::ToDisplayOrder(text), original->second);  // as some windows order it by themselves
            continue;
        }
        if (text.ends_with('}')) parts.emplace_back();
        if (std::ranges::any_of(parts, [](const std::string& part) { return part.size() > 1; }))
            phrases_.push_back({std::move(parts), original->second});
    }
}

bool Phrasebook::Means(const std::string& shown, std::string_view english) {
    if (shown.empty()) return false;
    auto known = known_.find(shown);
    if (known == known_.end()) known = known_.emplace(shown, Translate(shown)).first;
    return std::ranges::find(known->second, english) != known->second.end();
}

// Returns all possible meanings of a shown text. A text that a player has written means itself. Invisible direction
// marks, which may keep its full stop in place, are ignored.
std::vector<std::string> Phrasebook::Translate(const std::string& shown) const {
    static const std::regex kDirectionMarks("\xE2\x80[\x8E\x8F]");
    std::vector<std::string> meanings{std::regex_replace(shown, kDirectionMarks, "")};
    const auto [first, last] = fixed_.equal_range(shown);
    for (auto entry = first; entry != last; ++entry) meanings.push_back(entry->second);
    for (const Phrase& phrase : phrases_) {
        const auto parameters = Between(phrase.parts, shown);
        if (!parameters) continue;
        std::string meaning = phrase.english;
        std::smatch mark;
        while (std::regex_search(meaning, mark, kParameter)) {
            const size_t index = std::stoul(mark[1]);
            const std::string value = index < parameters->size() ? InEnglish((*parameters)[index]) : "";
            meaning = mark.prefix().str() + value + mark.suffix().str();
        }
        meanings.push_back(std::move(meaning));
    }
    return meanings;
}

// A number is the same in both, though some of them are texts of their own, such as the Roman ones.
std::string Phrasebook::InEnglish(const std::string& parameter) const {
    if (std::ranges::all_of(parameter, [](unsigned char letter) { return std::isdigit(letter); })) return parameter;
    const auto entry = fixed_.find(parameter);
    return entry == fixed_.end() ? parameter : entry->second;
}
