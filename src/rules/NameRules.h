#pragma once
#include <string>
#include <string_view>

// How players may call themselves and their alliances. The client asks while somebody types, the server when it
// hears of it; fields and texts take the lengths from here.
namespace NameRules {

struct Length {
    int least, most;  // in UTF-16 units
    bool Fits(std::string_view name) const;
};
inline constexpr Length kOfPlayer{4, 14}, kOfAlliance{4, 14};
inline constexpr int kLengthOfTag = 3;

// Letters, digits and signs that every reader sees, and nothing that begins a tag of rich text.
bool IsWellFormed(std::string_view name);

// The same for two names that readers may take for each other, such as "Ilya" and "llya", or "NOVA" and "nova".
std::string LookOf(std::string_view name);

}  // namespace NameRules
