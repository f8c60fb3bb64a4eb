#include "engine/content/Names.h"

#include <algorithm>
#include <cctype>
#include <map>

namespace engine {

namespace {

using WordSet = std::set<std::string_view>;

// They say what kind of thing a name belongs to, not what it is about.
const WordSet kKinds = {"li",        "txt",    "text",  "label",   "img",   "image",  "btn",    "button", "go",
                        "obj",       "object", "tf",    "m",       "ui",    "tog",    "toggle", "field",  "win",
                        "transform", "rect",   "pnl",   "panel",   "info",  "window", "view",   "cell",   "slider",
                        "input",     "on",     "click", "handler", "press", "com",    "tab"};

const std::map<std::string_view, std::string_view> kSameDeeds = {
    {"gain", "get"},     {"receive", "get"},  {"claim", "get"},    {"take", "get"},     {"collect", "get"},
    {"exit", "close"},   {"back", "close"},   {"cancel", "close"}, {"cancle", "close"}, {"ok", "confirm"},
    {"sure", "confirm"}, {"yes", "confirm"},  {"purchase", "buy"}, {"plus", "add"},     {"increase", "add"},
    {"minus", "reduce"}, {"sub", "reduce"},   {"cut", "reduce"},   {"jump", "go"},      {"goto", "go"},
    {"help", "detail"},  {"choose", "select"}};

bool IsLower(char c) { return std::islower(static_cast<unsigned char>(c)); }
bool IsUpper(char c) { return std::isupper(static_cast<unsigned char>(c)); }
bool IsDigit(char c) { return std::isdigit(static_cast<unsigned char>(c)); }

// Where a word begins: "itemIcon" at the capital, "UIName" at its last capital, "icon2" at the digit.
bool BeginsWord(std::string_view name, size_t i) {
    const char before = name[i - 1], c = name[i];
    if (IsDigit(before) != IsDigit(c)) return true;
    return IsUpper(c) && (IsLower(before) || (i + 1 < name.size() && IsLower(name[i + 1])));
}

// What is left when the words for kinds are taken away; all if there are no others.
Words Essence(std::string_view name) {
    const Words all = WordsOf(name);
    Words words = all;
    std::erase_if(words, [](const std::string& word) { return kKinds.contains(word); });
    return words.empty() ? all : words;
}

}  // namespace

Words WordsOf(std::string_view name) {
    Words words;
    bool isBetween = true;
    for (size_t i = 0; i < name.size(); ++i) {
        if (!std::isalnum(static_cast<unsigned char>(name[i]))) {
            isBetween = true;
            continue;
        }
        if (isBetween || BeginsWord(name, i)) words.emplace_back();
        words.back() += static_cast<char>(std::tolower(static_cast<unsigned char>(name[i])));
        isBetween = false;
    }
    return words;
}

bool HasAny(const Words& words, const WordSet& wanted) {
    return std::any_of(words.begin(), words.end(), [&](const std::string& word) { return wanted.contains(word); });
}

std::string LabelOf(std::string_view name) {
    std::string label;
    for (const std::string& word : Essence(name)) label.append(label.empty() ? "" : " ").append(word);
    if (!label.empty()) label[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(label[0])));
    return label;
}

int Likeness(std::string_view a, std::string_view b) {
    const auto meaning = [](std::string_view name) {
        std::set<std::string> words;
        for (const std::string& word : Essence(name)) {
            const auto deed = kSameDeeds.find(word);
            words.insert(deed == kSameDeeds.end() ? word : std::string(deed->second));
        }
        return words;
    };
    const std::set<std::string> first = meaning(a), second = meaning(b);
    return static_cast<int>(
        std::count_if(first.begin(), first.end(), [&](const auto& word) { return second.contains(word); }));
}

}  // namespace engine
