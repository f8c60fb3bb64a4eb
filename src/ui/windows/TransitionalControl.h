#pragma once

class Tips;

// Covers the screen while one scene takes the place of another.
class TransitionalControl : public Component {
public:
    struct Picture {
        std::string name;                 // name of the picture's scene, without "Poster"
        std::vector<std::string> scenes;  // scenes on the way to which it is shown
        BOUND_RECORD(Picture)
    };

    // Covers the screen, then calls `covered`. `name` is the new scene.
    void PlayStartAnimation(Delegate<void()> covered, const std::string& name);
    void PlayEndAnimation();
    void ChangeOpeningBg();  // shows the picture before the first night
    void ShowCenter();
    void HideCenter();
    void PlaySound();  // plays the new scene's sound and stops the others, except those of the opening

private:
    BOUND(TransitionalControl)
    void ChoosePicture();

    // Pictures on the transition screen. `center`: the usual one; `opening`: the one before the opening film;
    // `chrysanthemum`: the sign that the game is loading.
    Handle<SceneObject> center, opening, chrysanthemum;
    Handle<Tips> tips;
    std::vector<Picture> picture;
    std::string sceneName;
};
