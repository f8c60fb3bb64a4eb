#include "tests/support/KeyLanguage.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <regex>

KeyLanguage::KeyLanguage() {
    std::ifstream file("assets/language/lang_en.txt");
    for (std::string line; std::getline(file, line);)
        if (const size_t bar = line.find('|'); bar != std::string::npos)
            english_[line.substr(0, bar)] = line.substr(bar + 1);
}

std::string KeyLanguage::File() const {
    std::string file;
    for (const auto& [key, text] : english_) file += fmt::format("{0}|{0} {{0}} {{1}} {{2}} {{3}}\n", key);
    return file;
}

bool KeyLanguage::Means(const std::string& shown, const std::string& english) {
    const auto [known, isNew] = keys_.try_emplace(english);
    if (isNew) {
        static const std::regex special(R"([.*+?^$()\[\]|\\])"), parameter(R"(\{[^}]*\})");
        for (const auto& [key, text] : english_) {
            const std::string pattern = std::regex_replace(std::regex_replace(text, special, "\\$&"), parameter, ".+");
            const bool isIt = text == english || (pattern.size() > 4 && pattern.find(".+") != std::string::npos &&
                                                  std::regex_match(english, std::regex(pattern)));
            if (isIt) known->second.push_back(key + " ");
        }
    }
    return std::ranges::any_of(known->second, [&](const std::string& key) { return shown.starts_with(key); });
}
