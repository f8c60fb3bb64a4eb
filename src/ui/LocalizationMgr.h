#pragma once
#include <string>
#include <string_view>

// The game's texts in the player's language, by key.
class LocalizationMgr {
public:
    static void StartLoad();         // reads the texts; from then on templates use them, too
    static void LoadHotFixmodify();  // takes over those that were downloaded

    // The text of the key with its placeholders ({0}, {1} …) filled; the key itself when it has no text.
    static std::string GetTextForKey(std::string_view key, const Values& parameters = {});

    static void SetText(const std::string& key, std::string text);
};
