/*
 * Keeps the chosen heroes in two forms, a list in order of choice and an array of slots, and hands
 * out the stacks of mBattleData by team. ChangeSelectData is the method that keeps both forms in
 * step. The waves are taken from two queues of team indices, which GetCurrentEnemyTroopData uses
 * up from the front.
 */
#include "battle/field/MarchModel.h"

#include "city/troops/LanderModel.h"
#include "hero/roster/HeroData.h"
#include "net/ModelManager.h"

// ---- The team ----

void MarchModel::AddSelectedData(const Ref<HeroData>& hero) {
    selectdTeamDatas.push_back(hero);
    notifyUIHandler();
}

void MarchModel::RemoveSelectedData(const Ref<HeroData>& hero) {
    std::erase(selectdTeamDatas, hero);
    notifyUIHandler();
}

void MarchModel::ClearSelectedData() {
    selectdTeamDatas.clear();
    notifyUIHandler();
}

void MarchModel::ChangeSelectData(const Ref<HeroData>& hero, int index) {
    if (!hero) return;
    const bool leaves = IsSelectData(hero);
    // A leaving hero's slot is searched by the hero himself, a joining hero's by null, which is an
    // empty slot. If A and B hold slots 0 and 1, removing A clears slot 0, and C, who joins next,
    // gets it.
    const Ref<HeroData> before = leaves ? hero : nullptr, after = leaves ? nullptr : hero;
    if (index != kAnySlot)
        selectdTeams.at(index) = after;
    else if (const auto slot = std::ranges::find(selectdTeams, before); slot != selectdTeams.end())
        *slot = after;
    // Comes last because it calls the handler, which then finds both slots and list up to date.
    leaves ? RemoveSelectedData(hero) : AddSelectedData(hero);
}

void MarchModel::InitLastTeamInfo(int index, const Ref<HeroData>& hero) {
    selectdTeams.at(index) = hero;
    // With a null hero this returns at once, so the slot is emptied and the list stays as it is.
    ChangeSelectData(hero, index);
}

bool MarchModel::IsSelectData(const Ref<HeroData>& hero) const {
    return std::ranges::count(selectdTeamDatas, hero) > 0;
}

std::vector<int32_t> MarchModel::GetDefenceTeamData() const {
    std::vector<int32_t> ids;
    for (const auto& hero : selectdTeamDatas) ids.push_back(hero->heroId);
    return ids;
}

void MarchModel::InitIdeleDatas() { idleTeamDatas = Model<LanderModel>()->GetIdleTeams(); }

// ---- The battle ----

void MarchModel::SetMyLnaderStatus(int /*status*/) {
    IsStarBattle = true;
    selectdTeamDatas.clear();
}

// One false clears both flags, so a later true changes nothing until IsLastFIghtCanGet is set
// anew.
void MarchModel::SetCanGetTheBloclk(bool canGet) { IsCanGet = IsLastFIghtCanGet = canGet && IsLastFIghtCanGet; }

MarchModel::Stacks MarchModel::GetSelfTroopDataByTeamIndex(int index) const {
    Stacks found = GetMyTroopsData();
    // This thins out a copy of the list; mBattleData keeps all its stacks.
    std::erase_if(found, [&](const auto& stack) { return stack->teamIndex != index; });
    return found;
}

MarchModel::Stacks MarchModel::FindDefenders(int index, bool isNpc) const {
    Stacks found = mBattleData ? mBattleData->defenderTroop : Stacks();
    std::erase_if(found, [&](const auto& stack) { return stack->teamIndex != index || stack->isNpc != isNpc; });
    return found;
}

MarchModel::Stacks MarchModel::GetCurrentEnemyTroopData() {
    const bool isNpc = defenderPlayerTeamIndex.empty();
    auto& waves = isNpc ? defenderNpcTeamIndex : defenderPlayerTeamIndex;
    if (waves.empty()) return {};
    const int index = waves.front();
    // The index is used up even if no stack belongs to it; the result is then empty, as it is when
    // no wave is left.
    waves.pop_front();
    return FindDefenders(index, isNpc);
}
