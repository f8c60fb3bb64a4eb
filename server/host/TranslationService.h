#pragma once
#include "server/host/WebServer.h"

namespace server {

// Answers requests for the web service that translates players' texts. It can translate only the game's own texts,
// which include everything that bots say. Other texts come back unchanged. Returns nothing if the request is for
// something else.
std::optional<std::string> AnswerAsTranslator(const WebRequest& request);

}  // namespace server
