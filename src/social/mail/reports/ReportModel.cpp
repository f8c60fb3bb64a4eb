/*
 * Fetches reports from the server, keeps them by battle id, and turns an opened report into lists
 * that cells read by index. The Check and Look methods hand the server's answer to the caller's
 * action; the Set methods store a report and notify the UI. The Init methods rebuild the prepared
 * state, which is shared and describes only what was prepared last. InitAttackReportTroopData has
 * to run before InitDefenceReportTroopData, because it clears the effect keys to which both sides
 * add.
 */
#include "social/mail/reports/ReportModel.h"

#include "alliance/members/AllianceModel.h"
#include "city/troops/TroopPortrait.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/Army.h"
#include "gds/HeroNew.h"
#include "gds/NpcId.h"
#include "gds/Wildcard.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "rules/ReportRules.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// An ErrorCode below 1 means success. Otherwise the error is shown and the action still runs, with
// null, so it must test the report before passing it on to a method such as
// SetlookBattleReportData, which dereferences it.
template <class Report>
void AskForReport(const RoutedRequest& request, ReportModel::Answer action) {
    FetchFromServer<Report>(request, [action](const Ref<Report>& report) {
        if (report->ErrorCode < 1) return action(report);
        OvrenUtils::ErrorCodeShow(report->ErrorCode);
        action(nullptr);
    });
}

template <class Report>
Ref<Report> KeptUnder(const std::map<std::string, Ref<Report>>& reports, const std::string& id) {
    const auto found = reports.find(id);
    return found == reports.end() ? nullptr : found->second;
}

// std::ssize is signed like the index, so the comparison mixes no signs. With 3 entries, the
// indices 0 to 2 give the stored entry, and -1 and 3 give null.
template <class Entry>
Ref<Entry> EntryAt(const std::vector<Ref<Entry>>& entries, int index) {
    return index >= 0 && index < std::ssize(entries) ? entries[index] : nullptr;
}

// Adds `more` to `sum`, which stops at its type's largest value: the numbers from the server may be arbitrarily large.
template <class Number>
void AddUp(Number& sum, Number more) {
    // On overflow the builtin has already written the wrapped value to `sum`, so it is replaced by
    // the maximum.
    if (__builtin_add_overflow(sum, more, &sum)) sum = std::numeric_limits<Number>::max();
}

void AddTroop(Msg::BattleReportTroop& side, const Msg::BattleReportTroop& troop) {
    using Troop = Msg::BattleReportTroop;
    side.OwnerType = troop.OwnerType;
    side.OwnerId = troop.OwnerId;
    side.OwnerName = troop.OwnerName;
    side.OwnerAllianceName = troop.OwnerAllianceName;
    // A titan with id 0 stands for none; storing null lets readers of the side test just the
    // pointer.
    side.titan = troop.titan && troop.titan->id != 0 ? troop.titan : nullptr;
    side.heros.insert(side.heros.end(), troop.heros.begin(), troop.heros.end());
    side.soldier.insert(side.soldier.end(), troop.soldier.begin(), troop.soldier.end());
    for (const auto score : {&Troop::heroFightScore, &Troop::totalFightScore, &Troop::lossScore})
        AddUp(side.*score, troop.*score);
    for (const auto count : {&Troop::kill, &Troop::wounded, &Troop::alive, &Troop::dead, &Troop::soldierTotal})
        AddUp(side.*count, troop.*count);
    for (const auto& [effect, value] : troop.addAttrs) {
        // AddUp needs an existing number to add to. If two troops give 10 and 5 for the same
        // effect, the side ends with 15.
        if (!side.addAttrs.Contains(effect)) side.addAttrs.Set(effect, 0);
        AddUp(side.addAttrs[effect], value);
    }
}

// Gives null for an owner who isn't an NPC and for an NPC without a row, so callers fall back on
// the values from the report. Only the second case is logged.
Ref<Ovren::GDS::NpcId> NpcOf(int ownerType, int64_t ownerId) {
    if (ownerType != kNpcOwner) return nullptr;
    const auto npc = NpcIdManager::Instance()->GetDataByID(static_cast<int>(ownerId));
    if (!npc) OvrenDebug::LogError(fmt::format("NpcId has no row {}", ownerId));
    return npc;
}

}  // namespace

// ---- Fetching

void ReportModel::CheckBattleReport(const std::string& battleId, Answer action) {
    AskForReport<Msg::BattleReportInfo>(Msg::LookBattleReport{battleId}, action);
}

void ReportModel::CheckScoutingReport(const std::string& battleId, Answer action) {
    AskForReport<Msg::SpyReport>(Msg::LookSpyReport{battleId}, action);
}

