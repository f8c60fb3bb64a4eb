#pragma once
#include <optional>
#include <string>

#include "server/host/WebServer.h"

namespace server {

// Plays the web service that translates what players write. All it knows are the game's own texts, and so all that
// neighbours say; anything else comes back as it is. Nothing for other paths.
std::optional<std::string> AnswerAsTranslator(const Request& request);

std::string PhraseFor(const std::string& key, bool isArabic);  // one of those texts
bool IsArabic(int32_t language);                               // by the number that players choose

}  // namespace server
