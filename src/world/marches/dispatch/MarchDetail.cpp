#include "world/marches/dispatch/MarchDetail.h"

#include "alliance/war/rally/RallyTarget.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/content/ModelPicture.h"
#include "engine/render/MeshRenderer.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/Boss.h"
#include "gds/CollectPoint.h"
#include "gds/LeagueBuilding.h"
#include "gds/MapBuildingType.h"
#include "gds/Monster.h"
#include "gds/ServerConfig.h"
#include "hero/roster/HeroModel.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

BIND(MarchDetail, figures, titleText, targetPicture, powerText, weightText, soldierCountText, timeText, timeGo, fightGo,
     quickChooseBtn, quickChooseText, rallyGo, garrisonTimerGo, rallyPlayerLabel, rallyPlayerText, rallySoldierLabel,
     rallySoldierText, rallyPowerGo, rallyPowerText, garrisonTimeText, powerTipGo, powerTips)

namespace {

// A march's power as a share of the monster's power. From each of these values on, the window shows better odds.
constexpr std::array kOddsSteps{0.1f, 0.3f, 1.0f};
constexpr int kPowerToFellABoss = 3;  // times its own power; the boss's description names this number, too

// The window shows a plain of its own, so husks bring only the ground below their feet.
void HideLair(SceneObject& model, int /*look*/) {
    for (const auto& part : model.GetComponentsInChildren<MeshRenderer>())
        if (part->Owner().Name() == "lair") part->Owner().SetActive(false);
}

Ref<Sprite> PictureOfTarget(int nodeType, int cid) {
    const auto [name, folder] = RallyTarget::ModelOf(nodeType, cid);
    const auto model = name.empty() ? nullptr : AssetManager::Instance()->LoadPrefab(name, folder);
    return model ? PictureOfModel(*model, {.angles = {6, 155, 0}, .pixels = 512, .arrange = HideLair}) : nullptr;
}

bool IsGuidedGathering() {
    return OvrenTaskManager::IsInGuide() &&
           OvrenTaskManager::TaskId() == ServerConfigManager::Instance()->GetCollectionPointSpecialTreatmentID();
}

}  // namespace

// ---- The target ----

const Msg::WPoint& MarchDetail::PlaceOfGarrison(const Msg::RallyBaseInfo& garrison) {
    return OvrenUtils::IsAllianceGameDataType(garrison.toType) ? *garrison.toPoint : *garrison.captainPoint;
}

void MarchDetail::ShowGoal(Msg::MarchType type, const Msg::S2CRallyDetail& rally) {
    const Msg::RallyBaseInfo& info = *rally.rallyInfo;
    marchType = type;
    alliesPower = 0;
    for (const auto& march : rally.marchs) alliesPower += march->fightPower;
    curPoint = *info.captainPoint;
    ShowName(info.toType, info.toCid, 1, info.allianceName, info.toName, info.toLevel);
    if (type == Msg::MarchType::Union)
        ShowGroup("UI.RallyTotalPeopleCount", "UI.RallyPeopleColon", info.curCount, info.totalCount);
}

void MarchDetail::ShowGoal(Msg::MarchType type, const Msg::S2CGarrisonDetail& garrison) {
    const Msg::RallyBaseInfo& info = *garrison.rallyInfo;
    marchType = type;
    curPoint = PlaceOfGarrison(info);
    ShowName(info.toType, info.toCid, 1, info.allianceName, info.toName, info.toLevel);
    if (type != Msg::MarchType::YuanSolider) return;
    ShowGroup("UI.GarrisonArmy", "UI.GarrisonPeopleColon", info.curCount, info.totalCount);
    fightGo->SetActive(false);
    garrisonTimerGo->SetActive(info.endTime != 0);
    const int untilAttack = static_cast<int>(info.endTime - OvrenUtils::GetCurrentSeverTime());
    garrisonTimeText->SetText(info.endTime != 0 ? OvrenUtils::GetHoursString(untilAttack)
                                                : LocalizationMgr::GetTextForKey("YuanSoldier.NoAttacker"));
    speedType = MarchRules::Reinforcing;
}

