#include "city/troops/TroopDetailUI.h"

#include "city/troops/DismissTroopUI.h"
#include "city/troops/TroopPortrait.h"
#include "city/troops/TroopTraits.h"
#include "city/troops/UnitAttribute.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(TroopDetailUI, icon, unitName, level, UnitIntro, traits, attributeTxt, attributeImg, haveCountGo, dismissGo,
     haveCount, DismissTroop)
TEMPLATES(TroopDetailUI, "UnitDetails_win")

void TroopDetailUI::InitUIData(const Values& parameters) {
    army = ArmyManager::Instance()->GetDataByID(parameters[0].As<int>());
    icon->Show(army);
    unitName->SetText(LocalizationMgr::GetTextForKey(army->GetUnitName()));
    level->SetText(LocalizationMgr::GetTextForKey("UI.Level", {army->GetUnitRank()}));
    UnitIntro->SetText(LocalizationMgr::GetTextForKey(army->GetUnitDes()));
    traits->Show(*army);
    InitAttributeData();
    ShowDismissBtn();
}

void TroopDetailUI::InitAttributeData() {
    const float damage = static_cast<float>(army->GetAttackValue()) * 1000 / std::max(1, army->GetAttackInterval());
    const UnitAttribute::Look looks[] = {
        UnitAttribute::GetProtectAttribute(army->GetArmorType(), static_cast<double>(army->GetHPMax())),
        UnitAttribute::GetDamageAttribute(army->GetWeaponType(), std::round(damage)),
        UnitAttribute::GetTargetAttribute(army->GetTargetType(), army->GetAttackRange() / 1000.0),
        UnitAttribute::GetMoveAttribute(army->GetMoveType(), army->GetMoveSpeed() / 1000.0)};
    for (size_t i = 0; i < std::min({std::size(looks), attributeTxt.size(), attributeImg.size()}); ++i) {
        attributeTxt[i]->SetText(looks[i].text);
        attributeImg[i]->SetSprite(
            AssetManager::Instance()->LoadSpriteFromAtlas(looks[i].icon, AssetManager::Atlas_Attr));
    }
}

void TroopDetailUI::OnResume() {
    BaseUI::OnResume();
    ShowDismissBtn();
}

void TroopDetailUI::ShowDismissBtn() {
    const int count = Model<TroopModel>()->GetOwnTroopCountById(army->GetID());
    haveCountGo->SetActive(count > 0);
    dismissGo->SetActive(count > 0);
    haveCount->SetText(OvrenUtils::GetStrForNumber(int64_t{count}));
}

void TroopDetailUI::DismissTroop() {
    UIManager::OpenMenuUI(UIName::UI_DismissTroop, {army->GetID(), DissolveType::DissolveTroop});
}
