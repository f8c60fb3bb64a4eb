/*
 * Looks up a kind of soldiers by its id, fills in name, icon and space, and hands each of the four
 * attributes to UnitAttribute together with the text and image meant for it.
 */
#include "city/troops/TroopInfoUI.h"

#include "city/troops/UnitAttribute.h"
#include "content/AssetManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(TroopInfoUI, unitName, spacetxt, icon, protectTxt, damageTxt, targetTxt, moveTxt, protectImg, damageImg, targetImg,
     moveImg)

void TroopInfoUI::InitUIData(const Values& parameters) {
    // Going through text accepts both forms of the id; std::stoi throws if the text doesn't begin
    // with a number.
    const auto unit = ArmyManager::Instance()->GetDataByID(std::stoi(parameters[0].ToText()));
    unitName->SetText(Word(unit->GetUnitName()));
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(unit->GetIcon(), AssetManager::Atlas_Unit));
    spacetxt->SetText(std::to_string(unit->GetCapacity()));
    InitAttributeData(*unit);
}

void TroopInfoUI::InitAttributeData(const Ovren::GDS::Army& unit) {
    const float damage =
        static_cast<float>(unit.GetAttackValue()) * static_cast<float>(unit.GetAttackInterval()) / 1000;
    UnitAttribute::GetProtectAttribute(unit.GetArmorType(), static_cast<double>(unit.GetHPMax()), protectTxt,
                                       protectImg);
    UnitAttribute::GetDamageAttribute(unit.GetAttackType(), damage, damageTxt, damageImg);
    // The range is kept in thousandths: 6500 is passed on as 6.5.
    UnitAttribute::GetTargetAttribute(unit.GetTargetType(), unit.GetAttackRange() / 1000.0, targetTxt, targetImg);
    UnitAttribute::GetMoveAttribute(unit.GetMoveType(), unit.GetMoveSpeed(), moveTxt, moveImg);
}
