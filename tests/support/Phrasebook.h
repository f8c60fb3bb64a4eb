#pragma once

// Lets a play-through that knows the game's English texts find them when the game speaks another language.
class Phrasebook {
public:
    explicit Phrasebook(const std::string& language);

    // Whether the text on the screen is how that language says the English one.
    bool Means(const std::string& shown, std::string_view english);

private:
    struct Phrase {
        std::vector<std::string> parts;  // the fixed text before, between and after the parameters
        std::string english;
    };

    std::vector<std::string> Translate(const std::string& shown) const;
    std::string InEnglish(const std::string& parameter) const;

    std::unordered_multimap<std::string, std::string> fixed_;
    std::vector<Phrase> phrases_;  // texts with parameters
    std::unordered_map<std::string, std::vector<std::string>> known_;
};
