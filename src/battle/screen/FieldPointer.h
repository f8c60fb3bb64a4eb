#pragma once

// Functions for choosing a place on the battlefield with a finger.
namespace FieldPointer {

// Returns the point of the ground at this point of the screen. If there are only other objects, returns `screenPoint`
// itself; if there is nothing, returns the origin.
Vector3 GetHitPosition(Vector2 screenPoint);

bool IsOver(const SceneObject& control, const PointerEvent& event);

// Creates a mark for the ground; nothing if there is none with this name.
Handle<SceneObject> CreateMark(std::string_view name, const Handle<SceneObject>& parent = nullptr);

inline constexpr const char* kReachMark = "ef_Scene_SkillNotice_Circle_50x50";
inline constexpr float kMarkHeight = 0.5f;
inline constexpr Vector3 kLifted{0, 20, 0};  // offset of a card or an icon while the finger has left its place

}  // namespace FieldPointer
