#pragma once

// A text that calls back when it has changed.
class OUIText : public Text {
public:
    Delegate<void()> onTextChanged;

    void SetText(std::string text) override;

private:
    BOUND(OUIText)
};
