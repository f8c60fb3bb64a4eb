#pragma once
#include <string_view>

// Names as the battle's tables write them.
namespace BattleNames {

bool IsGiven(std::string_view name);                        // returns false for an empty name and for "na"
bool IsSame(std::string_view one, std::string_view other);  // ignores upper and lower case

// Converts a length or a time of the tables, which is in thousandths, into world units or seconds.
inline float Thousandths(int value) { return static_cast<float>(value) / 1000; }

// Creates a copy of an effect, which stays loaded until the battle's scene ends. Returns nothing if there is no effect
// with this name.
Handle<SceneObject> Create(std::string_view name, std::string_view folder, const Handle<SceneObject>& parent = nullptr);

}  // namespace BattleNames
