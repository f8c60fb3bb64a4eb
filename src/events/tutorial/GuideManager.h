#pragma once

// Points a finger at what the player could tap next, over all windows.
class GuideManager {
public:
    static void PointAt(const Handle<SceneObject>& element);  // it follows nothing: point again when the element moves
    static void HidePoint();
    static bool IsHaveFingerGuide();
    static void ClearGuide() { HidePoint(); }  // the player leaves what it points at

    static bool IsInNewPlayerGuide();  // the first steps, which every player must go
    // Whoever waits for the next thing that a battle reports; he hears of one only.
    static inline Delegate<void(const Value&)> guideAction;
    static void GuideActionOnce(const Value& argument) { std::exchange(guideAction, {})(argument); }

private:
    static inline Handle<SceneObject> finger_;
};
