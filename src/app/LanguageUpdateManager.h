#pragma once
#include "app/TextUpdate.h"

// Brings the game's texts up to date. Where that fails, those that came with the game will do.
class LanguageUpdateManager : public TextUpdate {
public:
    LanguageUpdateManager();
    void InitData(const Json& languageData, Action handle);  // from the addresses in AppConfig

private:
    void OnFailed(const OfferedText& text, bool isDamaged) override;
};