void ReportModel::LookCollectionReport(const std::string& battleId, Answer action) {
    AskForReport<Msg::CollectionReport>(Msg::LookCollectionReport{battleId}, action);
}

void ReportModel::LookBossReport(const std::string& battleId, Answer action) {
    // For a kept report the UI is notified, and `action` isn't called.
    if (BossReports.contains(battleId)) return NotifyUI();
    AskForReport<Msg::BossReport>(Msg::LookBossReport{battleId}, action);
}

void ReportModel::LookMonsterReport(const std::string& battleId, Answer action) {
    // Goes through the setter because a kept report must also become the current one,
    // MonsterReportData. `action` isn't called in this case.
    if (const auto kept = GetMonsterReportInfo(battleId)) return SetLookMonsterReportData(kept, battleId);
    AskForReport<Msg::MonsterReport>(Msg::LookMonsterReport{battleId}, action);
}

// ---- Keeping

Ref<Msg::BattleReportInfo> ReportModel::GetBattleReportInfo(const std::string& battleId) const {
    return KeptUnder(reportInfoDatas, battleId);
}

Ref<Msg::SpyReport> ReportModel::GetScoutingReportInfo(const std::string& battleId) const {
    return KeptUnder(ScoutingReportDatas, battleId);
}

Ref<Msg::MonsterReport> ReportModel::GetMonsterReportInfo(const std::string& battleId) const {
    return KeptUnder(mosteReports, battleId);
}

Ref<Msg::BossReport> ReportModel::GetBossReportInfo(const std::string& battleId) const {
    return KeptUnder(BossReports, battleId);
}

Ref<Msg::CollectionReport> ReportModel::GetCollectionReportInfo(const std::string& battleId) const {
    return KeptUnder(CollectionReportDatas, battleId);
}

void ReportModel::SetlookBattleReportData(const Ref<Msg::BattleReportInfo>& report) {
    reportInfoDatas[report->battleId] = report;
    NotifyUI();
}

void ReportModel::SetLookMonsterReportData(const Ref<Msg::MonsterReport>& report, const std::string& battleId) {
    MonsterReportData = report;
    // try_emplace leaves an existing entry alone, so the report kept first under an id stays,
    // whereas the setters for battles and collections replace theirs.
    mosteReports.try_emplace(battleId, report);
    NotifyUI();
}

void ReportModel::SetlookCollectionReportData(const Ref<Msg::CollectionReport>& report, const std::string& battleId) {
    CollectionReportDatas[battleId] = report;
    NotifyUI();
}

std::vector<Ref<S_BattleBriefReport>> ReportModel::BattleBriefData() const {
    auto first = _briefReports;
    // The minimum keeps resize from growing a short list with null entries. Only the copy is cut,
    // so GetBattleBriefReportByIndex still reaches the whole list.
    first.resize(std::min(first.size(), MaxCount));
    return first;
}

Ref<S_BattleBriefReport> ReportModel::GetBattleBriefReportByIndex(int i) const { return EntryAt(_briefReports, i); }

// ---- Sides

void ReportModel::InitAttackReportTroopData(const Msg::BattleReportArmy& army) {
    AttrKeys.clear();
    AttackBattleReport = GetReportTroopData(army);
}

void ReportModel::InitDefenceReportTroopData(const Msg::BattleReportArmy& army) {
    DefenceBattleReport = GetReportTroopData(army);
}

// Sums up the troops of a side and appends effect keys to AttrKeys without duplicates. If the
// attackers' owner has effects 3 and 7 and the defenders' owner 7 and 9, the keys are 3, 7, 9
// after both calls.
Ref<Msg::BattleReportTroop> ReportModel::GetReportTroopData(const Msg::BattleReportArmy& army) {
    const auto side = MakeRef<Msg::BattleReportTroop>();
    for (const auto& troop : army.BattleTroops) {
        AddTroop(*side, *troop);
        // Only troops of the side's owner add rows to the comparison, though the sums include the
        // other troops too. InitBattleBuffDetailData lists the effects of those others.
        if (troop->OwnerId != army.OwnerId) continue;
        for (const auto& [effect, value] : troop->addAttrs)
            if (std::ranges::count(AttrKeys, effect) == 0) AttrKeys.push_back(effect);
    }
    // GetArmyDataByIndex reads the side that was summed up last, so after both calls it gives the
    // defenders' soldiers.
    Soldiers = side->soldier;
    return side;
}

Ref<Msg::BattleReportTroop> ReportModel::GetReportTroopByIndex(int i) const {
    return i == 0 ? AttackBattleReport : i == 1 ? DefenceBattleReport : nullptr;
}

Ref<Msg::BattleReportSoldier> ReportModel::GetArmyDataByIndex(int i) const { return EntryAt(Soldiers, i); }

