#pragma once

// The number that a text on the screen begins with, commas or not.
inline int NumberIn(std::string text) {
    std::erase(text, ',');
    return std::stoi(text);
}
