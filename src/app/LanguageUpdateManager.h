#pragma once
#include "app/TextUpdate.h"

// A language whose texts the server has in a newer version.
using LanguageEntity = OfferedText;

// Downloads the game's newest texts. If that fails, the texts that came with the game are used.
class LanguageUpdateManager : public TextUpdate {
public:
    LanguageUpdateManager();
    void InitData(const Json& languageData, Action handle);  // uses the address in AppConfig

private:
    void OnFailed(const LanguageEntity& text, bool isDamaged) override;
};
