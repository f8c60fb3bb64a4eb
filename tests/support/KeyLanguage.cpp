#include "tests/support/KeyLanguage.h"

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
        static const std::regex special(R"([.*+?^$()\[\]|\\])"), parameter(R"(\{[^}]*\})"), word("[^ ]{2}");
        for (const auto& [key, text] : english_) {
            bool isIt = text == english;
            // A text that only joins others would fit everything.
            if (std::regex_search(text, parameter) &&
                std::regex_search(std::regex_replace(text, parameter, ""), word)) {
                const std::string plain = std::regex_replace(text, special, "\\$&");
                isIt |= std::regex_match(english, std::regex(std::regex_replace(plain, parameter, ".+")));
            }
            if (isIt) known->second.push_back(key + " ");
        }
    }
    return std::ranges::any_of(known->second, [&](const std::string& key) { return shown.starts_with(key); });
}
