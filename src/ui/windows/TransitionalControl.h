#pragma once
#include <string>

class Tips;

// Covers the screen while one scene takes the place of another.
class TransitionalControl : public Component {
public:
    // Covers it, then calls `covered`. `name`: the scene that comes.
    void PlayStartAnimation(Delegate<void()> covered, const std::string& name);
    void PlayEndAnimation();
    void ChangeOpeningBg();  // the picture before the game's opening film
    void ShowCenter();
    void HideCenter();
    void PlaySound();  // of the scene that comes; all others end

private:
    BOUND(TransitionalControl)

    Handle<SceneObject> center, opening, chrysanthemum;  // the usual picture, that of the opening, the sign of work
    Handle<Tips> tips;
    std::string sceneName;
};
