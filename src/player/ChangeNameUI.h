#pragma once
#include "ui/windows/BaseUI.h"

class OvrenButton;
namespace engine {
class InputField;
}  // namespace engine

// The window for changing the player's name. It shows which rules the typed name breaks. The change costs an item, or
// diamonds if the player has none.
class ChangeNameUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void RealRefreshByteLenth();  // checks the typed name; called for each change of the text
    void UpdateAcknowledge();
    void GrayButton();  // says why the button is gray; called when it is tapped

private:
    BOUND(ChangeNameUI)
    bool HasItem() const;
    void ShowCost();
    void Recharge();

    Handle<InputField> FieldText;
    // Signs that show whether the typed name is well formed, and whether its length is right.
    Handle<SceneObject> InputTrue, ErrorInput, LengthTrue, LengthFalse;
    // Shown after the server has refused the name, for example because another player has it.
    Handle<SceneObject> ExistName;
    Handle<Image> icon;
    Handle<Text> LengthRule, Num;
    Handle<OvrenButton> button_confirm;

    bool changename = false;  // whether the typed name has a valid form and length
    int item_ = 0, price_ = 0;
    int shownPrice_ = 0;  // price that the player has seen, in diamonds; 0: the change costs an item instead
};
