#include "world/menus/WorldMapButtonEvent.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/members/AllianceModel.h"
#include "app/SceneName.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueBuilding.h"
#include "msg/bag.h"
#include "msg/world.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "rules/TerritoryRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/marches/DisbandItem.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/MarchingQueue.h"

namespace {

constexpr int kBuffsFromMap = 1012, kCitySide = 2, kPageOfTerritory = 2;

std::string_view DetailWindowOf(GameDataType kind) {
    switch (kind) {
        case GameDataType::Resource: return UIName::UI_GatherDetail;
        case GameDataType::World_Monster: return UIName::UI_MonsterDetail;
        case GameDataType::World_Monster_Boss: return UIName::UI_BossDetail;
        case GameDataType::World_SuperResource: return UIName::UI_SuperGatherDetail;
        case GameDataType::World_GroupBoss_Smaller:
        case GameDataType::World_GroupBoss: return UIName::UI_BossGroupDetail;
        default: return {};
    }
}

}  // namespace

WorldMapButtonEvent::WorldMapButtonEvent() { InitEvent(); }

void WorldMapButtonEvent::InitModel() { worldItem = Model<WorldItemModel>(); }

void WorldMapButtonEvent::InvokeButtonEvent(int id) {
    if (const auto found = buttonEvent.find(id); found != buttonEvent.end()) found->second();
}

// ---- Which button does what ----

template <class Operation>
void WorldMapButtonEvent::Add(std::initializer_list<int> ids, Operation operation) {
    for (const int id : ids)
        buttonEvent[id] = [this, operation] {
            if constexpr (std::is_invocable_v<Operation, WorldMapButtonEvent*>) {
                std::invoke(operation, this);
            } else if constexpr (std::is_invocable_v<Operation, WorldMapButtonEvent*, const Node&>) {
                if (const Node node = TappedNode()) std::invoke(operation, this, node);
            } else if (const Line road = MapCityMenuManager::Instance()->FollowMarchLine) {
                std::invoke(operation, this, road);
            }
        };
}

void WorldMapButtonEvent::InitEvent() {
    using Event = WorldMapButtonEvent;
    Add({101}, &Event::MoveCity);
    Add({103}, &Event::PutTerritoryBeacon);
    Add({104}, &Event::ShowTerritory);
    Add({201}, &Event::ShowTroop);
    Add({202}, &Event::MarchSpeedUp);
    Add({203}, &Event::MarchRetreat);
    Add({204}, &Event::DisbandRally);
    Add({301}, &Event::ShowPlayer);
    Add({302}, &Event::PreToRallyPoint);
    Add({303}, &Event::ShowScoutMsg);
    Add({304}, &Event::Occupy);
    Add({305}, &Event::ShowCityBuff);
    Add({306}, &Event::EnterCity);
    Add({307}, &Event::Garrisoning);
    Add({308}, &Event::Transport);
    Add({394, 403, 404}, &Event::Gather);
    Add({401}, &Event::ShowNodeDetail);
    Add({501}, &Event::ShowAllianceBuildMsg);
    Add({502}, &Event::ShowGarrison);
    AddKingOperate();
    AddStateOperate();
    AddMarchingLineOperate();
}

void WorldMapButtonEvent::AddKingOperate() {
    using Event = WorldMapButtonEvent;
    Add({603}, &Event::ShowOffice);
    Add({604}, &Event::ShowKingDetail);
    Add({605, 606}, &Event::Occupy);
    Add({607}, &Event::Garrisoning);
    Add({608}, &Event::ShowGarrison);
    Add({609}, &Event::ShowScoutMsg);
    Add({610}, &Event::ShowProtectorRight);
    Add({611}, &Event::PreToRallyPoint);
}

void WorldMapButtonEvent::AddStateOperate() {
    using Event = WorldMapButtonEvent;
    Add({705}, &Event::ShowStateInfo);
    Add({706, 707}, &Event::OccupyState);
    Add({708}, &Event::Garrisoning);
    Add({709}, &Event::ShowGarrison);
    Add({710}, &Event::ShowScoutMsg);
    Add({711}, &Event::RallyToState);
    Add({712}, &Event::ShowApply);
}

void WorldMapButtonEvent::AddMarchingLineOperate() {
    Add({801}, &WorldMapButtonEvent::MoveToStart);
    Add({802}, &WorldMapButtonEvent::MoveToMarching);
    Add({803}, &WorldMapButtonEvent::MoveToEnd);
}

Ref<Msg::WorldNodeData> WorldMapButtonEvent::TappedNode() const {
    const auto entity = worldItem->GetMapNodeDataByCurGrid();
    return entity ? entity->NodeData() : nullptr;
}

