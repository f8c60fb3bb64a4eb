#pragma once
#include "engine/canvas/Alignment.h"

namespace engine {

// Mirrors an element and everything in it, for languages that are read from right to left. Only the places are
// mirrored: pictures and letters stay as they are, and a text that was aligned to the left is now aligned to the right.
// A mirror within a mirrored element turns its own element back.
class Mirror : public Component {
public:
    void OnCreate() override;
    void OnDestroy() override;

    static bool Holds(const UIRect& rect);  // returns whether the rectangle's content is mirrored
    // Returns where something drawn at `place`, in the space of `rect`, appears; and where to draw what shall appear
    // there.
    static Rect Reflect(const UIRect& rect, const Rect& place);
    static Alignment Reflect(Alignment alignment);  // exchanges left and right

private:
    BOUND(Mirror)
};

}  // namespace engine
