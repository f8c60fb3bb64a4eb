#pragma once

// Points a finger at what the player could tap next, over all windows.
class GuideManager {
public:
    static void PointAt(const Handle<SceneObject>& element);  // it follows nothing: point again when the element moves
    static void HidePoint();
    static bool IsHaveFingerGuide();

private:
    static inline Handle<SceneObject> finger_;
};
