#pragma once
#include "gds/Army.h"
#include "ui/windows/BaseUI.h"

// The window with the basic data of a kind of soldiers: the space that a soldier takes, armour, weapon, range and
// movement. Nothing opens it at present.
class TroopInfoUI : public BaseUI {
public:
    // `parameters`: [id of the kind of soldiers, as a number or a text]
    void InitUIData(const Values& parameters) override;

private:
    BOUND(TroopInfoUI)
    void InitAttributeData(const Ovren::GDS::Army& unit);

    Handle<Text> unitName, spacetxt, protectTxt, damageTxt, targetTxt, moveTxt;
    Handle<Image> icon, protectImg, damageImg, targetImg, moveImg;
};