void MarchDetail::ShowGoal(Msg::MarchType type, const Msg::WorldNodeData& node, bool isRally) {
    marchType = type;
    curPoint = *node.point;
    ShowName(node.type, node.cid, node.userId, node.allianceShortName, node.name, node.level);
    if (node.maxHp > 0) monsterPower = monsterPower * node.curHp / node.maxHp;
    if (type == Msg::MarchType::Battle && isRally)
        ShowGroup("UI.RallyTotalPeopleCount", "UI.RallyPeopleColon", 1, Model<EffectModel>()->GetRallyPlayerCount());
}

void MarchDetail::ShowGroup(std::string_view soldiersLabel, std::string_view playersLabel, int players,
                            int mostPlayers) {
    rallyGo->SetActive(true);
    powerTipGo->SetActive(false);  // the odds depend on the other players, too
    rallyPowerGo->SetActive(monsterPower > 0);
    rallySoldierLabel->SetText(LocalizationMgr::GetTextForKey(soldiersLabel));
    rallyPlayerLabel->SetText(LocalizationMgr::GetTextForKey(playersLabel));
    rallyPlayerText->SetText(OvrenUtils::OutOf(players, mostPlayers));
}

void MarchDetail::ShowName(int nodeType, int cid, int64_t userId, const std::string& allianceShortName,
                           const std::string& name, int level) {
    gameDataType = OvrenUtils::GetGameDataTypeById(nodeType);
    speedType = MarchRules::SpeedKindOf(marchType, nodeType);
    const auto picture = PictureOfTarget(nodeType, cid);
    targetPicture->SetSprite(picture);
    targetPicture->SetEnabled(bool(picture));
    powerTipGo->SetActive(gameDataType == GameDataType::World_Monster ||
                          gameDataType == GameDataType::World_Monster_Boss);
    const auto show = [this](std::string_view key) { titleText->SetText(LocalizationMgr::GetTextForKey(key)); };
    const auto showWithLevel = [this, level](const auto& row) {
        if (!row) return;
        titleText->SetText(LocalizationMgr::GetTextForKey("UI.MonsterAndGatherNameShow",
                                                          {level, LocalizationMgr::GetTextForKey(row->GetName())}));
    };
    switch (gameDataType) {
        using enum GameDataType;
        case Resource:
            if (userId == 0) return showWithLevel(CollectPointManager::Instance()->GetDataByID(cid));
            [[fallthrough]];
        case Chapter_Main_City:
            return titleText->SetText(allianceShortName.empty() ? name
                                                                : Word("UI.TagAndName", {allianceShortName, name}));
        case World_Monster: {
            const auto monster = MonsterManager::Instance()->GetDataByID(cid);
            if (monster) monsterPower = monster->GetPower();
            return showWithLevel(monster);
        }
        case World_Monster_Boss: {
            const auto boss = BossManager::Instance()->GetDataByID(cid);
            if (boss) monsterPower = kPowerToFellABoss * boss->GetPower();
            return showWithLevel(boss);
        }
        case World_Alliance_1:
        case World_Alliance_2:
        case World_Alliance_3:
            if (const auto building = LeagueBuildingManager::Instance()->GetDataByID(cid))
                show(building->GetLeagueBuildingName());
            return;
        case World_SuperResource: return showWithLevel(CollectPointManager::Instance()->GetDataByID(cid));
        case World_State:
        case World_King:
        case World_Barrack:
            if (const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(nodeType))
                show(kind->GetKey());
            return;
        case World_GroupBoss_Smaller:
        case World_GroupBoss:
            if (const auto boss = BossManager::Instance()->GetDataByID(cid)) {
                monsterPower = kPowerToFellABoss * boss->GetPower();
                show(boss->GetName());
            }
            return;
        default: return titleText->SetText(name);
    }
}

// ---- The figures ----

void MarchDetail::UpdateCount(bool isQuickSelect) {
    UpdateSoldier();
    const WorldMarchContainer& draft = *WorldMarchContainer::Instance();
    const auto world = Model<WorldItemModel>();
    const bool hasTakenAll = isQuickSelect || draft.CurSoldierNum >= world->TotalSoldierCount;
    quickChooseState = draft.LessSoldierNum() < 1 || (draft.CurSoldierNum >= 1 && hasTakenAll);
    quickChooseText->SetText(
        LocalizationMgr::GetTextForKey(quickChooseState ? "WarInterface.remove" : "Btn.QuickSelect"));
    timeGo->SetActive(draft.CurSoldierNum != 0);
    UIManager::SetButtonInteractable(quickChooseBtn, !world->solierList.empty());
    UpdateMarchSoldierCount();
    UpdateMarchTime(lastMinSpeed);
    UpdateRallyInfo();
}

