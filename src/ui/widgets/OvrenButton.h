#pragma once

// A button that can be gray. A tap then doesn't do the button's work, but calls ButtonGrayHandler, for example to say
// why.
class OvrenButton : public Button {
public:
    Signal<> ButtonGrayHandler;  // called for a tap while the button is gray
    // The reason why the button is gray, in most cases as a language key. Listeners of ButtonGrayHandler show it.
    std::string grayTipTxt;

    void SetButtonGray(bool isGray, const Ref<Material>& look = nullptr);
    void InitEffect(bool isShown);
    bool IsGray() const { return isGrayStatus; }

    void OnPointerClick(const PointerEvent& event) override;

private:
    BOUND(OvrenButton)

    Handle<SceneObject> normalShowEffect;  // visible only while the button isn't gray
    bool isGrayStatus = false;
};