void WorldMapButtonEvent::ShowNodeDetail() {
    if (!worldItem->CurClickGrid) return;
    const auto node = WorldNodeCacheManager::Instance()->GetServerNodeData(*worldItem->CurClickGrid);
    if (!node) return;
    const std::string_view window = DetailWindowOf(OvrenUtils::GetGameDataTypeById(node->type));
    if (!window.empty()) UIManager::OpenMenuUI(window, {node});
}

// ---- An empty tile ----

void WorldMapButtonEvent::MoveCity() {
    if (worldItem->GetRecords().empty()) return OnSureToMoveCity();
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Tips.TransferTips"), 0},
                                  [] { Instance()->OnSureToMoveCity(); });
}

void WorldMapButtonEvent::OnSureToMoveCity() {
    MapEffectManager& effects = *MapEffectManager::Instance();
    effects.EditorHelp.SetCallBack([](int key) { return WorldNodeCacheManager::Instance()->MapNodeData(key); },
                                   [](int x, int y) { Model<WorldItemModel>()->OnMoveCity(x, y); });
    effects.EditorHelp.SetBaseType(worldItem->CurClickGrid, kCitySide, CityEditorHelper::kOwnCity);
    effects.ShowMoveCity(/*bLaterOpen=*/false);
    effects.ClearClickEffect();
}

void WorldMapButtonEvent::ShowTerritory() {
    Model<AllianceModel>()->OpenAllianceController(kPageOfTerritory, 0);
    ChooseTileForAlliance();
}

void WorldMapButtonEvent::PutTerritoryBeacon() {
    Model<AllianceModel>()->GetAllianceBuilding([] {
        Instance()->ChooseTileForAlliance();
        if (const auto beacon = LeagueBuildingManager::Instance()->GetDataByID(TerritoryRules::kBeacon))
            UIManager::OpenPopupByName(UIName::UI_AlliancePlacingBulding_win, {beacon});
    });
}

void WorldMapButtonEvent::ChooseTileForAlliance() const {
    Model<AllianceModel>()->SetSelectMapGrid(worldItem->CurClickGrid);
    MapEffectManager::Instance()->ClearClickEffect();
}

// ---- A march of the player's ----

std::string WorldMapButtonEvent::GetSelfMarchId() const {
    if (const auto troop = MapCityMenuManager::Instance()->FollowQueueTarget()) return troop->Road->marchId;
    const Node node = TappedNode();
    const auto record = node ? worldItem->GetSelfWorldMarchRecord(*node->point) : nullptr;
    return record ? record->id : "";
}

void WorldMapButtonEvent::ShowTroop() {
    const auto troop = MapCityMenuManager::Instance()->FollowQueueTarget();
    if (!troop) return OvrenDebug::LogWarning("no exist queue!!!");
    worldItem->OnGetTroopDetailWithTime(troop->Road->marchId, troop->Road->startTime, troop->Road->endTime);
}

void WorldMapButtonEvent::MarchSpeedUp() {
    WorldDataManager::Instance()->InitMarchSpeedUp(GetSelfMarchId(), MarchSpeed_Item_Marching);
}

void WorldMapButtonEvent::MarchRetreat() {
    const std::string id = GetSelfMarchId();
    const auto record = id.empty() ? nullptr : worldItem->GetSelfWorldMarchRecord(id);
    if (!record) return;
    if (record->march_state == Msg::MarchState::March)
        return WorldDataManager::Instance()->InitMarchSpeedUp(id, MarchSpeed_Item_Retreat);
    if (record->march_state != Msg::MarchState::Occupy) return;
    const auto answered = [](const Msg::S2CWorldMarch& answer) {
        if (answer.errorCode != 0) OvrenUtils::ErrorCodeShow(answer.errorCode);
    };
    AskOnce<Msg::S2CWorldMarch>(RouteName::WorldMarchRetreat,
                                Msg::C2SWorldMarchRetreat{.marchId = id, .item = MakeRef<Msg::ItemData>()}, answered,
                                /*isBlock=*/false);
}

void WorldMapButtonEvent::DisbandRally() {
    if (const auto troop = MapCityMenuManager::Instance()->FollowQueueTarget()) OnDisband(troop->Road->marchId);
}

void WorldMapButtonEvent::OnDisband(const std::string& marchId) {
    const auto item = DisbandItem::Find();
    if (!item) return;
    item->AskToUse([=] {
        const auto disband = [marchId] { Model<WorldItemModel>()->OnRallyDisband(marchId); };
        if (item->IsHeld()) return disband();
        if (const auto price = item->Price())
            OvrenUtils::OpenPurchaseUi(*price, disband, {.Desc = item->BuyQuestion()});
    });
}

// ---- The player's city ----