void ReportModel::GetAttrBuffKeyAndValueByIndex(int index, int& key, int& attackValue, int& defenceValue) const {
    // Set first, so that an index out of range leaves zeros and not stale values.
    key = attackValue = defenceValue = 0;
    if (index < 0 || index >= GetAttrCount()) return;
    key = AttrKeys[index];
    const auto valueOf = [&](const auto& side) {
        return side && side->addAttrs.Contains(key) ? side->addAttrs[key] : 0;
    };
    attackValue = valueOf(AttackBattleReport);
    defenceValue = valueOf(DefenceBattleReport);
}

// Builds a flat list in which a title row comes before the effects of each troop. One troop with
// two effects and one with none give 3 + 1 = 4 rows.
void ReportModel::InitBattleBuffDetailData(const Msg::BattleReportInfo& report) {
    BattleBuffDetailDatas.clear();
    const auto list = [&](const Ref<Msg::BattleReportArmy>& side, const char* title) {
        if (!side) return;
        for (const auto& troop : side->BattleTroops) {
            if (troop->OwnerId == side->OwnerId) continue;
            BattleBuffDetailDatas.push_back({true, Word(title, {GetBattleTroopName(*troop)}), {}});
            for (const auto& effect : troop->addAttrs) BattleBuffDetailDatas.push_back({.valePair = effect});
        }
    };
    list(report.attackerInfo, "UI.OffensiveSide");
    list(report.defencerInfo, "UI.DefenderSide");
}

ReportModel::SoldierList ReportModel::GetSortSoliderList(SoldierList soldiers) {
    const auto kindOf = [](const auto& stack) { return ArmyManager::Instance()->GetDataByID(stack->soldierId); };
    // Must precede the sort, whose projection dereferences the kind without a test. `soldiers` is
    // a copy, so the caller's list stays whole.
    std::erase_if(soldiers, [&](const auto& stack) { return !kindOf(stack); });
    // Orders by rank, then by id: the pairs (2, 101), (1, 205), (1, 201) end up as 201, 205, 101.
    std::ranges::stable_sort(
        soldiers, {}, [&](const auto& stack) { return std::pair(kindOf(stack)->GetUnitRank(), stack->soldierId); });
    return soldiers;
}

Values ReportModel::GetFullCountList(Values items, int countNew) {
    // Two items and a count of 3 give the two and a -1, which BattleHeroInfoCell shows as an empty
    // slot. A longer list is cut to the count.
    items.resize(countNew, -1);
    return items;
}

std::string ReportModel::GetBattleTroopName(int ownerType, int64_t ownerId, const std::string& ownerName,
                                            const std::string& ownerAllianceName) {
    const auto npc = NpcOf(ownerType, ownerId);
    return OvrenUtils::CovrtToALlName(ownerAllianceName, npc ? Word(npc->GetNpcName()) : ownerName);
}

int ReportModel::GetBattleTroopHeadId(int ownerType, int64_t ownerId, int headId) {
    const auto npc = NpcOf(ownerType, ownerId);
    return npc ? npc->GetHeadIcon() : headId;
}

bool ReportModel::IsAttacked(const Msg::BattleReportArmy& attackers, const Msg::BattleReportArmy& defenders) {
    const auto isOwn = [](const auto& troop) { return Model<PlayerInfoModel>()->IsMe(troop->OwnerId); };
    // A report can also tell of a fight in which only the player's alliance took part.
    const std::string& alliance = Model<AllianceModel>()->GetAllianceInfo()->shortName;
    // Without the test for an empty name, a player without an alliance would count as allied with
    // defenders who have none either.
    const bool isAllied = !alliance.empty() && defenders.OwnerAllianceName == alliance;
    // An attack on an ally counts as one on the player, unless the player's own troops are among
    // the attackers.
    return std::ranges::any_of(defenders.BattleTroops, isOwn) ||
           (isAllied && std::ranges::none_of(attackers.BattleTroops, isOwn));
}

// ---- The combat record

std::string BattleProcessData::GetLangageName() const {
    if (const auto* soldiers = std::get_if<Ref<Msg::BattleReportSoldier>>(&Data)) {
        const auto kind = ArmyManager::Instance()->GetDataByID((*soldiers)->soldierId);
        return kind ? Word(kind->GetUnitName()) : "";
    }
    // What is neither soldiers nor a hero is the titan, whose row is in the hero table under
    // TITANID.
    const auto* hero = std::get_if<Ref<Msg::BattleReportHero>>(&Data);
    const auto row = HeroNewManager::Instance()->GetDataByID(hero ? (*hero)->heroId : TitanModel::TITANID);
    return row ? Word(row->GetHeroName()) : "";
}

