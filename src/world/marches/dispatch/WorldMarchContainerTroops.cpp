#include "gds/Army.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "world/features/gathering/DepositWindow.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

namespace {

int CarryOf(int id) {
    const auto kind = ArmyManager::Instance()->GetDataByID(id);
    return kind ? kind->GetCarry() : 0;
}

}  // namespace

// ---- Troops ----

std::vector<int> WorldMarchContainer::SoldierList() const {
    std::vector<int> kinds;
    for (const auto& [id, count] : Soldiers) kinds.push_back(id);
    return kinds;
}

int WorldMarchContainer::GetSoldierCount(int id) const {
    const int* count = Soldiers.Find(id);
    return count ? *count : 0;
}

void WorldMarchContainer::SetSoldierCount(int id, int count) {
    if (count > 0 || Soldiers.Contains(id)) Soldiers.Set(id, count);
}

bool WorldMarchContainer::SetMarchSolider(int& cur, int id, int count) {
    const int placed = std::min(count, SelfMaxSoldierNum - cur);
    SetSoldierCount(id, placed);
    cur += placed;
    return true;
}

void WorldMarchContainer::CalcSoldier(int& minSpeed, int64_t& power, int& weight) {
    CurSoldierNum = 0;
    for (const auto& [id, count] : Soldiers) {
        CurSoldierNum += count;
        if (const auto kind = ArmyManager::Instance()->GetDataByID(id); kind && count > 0)
            power += int64_t{count} * kind->GetPower();
    }
    power /= 100;  // the tables contain the power in hundredths
    minSpeed = std::min(minSpeed, MarchRules::SlowestSpeed(Soldiers));
    const double load = std::ceil(TroopWeightEffect * static_cast<double>(weight + MarchRules::Load(Soldiers, 0)));
    weight = static_cast<int>(std::min<double>(load, INT32_MAX));
}

void WorldMarchContainer::CheckSoldierCount() {
    const auto& atHome = Model<WorldItemModel>()->testSoldierList->soldiers;
    for (const int id : SoldierList()) {
        if (const int* count = atHome.Find(id))
            Soldiers.Set(id, std::min(Soldiers[id], *count));
        else
            Soldiers.Remove(id);
    }
}

bool WorldMarchContainer::compareSoldier(int a, int b) { return std::pair(-(a % 100), a) < std::pair(-(b % 100), b); }

bool WorldMarchContainer::compareSoldier2(int a, int b) {
    return std::pair(-CarryOf(a), a) < std::pair(-CarryOf(b), b);
}

void WorldMarchContainer::QuickChooseSoldier() {
    const auto world = Model<WorldItemModel>();
    if (GetMarchType() == Msg::MarchType::Collect && world->WorldGetDetail) return ChooseGatherers();
    int cur = 0;
    for (const int id : world->solierList) {
        SetMarchSolider(cur, id, world->GetSoldiersAtHome(id));
        if (cur >= SelfMaxSoldierNum) return;
    }
}

// Takes only as many troops as are needed to carry the rest of the deposit.
void WorldMarchContainer::ChooseGatherers() {
    const auto world = Model<WorldItemModel>();
    int64_t need = DepositWindow::LeftIn(*world->WorldGetDetail);
    if (TroopWeightEffect > 1) need = static_cast<int64_t>(std::ceil(static_cast<double>(need) / TroopWeightEffect));
    int cur = 0;
    for (const int id : world->solierList) {
        const int carry = CarryOf(id);
        if (carry == 0) continue;
        const int64_t take = std::min<int64_t>(world->GetSoldiersAtHome(id), (need + carry - 1) / carry);
        SetMarchSolider(cur, id, static_cast<int>(take));
        need -= take * carry;
        if (need <= 0 || cur >= SelfMaxSoldierNum) return;
    }
}

// ---- Heroes ----

std::vector<int> WorldMarchContainer::GetMarchHeros() const {
    std::vector<int> chosen;
    std::ranges::copy_if(Heros, std::back_inserter(chosen), [](int id) { return id > 0; });
    return chosen;
}

int WorldMarchContainer::GetHeroIndexById(int id) const {
    const auto slot = std::ranges::find(Heros, id);
    return slot == Heros.end() ? -1 : static_cast<int>(slot - Heros.begin());
}

int WorldMarchContainer::GetFirstEmptyHeroIndex() const { return std::max(GetHeroIndexById(0), 0); }

// The strongest heroes fight. A march that only gathers leaves the three strongest at home, and takes the weakest along.
void WorldMarchContainer::QuickSelectHero() {
    auto candidates = Model<HeroModel>()->GetOwnHeroDatasByDuty(0);
    std::erase_if(candidates, [](const auto& hero) { return hero->teamStatus != TeamStatus_Idle; });
    std::ranges::stable_sort(candidates, std::greater(), [](const auto& hero) { return hero->GetCombateValue(); });
    if (GetMarchType() == Msg::MarchType::Collect) {
        candidates.erase(candidates.begin(),
                         candidates.begin() + std::min<ptrdiff_t>(kHeroSlots, std::ssize(candidates)));
        std::ranges::reverse(candidates);
    }
    for (size_t slot = 0; slot < std::min(Heros.size(), candidates.size()); ++slot)
        Heros[slot] = candidates[slot]->heroId;
}
