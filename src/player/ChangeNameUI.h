#pragma once
#include "ui/windows/BaseUI.h"

class OvrenButton;
namespace engine {
class Image;
class InputField;
class Text;
}  // namespace engine

// A new name for the player. While he types, he sees what is still wrong with it. It costs an item, or diamonds when he
// has none.
class ChangeNameUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void RealRefreshByteLenth();  // the text has changed
    void UpdateAcknowledge();
    void GrayButton();  // the same button while the name will not do

private:
    BOUND(ChangeNameUI)
    bool HasItem() const;
    void ShowCost();
    void Recharge();

    Handle<InputField> FieldText;
    Handle<SceneObject> InputTrue, ErrorInput, LengthTrue, LengthFalse;  // which of the two rules hold
    Handle<SceneObject> ExistName;                                       // somebody else has it
    Handle<Image> icon;
    Handle<Text> LengthRule, Num;
    Handle<OvrenButton> button_confirm;

    bool changename = false;  // it can be used
    int item_ = 0, price_ = 0;
    int shownPrice_ = 0;  // in diamonds; the item comes before them
};
