#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class InputField;
}  // namespace engine

// The window in which the player founds an alliance: its name, its tag, and the price.
class AllianceCreateUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void CreatAlliance();

private:
    BOUND(AllianceCreateUiInfo)
    std::string FindMistake() const;  // key of the text that explains the mistake; empty if there is none
    void CreatNow();

    Handle<InputField> NameField, InputShortField;
    Handle<Text> nameHint, tagHint, CreatCostText;
    int costNeed = 0;
};
