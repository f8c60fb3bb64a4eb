#pragma once
#include "core/Singleton.h"

// Translates texts of other players into the player's language with a web service. Stores no translations.
class TranslateManager : public Singleton<TranslateManager> {
public:
    // Translates a text. If the service fails, the callback isn't called.
    void Translate(const std::string& content, Delegate<void(const std::string& translation)> callback);

    // Reads a seed from the main page of the translation service; each request for a translation must contain it.
    Routine InitTkk();
    static std::string GetTkk(const std::string& page);
    int64_t lastTkkTime = 0;  // server time at which InitTkk last read the seed

private:
    BOUND(TranslateManager)

    std::string tkk;
};
