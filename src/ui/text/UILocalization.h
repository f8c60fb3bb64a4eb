#pragma once
#include <string>
#include <vector>

// Shows the text of a key on its object. Templates of windows can write "@Key" instead.
class UILocalization : public Component {
public:
    enum class WordCase { Default, AllCapitalLetters, TitleCase, SentenceCase };

    void RefreshText();
    void RefreshWordCase();  // applies `wordCase`; called for each new text of an OUIText

    void OnStart() override;

private:
    BOUND(UILocalization)
    Routine SetCancas(float time);

    bool IsRebuildForImageGrid = false;  // whether the layout around the text is rebuilt after the text has been set
    std::string key;
    WordCase wordCase = WordCase::Default;
};

// Fills the drop-down of its object with the texts of `keys`.
class LocalizationOnDropDown : public Component {
public:
    void OnCreate() override;

private:
    BOUND(LocalizationOnDropDown)
    std::vector<std::string> keys;
};
