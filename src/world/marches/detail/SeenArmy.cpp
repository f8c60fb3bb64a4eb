#include "world/marches/detail/SeenArmy.h"

#include "city/bag/BuffModel.h"
#include "hero/roster/CommonHeroItem.h"
#include "ui/text/LocalizationMgr.h"
#include "world/features/RaderModel.h"

void SeenArmy::ShowHeroes(const Msg::MarchDetail& army, const std::vector<Handle<CommonHeroItem>>& heroItems) {
    for (size_t slot = 0; slot < heroItems.size(); ++slot) {
        heroItems[slot]->Owner().SetActive(slot < army.Heros.size());
        if (slot < army.Heros.size()) heroItems[slot]->InitData2(*army.Heros[slot]);
    }
}

void SeenArmy::ShowTitan(const Msg::MarchDetail& army, bool wouldBeSeen, const Handle<BaseItemData>& titanCell,
                         Text& titanText) {
    constexpr int kUndisclosedLevel = -1;
    auto titan = army.titan;
    if (titan) {
        titanText.SetText(Word("UI.TitanFightingCapacity", {titan->FightScore}));
    } else if (wouldBeSeen) {
        titanText.SetText(Word("UI.TitanRadarTips01"));
    } else {
        titan = MakeRef(Msg::SpyTitan{.Level = kUndisclosedLevel});
        titanText.SetText(Word("UI.TitanMailTips02"));
    }
    if (titanCell) titanCell->SetItem(0, titan);
}

void SeenArmy::ShowBuffs(const Msg::MarchDetail& army, Text& note, const Handle<SceneObject>& content,
                         OvrenUtils::Cells& cells) {
    if (RaderModel::GetRadarLevel() < kRadarSeesBuffs) return note.SetText(Word("UI.RaderLevelInsufficient"));
    if (army.effects.empty()) return note.SetText(Word("UI.UnitNoneBuff"));
    note.Owner().SetActive(false);
    Values buffs;
    for (const auto& [id, value] : army.effects) buffs.push_back(buffdetailInfo{id, value});
    OvrenUtils::AddItems(buffs, content, cells, "RaderBuffDetail_cell");
}
