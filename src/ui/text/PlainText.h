#pragma once

// Makes another player's text safe for a rich text: replaces angle brackets and line breaks, and cuts it to 400
// characters. An emoji counts as one.
std::string AsPlainText(std::string_view written);
// Makes another player's whole message safe, as AsPlainText does. Keeps its punctuation in place if it is written in
// another direction than the line that contains it.
std::string AsPlainMessage(std::string_view written);
// Makes another player's letter safe, as AsPlainText does, but keeps its line breaks.
std::string AsPlainLetter(std::string_view written);
// Makes the parameters of a text safe, because some of them may be names of players.
engine::Values PlainWords(const std::vector<std::string>& words);