void WorldMapButtonEvent::ShowCityBuff() { UIManager::OpenMenuUI(UIName::UI_CityBuff, {kBuffsFromMap}); }

void WorldMapButtonEvent::EnterCity() {
    UIManager::LoadSceneForName(SceneName::MainPlain, &WorldMapManager::LevelWorld);
}

// ---- What others have ----

void WorldMapButtonEvent::ShowPlayer(const Node& node) {
    UIManager::OpenMenuUI(UIName::UI_OtherPlayerInfo_win, {node->userId});
}

void WorldMapButtonEvent::ShowScoutMsg(const Node& node) { worldItem->OnScoutPlayer(*node->point); }

void WorldMapButtonEvent::Occupy(const Node& node) { ShowNodeMarch(Msg::MarchType::Battle, node); }

void WorldMapButtonEvent::Gather(const Node& node) { ShowNodeMarch(Msg::MarchType::Collect, node); }

void WorldMapButtonEvent::ShowNodeMarch(Msg::MarchType marchType, const Node& node) {
    WorldMarchContainer::OnOpenWorldMarch({marchType, node});
}

void WorldMapButtonEvent::PreToRallyPoint(const Node& node) {
    if (!WorldMarchContainer::IsRally(/*showTips=*/true)) return;
    if (worldItem->IsAlreadRally()) return UIManager::ShowNoticeByLangueKey("Rally.AlreadyExist");
    if (worldItem->IsEmptyTroop()) WorldMarchContainer::OnRally(node);
}

void WorldMapButtonEvent::Garrisoning(const Node& node) {
    worldItem->GetGarrisonDetail(node->point, /*joint=*/true, /*jUpdate=*/false);
}

void WorldMapButtonEvent::ShowGarrison(const Node& node) {
    worldItem->GetGarrisonDetail(node->point, /*joint=*/false, /*jUpdate=*/false);
}

void WorldMapButtonEvent::Transport(const Node& node) { UIManager::OpenMenuUI(UIName::UI_Transport, {node}); }

void WorldMapButtonEvent::ShowAllianceBuildMsg(const Node& node) {
    Model<AllianceModel>()->GetAllianceBuilding([node] {
        UIManager::OpenPopupByName(
            UIName::UI_AllianceBuildingDetail_win,
            {LeagueBuildingManager::Instance()->GetDataByID(node->cid), node->point, node->allianceId});
    });
}

// ---- Castles and the capitals of states ----

void WorldMapButtonEvent::ShowOffice() {
    Model<PlanetBattleModel>()->GetCastOfficeInfo(0);
    UIManager::OpenMenuUI(UIName::UI_PublicOffice);
}

void WorldMapButtonEvent::ShowProtectorRight() {
    Model<PlanetBattleModel>()->GetCastleProtectorRight(+[] { UIManager::OpenMenuUI(UIName::UI_KingsRight); });
}

void WorldMapButtonEvent::ShowKingDetail(const Node& node) {
    if (OvrenUtils::GetGameDataTypeById(node->type) == GameDataType::World_King)
        UIManager::OpenMenuUI(UIName::UI_PlanetFief);
    else
        UIManager::OpenMenuUI(UIName::UI_StarDefenseBase, {node});
}

void WorldMapButtonEvent::ShowStateInfo(const Node& node) {
    UIManager::OpenMenuUI(UIName::UI_StateCapitalInfo, {node});
}

void WorldMapButtonEvent::ShowApply() {
    if (!worldItem->CurClickGrid) return;
    if (const auto node = WorldNodeCacheManager::Instance()->GetServerNodeData(*worldItem->CurClickGrid))
        UIManager::OpenMenuUI(UIName::UI_StateCapitalDetail, {node->cid});
}

void WorldMapButtonEvent::OccupyState(const Node& node) {
    if (MayFightForState()) Occupy(node);
}

void WorldMapButtonEvent::RallyToState(const Node& node) {
    if (MayFightForState()) PreToRallyPoint(node);
}

bool WorldMapButtonEvent::MayFightForState() const {
    if (worldItem->WorldGetDetail && worldItem->WorldGetDetail->canBattle) return true;
    UIManager::ShowNoticeByLangueKey("UI.StateNotApplied");
    return false;
}

// ---- The line of a march ----

void WorldMapButtonEvent::MoveToStart(const Line& road) {
    WorldMapManager::Instance()->ShowMapButtonByPoint(*road->fromPoint, /*justMoveTo=*/false);
}

void WorldMapButtonEvent::MoveToMarching(const Line& road) { WorldMapManager::Instance()->AutoFollowTroop(road); }

void WorldMapButtonEvent::MoveToEnd(const Line& road) {
    WorldMapManager::Instance()->ShowMapButtonByPoint(*road->toPoint, /*justMoveTo=*/false);
}
