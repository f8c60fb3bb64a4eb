#pragma once

// Shows the text of a language key in the Text of its object. Templates of windows can write "@Key" instead.
class UILocalization : public Component {
public:
    enum class WordCase { Default, AllCapitalLetters, TitleCase, SentenceCase };

    void RefreshText();
    // Changes the text to capital letters or title case, if `wordCase` says so. Called again when an OUIText gets a new
    // text.
    void RefreshWordCase();

    void OnStart() override;

private:
    BOUND(UILocalization)
    Routine SetCancas(float time);

    bool IsRebuildForImageGrid = false;  // whether the layout around the text is rebuilt after the text has been set
    std::string key;
    WordCase wordCase = WordCase::Default;
};

// Fills the drop-down of its object with the texts of the language keys in `keys`.
class LocalizationOnDropDown : public Component {
public:
    void OnCreate() override;

private:
    BOUND(LocalizationOnDropDown)
    std::vector<std::string> keys;
};
