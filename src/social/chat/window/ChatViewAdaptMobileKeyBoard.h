#pragma once

namespace engine {
class InputField;
}

// Lifts its panel over the keyboard on the screen while the player types into a field.
class ChatViewAdaptMobileKeyBoard : public Component {
public:
    static Handle<ChatViewAdaptMobileKeyBoard> Create(const Handle<SceneObject>& attachRoot,
                                                      Handle<InputField> inputField);
    void OnEndEdit(std::string text);

    void OnStart() override;
    void OnFrame() override;

private:
    BOUND(ChatViewAdaptMobileKeyBoard)
    static float Lift();

    Handle<InputField> _inputField;
    Vector2 _adaptPanelOriginPos{0};
    // Whether typing has ended while the panel is still lifted. The panel comes down when the finger leaves the screen,
    // because the finger may be pressing a button of the panel.
    bool hasEnded_ = false;
};
