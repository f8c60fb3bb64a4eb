#pragma once

// The guides' pointer: a finger, a bubble with instructions, and two buttons for targets without a button of their own.
class GuideTextDisplayUI : public Component {
public:
    // Shows the text with this key in the bubble. An empty key or "na" hides the bubble.
    void TextDisplay(const std::string& Desc);
    void RefreshText();
    void InitUiEffect();  // keeps the bubble on the screen, and its tail towards the finger

    // Shows EventButton at the pointer, for targets without a button of their own; it can be tapped once.
    void UseUiButton();
    void HideUiButton();
    // Shows AnotherButton at this place; a tap calls `action` once.
    void UseNathorUiButton(Vector3 pos, Delegate<void()> action);
    void HideNathorUiButton();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    Handle<SceneObject> Finger;
    Handle<Button> EventButton, AnotherButton;

private:
    BOUND(GuideTextDisplayUI)
    Handle<Image> BgArrow;
    Handle<SceneObject> Bg;
    Handle<Text> DisDesc;
    std::string descKey;
    Vector2 bubbleHome{0};  // the bubble's place in the template, to which each new text returns it
};
