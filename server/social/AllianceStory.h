#pragma once
#include "server/host/World.h"

namespace server {

// Lets a bot answer what a player has just written to the alliance's chat, if the text may be about the latest episode
// of the story that the bots tell there. Returns false if it isn't, or if a player has had such an answer already.
// `isOnlyTalk` means that bots have nothing else to say about the text.
bool AnswerInStory(Player& player, const std::string& text, bool isOnlyTalk);

}  // namespace server
