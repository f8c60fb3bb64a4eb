#include "city/buildings/GarrisonHeroUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/troops/TroopModel.h"
#include "city/troops/TroopUnit.h"
#include "core/OvrenUtils.h"
#include "engine/text/Text.h"
#include "gds/Effect.h"
#include "gds/HeroCombo.h"
#include "hero/offices/DefenseHeroCell.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "rules/TroopPrice.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/Tiptip.h"

BIND(GarrisonHeroUI, DefenseHeros, EffectScrollView, Noitem, comboName, comboHint, UnitScrollView, UnitPower, UnitCount)
TEMPLATES(GarrisonHeroUI, "HeroGarrison")

void GarrisonHeroUI::InitUIData(const Values&) {
    AddEventHandler(EventName::MarchHero_Select, &GarrisonHeroUI::OnUpdateHeroSelect);
    AddEventHandler(EventName::BuildingDefenseUpdate, &GarrisonHeroUI::RefreshHeroes);
    RegisterHandler();
    RefreshHeroes();
    RefreshSoldiers();
}

void GarrisonHeroUI::OnUpdateHeroSelect(const Value& hero) {
    if (hero) Model<BuildingInfoModel>()->ChangeDefenseHero(hero.As<Ref<HeroData>>()->heroId, /*add=*/true, nullptr);
}

void GarrisonHeroUI::RefreshHeroes() {
    const auto wall = Model<BuildingInfoModel>()->GetBridgeInfo();
    const std::vector<int32_t> heroIds = wall ? wall->DefenceHeroIds : std::vector<int32_t>();
    for (size_t place = 0; place < DefenseHeros.size(); ++place)
        DefenseHeros[place]->SetHero(place < heroIds.size() ? Model<HeroModel>()->GetOwnHeroDataForId(heroIds[place])
                                                            : nullptr);
    RefreshAddition(heroIds);
    RefreshCombo(heroIds);
}

void GarrisonHeroUI::RefreshAddition(const std::vector<int32_t>& heroIds) {
    const std::map<int, int> effects = Model<HeroModel>()->GetGarrisonEffects(heroIds);
    Noitem->SetActive(effects.empty());
    auto effect = effects.begin();
    for (const auto& line : EffectScrollView) {
        line->Owner().SetActive(effect != effects.end());
        if (effect == effects.end()) continue;
        const auto row = EffectManager::Instance()->GetDataByID(effect->first);
        if (row)
            line->SetValue(
                LocalizationMgr::GetTextForKey(row->GetName()),
                "+" + OvrenUtils::GetEffectDataForType(effect->second, static_cast<EffectDataType>(row->GetType())));
        ++effect;
    }
}

// The team that they form, or one that they could still become.
void GarrisonHeroUI::RefreshCombo(const std::vector<int32_t>& heroIds) {
    const auto combos = HeroModel::GetHerosPerhapsCombo(heroIds);
    const bool isWhole = bool(HeroModel::GetHerosCombo(heroIds));
    comboName->Owner().SetActive(!combos.empty());
    if (!combos.empty()) comboName->SetText(LocalizationMgr::GetTextForKey(combos.front()->GetComboName()));
    std::string missing;
    if (!combos.empty())
        for (const int id : combos.front()->GetHeroList())
            if (std::ranges::find(heroIds, id) == heroIds.end())
                missing += (missing.empty() ? "" : ", ") + Model<HeroModel>()->GetHeroDataForId(id)->GetHeroName();
    comboHint->SetText(combos.empty() ? LocalizationMgr::GetTextForKey("UI.NoHeroCombo")
                       : isWhole      ? HeroModel::DescribeCombo(*combos.front())
                                      : LocalizationMgr::GetTextForKey("UI.ComboNeeds", {missing}));
}

void GarrisonHeroUI::RefreshSoldiers() {
    std::vector<UnitCellData> units;
    const auto& troops = Model<TroopModel>()->GetTroops();
    for (const auto& [id, count] : troops)
        if (count > 0) units.push_back({.id = id, .count = count});
    UnitPower->SetText(OvrenUtils::GetStrForNumber(TroopPower(troops)));
    UnitCount->SetText(OvrenUtils::GetStrForNumber(int64_t{TroopModel::CountOf(troops)}));
    FillCells(UnitScrollView, units);
}
