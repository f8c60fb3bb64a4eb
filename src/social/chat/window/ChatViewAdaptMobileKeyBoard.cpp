/*
 * Keeps the panel at the keyboard's height while the field has focus; OnEndEdit only sets a flag,
 * and OnFrame restores the position stored by OnStart once no touch is down.
 */
#include "social/chat/window/ChatViewAdaptMobileKeyBoard.h"

#include "engine/controls/InputField.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"

BIND(ChatViewAdaptMobileKeyBoard, _inputField)

Handle<ChatViewAdaptMobileKeyBoard> ChatViewAdaptMobileKeyBoard::Create(const Handle<SceneObject>& attachRoot,
                                                                        Handle<InputField> inputField) {
    const auto lift = attachRoot->AddComponent<ChatViewAdaptMobileKeyBoard>();
    lift->_inputField = std::move(inputField);
    return lift;
}

void ChatViewAdaptMobileKeyBoard::OnStart() {
    _inputField->onEndEdit.Add({this, &ChatViewAdaptMobileKeyBoard::OnEndEdit});
    // Must be read while the panel is at rest, since the panel returns to this place.
    _adaptPanelOriginPos = Owner().Rect()->AnchoredPosition();
}

void ChatViewAdaptMobileKeyBoard::OnFrame() {
    if (_inputField->IsFocused()) {
        Owner().Rect()->SetAnchoredPosition({0, Lift()});
    } else if (hasEnded_ && std::ranges::none_of(Input::Current().Touches(), &Touch::IsDown)) {
        hasEnded_ = false;
        Owner().Rect()->SetAnchoredPosition(_adaptPanelOriginPos);
    }
}

float ChatViewAdaptMobileKeyBoard::Lift() {
    constexpr float RESOULUTION_HEIGHT = 1280;
    // Scales to a canvas 1280 units high: a keyboard of 900 on a screen of 2400 gives 480.
    return RESOULUTION_HEIGHT * Device::Current().keyboardHeight / Screen::Size().y;
}

void ChatViewAdaptMobileKeyBoard::OnEndEdit(std::string) { hasEnded_ = true; }
