#pragma once

namespace engine {
class CanvasGroup;
}

// Fades a part of the main screen out while the map's camera follows a march, so that nothing covers what happens
// there. While a guide leads the player, it stays visible, because the guide may point to it.
class HiddenWhileFollowing : public Component {
public:
    void OnEnable() override;
    void OnLateFrame() override;

private:
    BOUND(HiddenWhileFollowing)
    Handle<CanvasGroup> group_;
};