Ref<Sprite> BattleProcessData::GetPicture() const {
    if (const auto* soldiers = std::get_if<Ref<Msg::BattleReportSoldier>>(&Data)) {
        const auto kind = ArmyManager::Instance()->GetDataByID((*soldiers)->soldierId);
        return kind ? TroopPortrait::PictureOf(*kind) : nullptr;
    }
    const auto* hero = std::get_if<Ref<Msg::BattleReportHero>>(&Data);
    const auto row = HeroNewManager::Instance()->GetDataByID(hero ? (*hero)->heroId : TitanModel::TITANID);
    return row ? AssetManager::Instance()->LoadSprite(row->GetIcon(), AssetManager::UISprite_Path_BustPath) : nullptr;
}

void ReportModel::InitBattleProcessData(const Msg::BattleReportInfo& report) {
    BattleProcessDataDic.clear();
    processes = report.battleProcess;
    const bool isAttacked =
        report.attackerInfo && report.defencerInfo && IsAttacked(*report.attackerInfo, *report.defencerInfo);
    for (const auto& side : {report.attackerInfo, report.defencerInfo}) {
        if (!side) continue;
        // If the player was attacked, the attackers are the enemy; otherwise the defenders are.
        const bool isEnemy = (side == report.attackerInfo) == isAttacked;
        const auto add = [&](int key, const auto& unit) {
            // Both sides share one map of keys; if a key occurs twice, the fighter added first
            // stays.
            BattleProcessDataDic.try_emplace(key, BattleProcessData{unit, side, isEnemy});
        };
        for (const auto& troop : side->BattleTroops) {
            for (const auto& hero : troop->heros) add(hero->key, hero);
            for (const auto& soldiers : troop->soldier) add(soldiers->key, soldiers);
            if (troop->titan && troop->titan->id != 0) add(troop->titan->key, troop->titan->id);
        }
    }
}

Ref<Msg::BattleProcess> ReportModel::GetBattleProcessByIndex(int i) const { return EntryAt(processes, i); }

std::string ReportModel::GetProcessAction(const Msg::BattleProcess& process) const {
    const auto actor = BattleProcessDataDic.find(process.attackerKey),
               target = BattleProcessDataDic.find(process.defencerKey);
    // Rounds with the actions 2 to 5 have no text, and neither do rounds with an unknown fighter.
    const bool isSilent = process.action >= 2 && process.action <= 5;
    if (actor == BattleProcessDataDic.end() || target == BattleProcessDataDic.end() || isSilent) return "";
    // The placeholders of the text depend on this order: owner and unit that act, owner and unit
    // that are the target, then the numbers.
    return GetSubTypeMsg(process.action, {GetBattleTroopName(*actor->second.Army), actor->second.GetLangageName(),
                                          GetBattleTroopName(*target->second.Army), target->second.GetLangageName(),
                                          process.damage, process.killed, process.left});
}

// The pointer leads into BattleProcessDataDic and is valid until InitBattleProcessData clears the
// map.
const BattleProcessData* ReportModel::FindFighter(int key) const {
    const auto fighter = BattleProcessDataDic.find(key);
    return fighter != BattleProcessDataDic.end() ? &fighter->second : nullptr;
}

// ---- Scouting, and items

void ReportModel::InitSpyBuffKeys(const Amounts& effects) {
    // Reuses the fields of the battle comparison, so GetAttrBuffKeyAndValueByIndex gives a scouted
    // effect as the defenders' value. The keys and defenders prepared for a battle are replaced.
    AttrKeys.clear();
    for (const auto& [effect, value] : effects) AttrKeys.push_back(effect);
    DefenceBattleReport = MakeRef(Msg::BattleReportTroop{.addAttrs = effects});
}

std::string ReportModel::GetSpyBuffAll(const Amounts& effects) {
    // 64 bits wide, so that adding up many 32-bit values doesn't overflow.
    int64_t sum = 0;
    for (const auto& [effect, value] : effects) sum += value;
    return GetShare(sum);
}

void ReportModel::InitTroopDatas(const Amounts& troops) {
    ScoutingArmyDatas.clear();
    // An id that the army table lacks still gets an entry, so readers must expect one without a
    // table row.
    for (const auto& [id, count] : troops)
        ScoutingArmyDatas.push_back(MakeRef(ArmyData{id, count, ArmyManager::Instance()->GetDataByID(id)}));
}

Ref<ArmyData> ReportModel::GetScoutingReportTroopInfo(int i) const { return EntryAt(ScoutingArmyDatas, i); }

void ReportModel::InitItemDatas(const Amounts& items) {
    Items.clear();
    for (const auto& [id, count] : items) Items.push_back(ItemInfoEntity::Of(id, count));
}

Ref<ItemInfoEntity> ReportModel::GetItemIdByIndex(int i) const { return EntryAt(Items, i); }
