#pragma once
#include "server/host/World.h"

namespace server {

// Lets a bot answer what a player has just written to the alliance's chat, if the text is about the story that the bots
// tell there, for example about the little husk or its name. Returns false if it isn't. `isOnlyTalk` means that bots
// have nothing else to say about the text: then a vague line after an episode counts as being about the story, too.
bool AnswerInStory(Player& player, const std::string& text, bool isOnlyTalk);

}  // namespace server
