#pragma once

// A line of a player's statistics: a title, or a name with its value.
struct StatisticeEffect {
    std::string Title, Name, Value;

    static StatisticeEffect Heading(const char* key);
    // Returns the lines of a player's statistics: the parts of the power, then the results of the battles under the
    // title `battlesTitle`.
    static std::vector<StatisticeEffect> List(const Msg::PlayerTgS2C& statistics, const char* battlesTitle);
};
