#pragma once
#include "engine/controls/InputField.h"

// A field for a text of limited length, in which an emoji counts as one character. The limit is the template's
// `characterLimit`.
class UiInputField : public InputField {
public:
    void OnCreate() override;
    char32_t MyOnValidateInput(const std::string& text, int charIndex, char32_t addedChar) const;

private:
    BOUND(UiInputField)
    static constexpr int Limit = 200;  // limit for templates that set none
    int MaxLength = Limit;
};
