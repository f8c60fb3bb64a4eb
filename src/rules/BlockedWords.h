#pragma once
#include "engine/data/Regex.h"

// The list of words that players may not write. The client masks them before it sends a text, and the server when it
// arrives. They do the same with telephone numbers, addresses and names in other apps, so that no stranger finds a
// child.
class BlockedWords {
public:
    // Replaces a telephone number, an address or a password. Longer than the stars of a word, because it is no sign of
    // rudeness.
    static constexpr std::string_view kHiddenContact = "*****";

    BlockedWords() = default;
    // `list` contains regular expressions separated by commas. Invalid ones are logged and left out.
    explicit BlockedWords(std::string_view list);
    static BlockedWords Load();  // reads the game's list

    // Returns whether the text contains a blocked word, even as a part of a longer word or with signs inside, or a
    // telephone number or address.
    bool AreIn(const std::string& text) const;
    // Replaces telephone numbers, addresses and passwords by stars, and a blocked word wherever it stands as a separate
    // word. If the text contains several blocked words, only the one that comes first in the list is replaced.
    std::string Mask(const std::string& text) const;

private:
    struct Word {
        engine::Regex anywhere, alone;
    };
    std::vector<Word> words_;
};

// Returns whether a text contains an insult that may be written, such as "idiot".
bool IsInsult(const std::string& text);
// Returns whether the text insults its readers, as in "you idiot". Returns false for texts such as "You aren't stupid".
bool InsultsReaders(const std::string& text);
