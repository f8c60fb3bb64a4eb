#pragma once

namespace server {

// Rules for texts in languages that bots don't understand. In thirteen of them, bots know a greeting and a text for
// frightened players: Chat.AnswerForeign and Chat.HelpForeign, with the language's code.

// Returns the code of the language of a text, such as "ru", if bots know these texts in it. Returns nothing for
// English, Arabic and all other languages.
std::string ForeignLanguageOf(const std::string& text);

// Returns whether the text says in another great language that the author wants to die, or is beaten, bullied,
// threatened or lured.
bool IsForeignCry(const std::string& text);

// Returns whether the text names fear or sorrow in one of these languages, or calls for help, but not with the game.
bool NamesForeignTrouble(const std::string& text);

}  // namespace server
