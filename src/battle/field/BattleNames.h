#pragma once
#include <string_view>

// Names as the battle's tables write them.
namespace BattleNames {

bool IsGiven(std::string_view name);                        // "na" stands for nothing
bool IsSame(std::string_view one, std::string_view other);  // capitals don't matter

// Thousandths of a step or of a second.
inline float Thousandths(int value) { return static_cast<float>(value) / 1000; }

// A copy of an effect, which is kept loaded until the battle's scene ends. Nothing when there is none with this name.
Handle<SceneObject> Create(std::string_view name, std::string_view folder, const Handle<SceneObject>& parent = nullptr);

}  // namespace BattleNames
