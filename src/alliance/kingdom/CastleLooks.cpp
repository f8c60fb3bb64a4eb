/*
 * Turns castle records and table rows into the texts and cells that castle windows share. The
 * functions keep no state: they look up names and effects in the tables, and write to the widgets
 * that the caller passes in.
 */
#include "alliance/kingdom/CastleLooks.h"

#include "city/bag/ItemCells.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenUtils.h"
#include "gds/CastleOfficial.h"
#include "gds/Effect.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/Tiptip.h"
#include "ui/widgets/FillCells.h"

namespace CastleLooks {

std::string NameOfHolder(const std::string& tag, const std::string& name) { return Word("UI.LeagueName", {tag, name}); }

std::string OfficeName(int officeId) {
    const auto office = CastleOfficialManager::Instance()->GetDataByID(officeId);
    return office ? Word(office->GetCastleOfficalNameId()) : "";
}

// The table's coordinate must hold x and then y; at() throws if either is missing.
Msg::WPoint TileOf(const Ovren::GDS::CastleDefense& castle) {
    return {.x = castle.GetCoordinate().at(0), .y = castle.GetCoordinate().at(1)};
}

// The time is put into the text except during an open battle, which has no countdown here. For a
// temporary occupation, a barrack shows the time to its next army dispatch instead.
std::string PhaseText(int state, int seconds, bool isBarrack) {
    const std::string time = OvrenUtils::GetHoursString(seconds, true, true);
    switch (state) {
        case CastleRules::BattleState_None: return Word("UI.ProtectionTime", {time});
        case CastleRules::BattleState_Battle_Occupy:
            return Word(isBarrack ? "UI.NextArmyDispatch" : "UI.TemporaryOccupation", {time});
        case CastleRules::BattleState_Occupy: return Word("UI.OccupationTime", {time});
        case CastleRules::BattleState_Battle: return Word("UI.Contest");
        default: return "";
    }
}

// The record's timeLeft is a moment in server time, not a duration: 1000 at server time 940 leaves
// 60 seconds. The difference is taken before narrowing to int.
std::string PhaseText(const Msg::WorldNodeData& castle) {
    return PhaseText(castle.state, static_cast<int>(castle.timeLeft - OvrenUtils::GetCurrentSeverTime()),
                     OvrenUtils::GetGameDataTypeById(castle.type) == GameDataType::World_Barrack);
}

void ShowEffects(const std::vector<Handle<Tiptip>>& tips, const std::vector<std::vector<int32_t>>& effects,
                 bool showColor) {
    // The loop runs over the tips: with 4 tips and 2 effects, the last two tips are hidden.
    // Effects beyond the last tip are not shown.
    for (size_t i = 0; i < tips.size(); ++i) {
        tips[i]->Owner().SetActive(i < effects.size());
        // An entry holds the effect's id and then its value, so both must be there before they are
        // read.
        if (i >= effects.size() || effects[i].size() < 2) continue;
        const auto effect = EffectManager::Instance()->GetDataByID(effects[i][0]);
        if (!effect) continue;
        const auto type = static_cast<EffectDataType>(effect->GetType());
        tips[i]->SetValue(Word(effect->GetName()), OvrenUtils::GetEffectDataForType(effects[i][1], type, showColor));
    }
}

void ShowFirstItem(DropItemInfoCell& cell, const std::vector<int32_t>& items) {
    cell.Owner().SetActive(!items.empty());
    if (!items.empty()) cell.SetItem(0, ItemInfoEntity::Of(items.front(), 1));
}

void ShowKingsRewards(const Ovren::GDS::CastleDefense& city, DropItemInfoCell& holdReward,
                      const std::vector<Handle<DropItemInfoCell>>& distributionReward) {
    // Only the first join gift is shown, with a count of 1, whereas the king's gifts below keep
    // their own counts.
    ShowFirstItem(holdReward, city.GetJoinGift());
    std::vector<Ref<ItemInfoEntity>> gifts;
    for (const auto& [item, count] : CastleRules::GiftsOf(city)) gifts.push_back(ItemInfoEntity::Of(item, count));
    FillCells(distributionReward, gifts);
}

}  // namespace CastleLooks
