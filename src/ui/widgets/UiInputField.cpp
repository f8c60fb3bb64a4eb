#include "ui/widgets/UiInputField.h"

#include "engine/text/Unicode.h"

BIND(UiInputField)

void UiInputField::OnCreate() {
    InputField::OnCreate();
    const int limit = std::exchange(characterLimit, 0);
    MaxLength = limit > 0 ? limit : Limit;
    onValidate = {this, &UiInputField::MyOnValidateInput};
}

char32_t UiInputField::MyOnValidateInput(const std::string& text, int, char32_t addedChar) const {
    const std::u16string units = ToUtf16(text);
    int length = 0;
    for (int at = 0; at < static_cast<int>(units.size()); at = NextCharacter(units, at)) ++length;
    return length < MaxLength ? addedChar : 0;
}
