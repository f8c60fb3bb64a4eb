#pragma once
#include <string>

#include "core/Singleton.h"

// Has what other players write translated into the player's language, by a web service. It keeps nothing.
class TranslateManager : public Singleton<TranslateManager> {
public:
    // Nothing comes back when the service fails.
    void Translate(const std::string& content, Delegate<void(const std::string& translation)> callback);

    // The service wants to see a seed that stands on its main page.
    Routine InitTkk();
    static std::string GetTkk(const std::string& page);
    int64_t lastTkkTime = 0;  // when it was read, by the server's clock

private:
    BOUND(TranslateManager)

    std::string tkk;
};