void MarchDetail::UpdateMarchAttribute() {
    UpdateSoldier();
    UpdateMarchSoldierCount();
    if (lastMinSpeed != 0) UpdateMarchTime(lastMinSpeed);
}

void MarchDetail::UpdateSoldier() {
    WorldMarchContainer& draft = *WorldMarchContainer::Instance();
    lastMinSpeed = INT32_MAX;
    int64_t power = 0;
    int weight = 0;
    draft.CalcSoldier(lastMinSpeed, power, weight);
    for (const int id : draft.GetMarchHeros())
        if (const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(id)) power += hero->GetCombateValue();
    if (draft.IsUseTitan()) power += Model<TitanModel>()->GetTitanPower();
    weightText->SetText(OvrenUtils::GetStrForNumber(int64_t{weight}));
    powerText->SetText(OvrenUtils::GetStrForNumber(power));
    rallyPowerText->SetText(OvrenUtils::OutOf(alliesPower + power, monsterPower));
    UpdatePowerTips(power);
}

void MarchDetail::UpdateMarchSoldierCount() {
    const WorldMarchContainer& draft = *WorldMarchContainer::Instance();
    soldierCountText->SetText(OvrenUtils::OutOf(draft.CurSoldierNum, draft.SelfMaxSoldierNum));
}

void MarchDetail::UpdateRallyInfo() {
    const WorldMarchContainer& draft = *WorldMarchContainer::Instance();
    if (rallyGo->IsActive())
        rallySoldierText->SetText(OvrenUtils::OutOf(draft.CurTotalUnionSoldierNum(), draft.MaxUnionSoldierNum));
}

void MarchDetail::UpdateMarchTime(int speed) {
    const auto& player = Model<PlayerInfoModel>()->GetPlayerInfo();
    if (!player || !player->point) return;
    const bool isGroupBoss =
        gameDataType == GameDataType::World_GroupBoss || gameDataType == GameDataType::World_GroupBoss_Smaller;
    needTime = MarchRules::Seconds(OvrenUtils::GetDefaultTimeInTwoPoint(*player->point, curPoint, speed),
                                   GetMarchTimeEffectValue(), speedType, isGroupBoss);
    if (gameDataType == GameDataType::Resource && IsGuidedGathering())
        needTime = ServerConfigManager::Instance()->GetGuideMarchingTime();
    if (gameDataType == GameDataType::World_Monster &&
        MarchRules::IsNewToHunting(player->monsterLv, Model<BuildingInfoModel>()->GetShipLevel()))
        needTime = ServerConfigManager::Instance()->GetInitialGuideMoveTime();
    timeText->SetText(OvrenUtils::GetHoursString(needTime, true));
}

int MarchDetail::GetMarchTimeEffectValue() {
    if (!lastSpeedEffect)
        lastSpeedEffect =
            WorldMarchContainer::Instance()->GetMarchTypeEffectValue(MarchRules::SpeedEffectsOf(speedType));
    return *lastSpeedEffect;
}

void MarchDetail::UpdatePowerTips(int64_t power) {
    if (!powerTipGo->IsActive() || monsterPower == 0) return;
    const float share = static_cast<float>(power) / static_cast<float>(monsterPower);
    // Heroes can't march without troops, however strong they are. So there is nothing to compare before troops are
    // chosen.
    const auto step = WorldMarchContainer::Instance()->CurSoldierNum == 0
                          ? -1
                          : std::ranges::upper_bound(kOddsSteps, share) - kOddsSteps.begin();
    for (int index = 0; const auto& tip : powerTips) tip->SetActive(index++ == step);
}

void MarchDetail::EndAbove(const UIRect* lower) {
    static constexpr float kGap = 12;
    const float end = (lower ? lower : quickChooseBtn->Owner().Rect())->OffsetMax().y;
    figures->SetOffsets({figures->OffsetMin().x, end + kGap}, figures->OffsetMax());
}

bool MarchDetail::IsShowLowPowerTips() const { return powerTipGo->IsActive() && powerTips.front()->IsActive(); }
