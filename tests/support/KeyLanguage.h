#pragma once

// A language in which each text is its key and all parameters that the game hands to it, such as "UI.Level 5". It shows
// translators what a text can say.
class KeyLanguage {
public:
    static constexpr const char* kCode = "keys";

    KeyLanguage();
    std::string File() const;

    // Whether the text on the screen has the key of an English one.
    bool Means(const std::string& shown, const std::string& english);

private:
    std::unordered_map<std::string, std::string> english_;  // English texts by key
    // Keys by English text, for the texts that have been looked up.
    std::unordered_map<std::string, std::vector<std::string>> keys_;
};
