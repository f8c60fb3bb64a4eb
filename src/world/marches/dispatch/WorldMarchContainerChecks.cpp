#include "alliance/members/AllianceModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "gds/CollectPoint.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/BuildType.h"
#include "rules/MapRules.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

namespace {

bool Refuse(bool showTips, std::string_view key, const Values& parameters = {}) {
    if (showTips) UIManager::ShowNoticeByLangueKey(key, parameters);
    return false;
}

BuildingInfoModel::BuildingRow Highest(int type) {
    return Model<BuildingInfoModel>()->GetMaxBuildingLevelDataByType(type);
}

bool HasBuilding(int type) {
    const auto building = Highest(type);
    return building && building->GetLevel() > 0;
}

// Returns whether the player may attack this node. Some bosses require that the player has beaten monsters of a certain
// level.
bool MayFaceBoss(const Msg::WorldNodeData& node) {
    const bool isBoss = MapRules::IsBeast(node.type) && node.type != MapRules::Monster;
    const auto boss = isBoss ? BossManager::Instance()->GetDataByID(node.cid) : nullptr;
    return !boss || Model<PlayerInfoModel>()->GetPlayerInfo()->monsterLv >= boss->GetMonsterLv() ||
           Refuse(true, "Tips.DefeatChaosWarship", {boss->GetMonsterLv()});
}

bool MayAttack(const Msg::WorldNodeData& node) {
    if (!MayFaceBoss(node)) return false;
    if (OvrenUtils::GetGameDataTypeById(node.type) != GameDataType::World_Monster) return true;
    if (Model<WorldItemModel>()->IsSelfMarchInPoint(*node.point))
        return Refuse(true, "Tips.AttackFleetRepeatedExpedition");
    // Monsters must be beaten level by level.
    const int next = Model<PlayerInfoModel>()->GetPlayerInfo()->monsterLv + 1;
    return node.level <= next || Refuse(true, "MonsterDetail.LevLack", {next});
}

bool MayReinforce(const Msg::S2CGarrisonDetail& garrison) {
    if (!garrison.rallyInfo || !garrison.rallyInfo->toPoint) return true;
    const auto own = Model<WorldItemModel>()->GetSelfWorldMarchRecord(*garrison.rallyInfo->toPoint);
    return !own || own->march_type != Msg::MarchType::YuanSolider || Refuse(true, "Rally.AlreadyExistlnTeam");
}

bool MayGather(const Msg::WorldNodeData& node) {
    const GameDataType kind = OvrenUtils::GetGameDataTypeById(node.type);
    if (kind != GameDataType::World_SuperResource && kind != GameDataType::Resource) return true;
    const auto deposit = CollectPointManager::Instance()->GetDataByID(node.cid);
    const auto ship = Highest(BuildType::Ship);
    if (!deposit || !ship || ship->GetLevel() >= deposit->GetUnlockLevel()) return true;
    return Refuse(true, "Tips.MotherShipInsufficientGrade", {deposit->GetUnlockLevel()});
}

bool MayMarch(Msg::MarchType type, const Value& target) {
    using Node = Ref<Msg::WorldNodeData>;
    using Garrison = Ref<Msg::S2CGarrisonDetail>;
    switch (type) {
        case Msg::MarchType::Battle: return target.Is<Node>() && MayAttack(*target.As<Node>());
        case Msg::MarchType::Collect: return target.Is<Node>() && MayGather(*target.As<Node>());
        case Msg::MarchType::YuanSolider: return !target.Is<Garrison>() || MayReinforce(*target.As<Garrison>());
        default: return true;
    }
}

}  // namespace

void WorldMarchContainer::OnOpenWorldMarch(const Values& params) {
    if (UIManager::IsHasBaseUi(UIName::UI_March) || !Model<WorldItemModel>()->IsEmptyTroop()) return;
    if (MayMarch(params[0].As<Msg::MarchType>(), params[1])) UIManager::OpenMenuUI(UIName::UI_March, params);
}

void WorldMarchContainer::OnRally(const Ref<Msg::WorldNodeData>& node) {
    if (Model<WorldItemModel>()->IsEmptyTroop() && MayFaceBoss(*node))
        UIManager::OpenMenuUI(UIName::UI_RallyTimeChoose_win, {node});
}

bool WorldMarchContainer::IsRally(bool showTips) {
    if (!HasBuilding(BuildType::Cabin)) return Refuse(showTips, "Rally.BuildingNotExist");
    return Model<AllianceModel>()->IsInAlliance() || Refuse(showTips, "Rally.NotInAlliance");
}

bool WorldMarchContainer::IsGarrison(bool showTips) {
    return HasBuilding(BuildType::Monastery) || Refuse(showTips, "Rally.BuildingNotExist");
}

bool WorldMarchContainer::IsAlreadyInMarchs(const std::vector<Ref<Msg::MarchBaseInfo>>& marchs, bool showTips) {
    return std::ranges::none_of(marchs, [](const auto& march) { return Model<PlayerInfoModel>()->IsMe(march->uid); }) ||
           Refuse(showTips, "Rally.AlreadyExistInTeam");
}
