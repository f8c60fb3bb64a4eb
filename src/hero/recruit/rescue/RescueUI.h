#pragma once

class RescueTouchMove;
namespace Ovren::GDS {
class DrawHeroEffect;
}

// The overlay over the sky: a crosshair, the description of the star in the crosshair, and the button that starts the
// flight to this star.
class RescueUI : public Component {
public:
    // Begins the search. `action` is called once, at the end of the flight to the star.
    void SetAction(Delegate<void()> action);
    void SetTouchController(Handle<RescueTouchMove> sky) { touch = std::move(sky); }
    void RescueNow();
    void PlayBtnSFXByName(std::string name);

    // Shows the description of the star. Returns the panel with the description, which the caller has to keep over the
    // star.
    Handle<UIRect> ShowDetails(const Ovren::GDS::DrawHeroEffect& star);
    void HideDetails();

    void OnFrame() override;

private:
    BOUND(RescueUI)
    // A text that is written letter by letter.
    struct Typing {
        void Write(const Handle<Text>& field, const std::string& text);
        std::string written;
        Tweener tween;
    };
    Routine HideWhatIsBehind();
    void PlayUITween();
    void ClickCallBack();

    std::vector<Handle<UIRect>> detailUI;
    Handle<SceneObject> bgTxt, uipoint;
    Handle<Text> nameTxt, detailTxt;
    Handle<UIRect> moveUI;  // element that drifts a little while the view turns
    Handle<Image> uiTween;
    float blockMax = 30, blockMin = 1;

    Delegate<void()> rescueNow;
    Handle<RescueTouchMove> touch;
    Typing nameStr, detailStr;
    Vector2 last_{0}, move_{0};  // yaw and pitch of the view in the last frame; position towards which moveUI moves
};
