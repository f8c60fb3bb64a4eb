#pragma once
#include "protocol/MessageType.h"
#include "rules/BlockedWords.h"
#include "rules/NameRules.h"

namespace server {

class World;

// Replaces blocked words by stars in all texts of a message from a player, except for the ids of records. The game's
// client does so before it sends them, but a changed client may not.
void MaskBadWords(const Msg::MessageType& type, void* message);
template <Msg::Message T>
T WithoutBadWords(const T& message) {
    const Ref<T> copy = Msg::Clone(message);  // a plain copy would share the messages inside
    MaskBadWords(T::Descriptor, copy.Get());
    return *copy;
}

// Hides the names of accounts in other apps, such as "lena_k12": strangers could find a child there. Names of players
// and alliances stay. Only words with _ or digits can be such names. They have to follow words such as "add me" or "my
// user name is", unless `isAboutApps`: then the players have just written of another app.
std::string WithoutAccounts(World& world, const std::string& text, bool isAboutApps);
// Returns whether the text names another app, or has hidden words after which such a name can follow.
bool NamesApp(const std::string& text);

// Returns whether a blocked word was masked in the text. A hidden number, age or address doesn't count: it isn't rude.
bool HasHiddenWord(const std::string& text);
// Returns whether a text is an insult, had to be masked, or only sounds rude, such as "I hate this". Bots answer such
// texts only if the author needs help, because all their other phrases are friendly.
bool IsRude(const std::string& text);

// Throws a Refusal if the name of a player or an alliance is malformed, too short or too long, contains a blocked word,
// insults somebody, or poses as the game's staff.
void RequireGoodName(const std::string& name, const NameRules::Length& length);

}  // namespace server
