#include "ui/widgets/UiInputField.h"

#include "ui/text/EmojiInUguiManager.h"

BIND(UiInputField)

void UiInputField::OnCreate() {
    InputField::OnCreate();
    const int limit = std::exchange(characterLimit, 0);
    MaxLength = limit > 0 ? limit : Limit;
    onValidate = {this, &UiInputField::MyOnValidateInput};
}

char32_t UiInputField::MyOnValidateInput(const std::string& text, int, char32_t addedChar) const {
    return EmojiInUguiManager::GetTextLength(text) < MaxLength ? addedChar : 0;
}
