/*
 * Shows the city's defenders and keeps them up to date through events. RefreshHeroes reads the
 * wall's hero ids and rebuilds HeroEffectList, from which RefreshAddition derives the effects and
 * RefreshCombo the combo, so each of these steps ends by calling the next. The soldiers come from
 * the troop model and are refreshed on their own. The player's choices go to the building model,
 * and the window then draws what the model holds.
 */
#include "city/buildings/GarrisonHeroUI.h"

#include "city/bag/ShowItemTipsEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "city/troops/TroopModel.h"
#include "city/troops/TroopUnit.h"
#include "core/OvrenUtils.h"
#include "gds/BuildingType.h"
#include "gds/HeroCombo.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/offices/DefenseHeroCell.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/combos/HeroComboTips.h"
#include "hero/titan/slots/TitanSlots.h"
#include "net/ModelManager.h"
#include "rules/TroopPrice.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(GarrisonHeroUI, DefenseHeros, EffectScrollView, Noitem, comboImage, comboEff, li_comboPiece, UnitScrollView,
     UnitPower, UnitCount, titanGarrrison, OnClickCombo)

void GarrisonHeroUI::InitUIData(const Values&) {
    AddEventHandler(EventName::MarchHero_Select, &GarrisonHeroUI::OnUpdateHeroSelect);
    AddEventHandler(EventName::BuildingDefenseUpdate, &GarrisonHeroUI::RefreshHeroes);
    AddEventHandler(EventName::Titan_Select, &GarrisonHeroUI::OnSelectTitan);
    AddEventHandler(EventName::EffectChange, &GarrisonHeroUI::RefreshAddition);
    AddEventHandler(EventName::RefreshSoldierInfo, &GarrisonHeroUI::GarrisonheroData);
    Model<ChapterModel>()->ClearAllSelectedDatas();
    const auto hangar = BuildingInfoModel::GetBuildingTypeForId(BuildType::Assembly);
    // The titan's place stays hidden until the ship reaches the level at which the Assembly
    // building appears, and also if that type isn't found.
    titanGarrrison->Owner().SetActive(hangar &&
                                      Model<BuildingInfoModel>()->GetShipLevel() >= hangar->GetAppearShipLevel());
    RefreshHeroes();
    RefreshSoldiers();
}

void GarrisonHeroUI::OnUpdateHeroSelect(const Value& hero) {
    // An event without a hero is ignored. No callback is passed: the places are redrawn when
    // BuildingDefenseUpdate arrives.
    if (hero) Model<BuildingInfoModel>()->ChangeDefenseHero(hero.As<Ref<HeroData>>()->heroId, /*add=*/true, nullptr);
}

void GarrisonHeroUI::OnSelectTitan() {
    const auto buildings = Model<BuildingInfoModel>();
    // Works as a switch: a wall without a titan (0) asks for 1, and a wall with one asks for 0.
    // The titan's display is refreshed through the callback, and without a wall nothing happens.
    if (const auto wall = buildings->GetBridgeInfo())
        buildings->ChangeDefenseTitan(wall->TitanId == 0 ? 1 : 0,
                                      Delegate<void()>(this, &GarrisonHeroUI::RefreshTitan));
}

void GarrisonHeroUI::RefreshTitan() { titanGarrrison->UpdateGarrison(); }

void GarrisonHeroUI::GarrisonheroData() {
    RefreshSoldiers();
    RefreshAddition();
}

void GarrisonHeroUI::RefreshHeroes() {
    const auto wall = Model<BuildingInfoModel>()->GetBridgeInfo();
    // Without a wall the list is empty, so the loop below clears all places.
    const std::vector<int32_t> heroIds = wall ? wall->DefenceHeroIds : std::vector<int32_t>();
    HeroEffectList.clear();
    for (size_t place = 0; place < DefenseHeros.size(); ++place) {
        // Places beyond the end of the list get no hero, as do ids for which the hero model
        // returns nothing.
        const auto hero = place < heroIds.size() ? Model<HeroModel>()->GetOwnHeroDataForId(heroIds[place]) : nullptr;
        DefenseHeros[place]->mIndex = static_cast<int>(place);
        DefenseHeros[place]->SetHero(hero);
        DefenseHeros[place]->SetCanelCB({this, &GarrisonHeroUI::RefreshHeroes});
        // Only heroes that were found enter the list. If the wall has 7, 8 and 9 but 8 isn't
        // found, the list is 7, 9, so its positions can differ from the places on screen.
        if (hero) HeroEffectList.push_back(heroIds[place]);
    }
    // Must follow the loop, because the effects and the combo are worked out from the finished
    // HeroEffectList.
    RefreshAddition();
}

// Lists the effects of the defenders first, then the player's other defence effects.
void GarrisonHeroUI::RefreshAddition() {
    const auto effects = Model<EffectModel>();
    Model<HeroModel>()->InitEffectInGarrison(HeroEffectList);
    std::vector<int> shown;
    for (const auto& [id, value] : Model<HeroModel>()->GetGarrisonEffects(HeroEffectList)) shown.push_back(id);
    const std::vector<int> displayed = effects->GetEffectDisplay();
    // Adds an effect only if it has a value, is meant for display and isn't listed yet. If the
    // defenders give 3 and 5, and the map has 5, 8 and a 9 with value 0, the list becomes 3, 5, 8,
    // provided that 8 is displayed.
    for (const auto& [id, value] : effects->GetEffectMap())
        if (value != 0 && std::ranges::count(displayed, id) > 0 && std::ranges::count(shown, id) == 0)
            shown.push_back(id);
    Noitem->SetActive(shown.empty());
    FillCells(EffectScrollView, shown);
    RefreshCombo();
}

// Shows how complete the hero combo is: all its pieces if the defenders form a combo, one piece for each defender if
// they can still become one, otherwise none.
void GarrisonHeroUI::RefreshCombo() {
    const bool isWhole = bool(HeroModel::GetHerosCombo(HeroEffectList));
    // The whole combo is tested first. Otherwise two defenders who can still form a combo light
    // the first two pieces, and defenders who can't light none.
    const size_t pieces = isWhole                                                   ? li_comboPiece.size()
                          : HeroModel::GetHerosPerhapsCombo(HeroEffectList).empty() ? 0
                                                                                    : HeroEffectList.size();
    for (size_t i = 0; i < li_comboPiece.size(); ++i) li_comboPiece[i]->SetActive(i < pieces);
    comboEff->SetActive(isWhole);
    UIManager::SetButtonInteractable(comboImage, isWhole);
}

void GarrisonHeroUI::OnClickCombo(Handle<SceneObject> button) {
    HeroComboTips::OpenFor(HeroEffectList, HeroComboSource::def, *button->Rect(), MaskClickEvent);
}

void GarrisonHeroUI::RefreshSoldiers() {
    std::vector<UnitCellData> units;
    const auto& troops = Model<TroopModel>()->GetTroops();
    // Kinds with a count of 0 get no cell. Power and number are calculated from the full map, not
    // from this list.
    for (const auto& [id, count] : troops)
        if (count > 0) units.push_back({.id = id, .count = count});
    UnitPower->SetText(OvrenUtils::GetStrForNumber(TroopPower(troops)));
    UnitCount->SetText(OvrenUtils::GetStrForNumber(TroopModel::CountOf(troops)));
    FillCells(UnitScrollView, units);
}
