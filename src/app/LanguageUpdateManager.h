#pragma once
#include "app/TextUpdate.h"

// A language whose texts the server has in a newer version.
using LanguageEntity = OfferedText;

// Brings the game's texts up to date. Where that fails, those that came with the game will do.
class LanguageUpdateManager : public TextUpdate {
public:
    LanguageUpdateManager();
    void InitData(const Json& languageData, Action handle);  // from the addresses in AppConfig

private:
    void OnFailed(const LanguageEntity& text, bool isDamaged) override;
};
