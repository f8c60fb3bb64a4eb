#pragma once
#include <string>
#include <vector>

// Shows the text of a key on its object. Templates of windows can write "@Key" instead.
class UILocalization : public Component {
public:
    enum class WordCase { Default, AllCapitalLetters, TitleCase, SentenceCase };

    void RefreshText();
    void OnStart() override { RefreshText(); }

private:
    BOUND(UILocalization)
    std::string key;
    WordCase wordCase = WordCase::Default;
};

// The options of a drop-down, by their keys.
class LocalizationOnDropDown : public Component {
public:
    void OnCreate() override;

private:
    BOUND(LocalizationOnDropDown)
    std::vector<std::string> keys;
};
