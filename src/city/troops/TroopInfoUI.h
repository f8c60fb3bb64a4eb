#pragma once
#include "gds/Army.h"
#include "ui/windows/BaseUI.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A kind of soldiers at a glance: the space that one takes, his armour, his weapon, its reach and how he moves.
class TroopInfoUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [kind of soldiers, as a number or its text]

private:
    BOUND(TroopInfoUI)
    void InitAttributeData(const Ovren::GDS::Army& unit);

    Handle<Text> unitName, spacetxt, protectTxt, damageTxt, targetTxt, moveTxt;
    Handle<Image> icon, protectImg, damageImg, targetImg, moveImg;
};
