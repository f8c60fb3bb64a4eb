#pragma once
#include "server/host/WebServer.h"

namespace server {

// Answers requests for the web service that translates players' texts. It can translate only the game's own texts,
// which include everything that bots say. Other texts come back unchanged. Returns nothing if the request is for
// something else.
std::optional<std::string> AnswerAsTranslator(const WebRequest& request);

std::string PhraseFor(const std::string& key, bool isArabic);       // returns a text of the game by its key
std::string WithName(std::string phrase, const std::string& name);  // puts the name into the phrase's gap, {0}
// Returns whether the language with this id in the table LanguageSet is Arabic.
bool IsArabic(int32_t language);

}  // namespace server
