#pragma once

// Functions for the names and numbers in the battle's tables, where "na" stands for no name.
namespace BattleNames {

bool IsGiven(std::string_view name);                        // returns false for an empty name and for "na"
bool IsSame(std::string_view one, std::string_view other);  // compares names; ignores upper and lower case

// Converts a length or a time of the tables, which is in thousandths, into world units or seconds.
inline float Thousandths(int value) { return static_cast<float>(value) / 1000; }

// Creates an object from the XML file `name`, such as an effect or a model. Returns nothing if the file doesn't exist.
// The file stays loaded until the battle's scene ends.
Handle<SceneObject> Create(std::string_view name, std::string_view folder, const Handle<SceneObject>& parent = nullptr);

}  // namespace BattleNames
