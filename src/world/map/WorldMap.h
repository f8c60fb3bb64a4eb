#pragma once

namespace Msg {
struct WPoint;
}

// The scene of the world map, as the rest of the game uses it. Whoever runs that scene puts itself in place.
class IWorldMap {
public:
    virtual ~IWorldMap() = default;
    // Its scene has been loaded: the player's city comes into view, and then `entered` is called.
    virtual void EnterWorld(Delegate<void()> entered) = 0;
    // Goes there, and unless `justMoveTo`, shows what can be done at that place.
    virtual void ShowMapButtonByPoint(const Msg::WPoint& point, bool justMoveTo) = 0;

    static const Handle<IWorldMap>& Current() { return current_; }
    static void SetCurrent(Handle<IWorldMap> map) { current_ = std::move(map); }

private:
    static inline Handle<IWorldMap> current_;
};
