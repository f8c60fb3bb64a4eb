#include "social/chat/window/ChatViewAdaptMobileKeyBoard.h"

#include "engine/controls/InputField.h"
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
    _adaptPanelOriginPos = Owner().Rect()->AnchoredPosition();
}

void ChatViewAdaptMobileKeyBoard::OnFrame() {
    constexpr float RESOULUTION_HEIGHT = 1280;
    const float keyboard = Input::Current().KeyboardHeight();
    if (_inputField->IsFocused() && keyboard > 0)
        Owner().Rect()->SetAnchoredPosition({0, RESOULUTION_HEIGHT * keyboard / Screen::Size().y});
}

void ChatViewAdaptMobileKeyBoard::OnEndEdit(std::string) { Owner().Rect()->SetAnchoredPosition(_adaptPanelOriginPos); }
