#pragma once
#include "app/TextUpdate.h"

// A file with the texts of one language that the server offers.
using LanguageEntity = OfferedText;

// Downloads the game's newest texts. If that fails, the game keeps the texts that it has.
class LanguageUpdateManager : public TextUpdate {
public:
    LanguageUpdateManager();
    // Downloads the files of `languageData` that differ from those on the device. `handle` is called after each file,
    // and at once if there is nothing to do.
    void InitData(const Json& languageData, Action handle);

private:
    void OnFailed(const LanguageEntity& text, bool isDamaged) override;
};
