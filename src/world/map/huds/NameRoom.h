#pragma once

namespace engine {
class UIRect;
}  // namespace engine

// Keeps the names on the world map apart: a name is hidden where the edge of the screen would cut it off, where it
// would touch a control of the main screen or a name that has got its place earlier in the same frame, or where it
// would cover the icon of a deposit or monster.
class NameRoom {
public:
    // Returns whether this name may be shown. `isFirst`: it is always shown, and other names have to keep away from it.
    static bool Take(const UIRect& name, bool isFirst);
    // Keeps names away from the middle of this icon, from the next frame on.
    static void KeepFree(const UIRect& icon);
    // Returns whether a control of the main screen lies in this area of the screen, in pixels.
    static bool HasControl(const Rect& area);
    // Returns whether a control of the main screen or the edge of the screen covers a part of this element.
    static bool IsCovered(const UIRect& element);
};
