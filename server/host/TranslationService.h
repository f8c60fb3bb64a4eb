#pragma once
#include <optional>
#include <string>

#include "server/host/WebServer.h"

namespace server {

// Plays the web service that translates what players write. It can translate only the game's own texts, which include
// everything that neighbours say. Other texts come back unchanged. Returns nothing for other paths.
std::optional<std::string> AnswerAsTranslator(const Request& request);

std::string PhraseFor(const std::string& key, bool isArabic);  // returns a text of the game by its key
bool IsArabic(int32_t language);                               // `language` is the number in the player's settings

}  // namespace server
