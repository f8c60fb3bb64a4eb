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
    // Typing has ended, but the panel stays until the finger is lifted, because it may be pressing a button of the
    // panel.
    bool hasEnded_ = false;
};
