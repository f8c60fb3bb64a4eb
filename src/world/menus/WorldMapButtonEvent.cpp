#include "world/menus/WorldMapButtonEvent.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/members/AllianceModel.h"
#include "app/SceneName.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueBuilding.h"
#include "msg/bag.h"
#include "msg/world.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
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

void WorldMapButtonEvent::InitEvent() {
    buttonEvent[101] = [this] { MoveCity(); };
    buttonEvent[103] = [] { Model<AllianceModel>()->GetAllianceBuilding([] { Instance()->PutTerritoryBeacon(); }); };
    buttonEvent[104] = [this] {
        Model<AllianceModel>()->OpenAllianceController(kPageOfTerritory, 0);
        ChooseTileForAlliance();
    };
    AddForNode({501}, [](const Node& node) {
        Model<AllianceModel>()->GetAllianceBuilding([node] { ShowAllianceBuildMsg(node); });
    });
    buttonEvent[201] = [this] {
        const auto troop = MapCityMenuManager::Instance()->FollowQueueTarget();
        if (!troop) return OvrenDebug::LogWarning("no exist queue!!!");
        worldItem->OnGetTroopDetailWithTime(troop->Road->marchId, troop->Road->startTime, troop->Road->endTime);
    };
    buttonEvent[204] = [this] {
        if (const auto troop = MapCityMenuManager::Instance()->FollowQueueTarget()) OnDisband(troop->Road->marchId);
    };
    buttonEvent[202] = [this] {
        WorldDataManager::Instance()->InitMarchSpeedUp(GetSelfMarchId(), MarchSpeed_Item_Marching);
    };
    buttonEvent[203] = [this] { MarchRetreat(); };
    buttonEvent[305] = [] { UIManager::OpenMenuUI(UIName::UI_CityBuff, {kBuffsFromMap}); };
    buttonEvent[306] = [] { UIManager::LoadSceneForName(SceneName::MainPlain, &WorldMapManager::LevelWorld); };
    buttonEvent[401] = [this] { ShowNodeDetail(); };
    AddForNode({301}, [](const Node& node) { UIManager::OpenMenuUI(UIName::UI_OtherPlayerInfo_win, {node->userId}); });
    AddForNode({302, 611}, [this](const Node& node) { PreToRallyPoint(node); });
    AddForNode({303, 609, 710}, [this](const Node& node) { worldItem->OnScoutPlayer(*node->point); });
    AddForNode({304, 605, 606}, [](const Node& node) { ShowNodeMarch(Msg::MarchType::Battle, node); });
    AddForNode({394, 403, 404}, [](const Node& node) { ShowNodeMarch(Msg::MarchType::Collect, node); });
    AddForNode({307, 607, 708}, [this](const Node& node) { worldItem->GetGarrisonDetail(node->point, true, false); });
    AddForNode({502, 608, 709}, [this](const Node& node) { worldItem->GetGarrisonDetail(node->point, false, false); });
    AddForNode({308}, [](const Node& node) { UIManager::OpenMenuUI(UIName::UI_Transport, {node}); });
    AddKingOperate();
    AddStateOperate();
    AddMarchingLineOperate();
}

void WorldMapButtonEvent::AddKingOperate() {
    buttonEvent[603] = [] {
        Model<PlanetBattleModel>()->GetCastOfficeInfo(0);
        UIManager::OpenMenuUI(UIName::UI_PublicOffice);
    };
    buttonEvent[610] = [] {
        Model<PlanetBattleModel>()->GetCastleProtectorRight(+[] { UIManager::OpenMenuUI(UIName::UI_KingsRight); });
    };
    AddForNode({604}, [](const Node& node) {
        if (OvrenUtils::GetGameDataTypeById(node->type) == GameDataType::World_King)
            UIManager::OpenMenuUI(UIName::UI_PlanetFief);
        else
            UIManager::OpenMenuUI(UIName::UI_StarDefenseBase, {node});
    });
}

void WorldMapButtonEvent::AddStateOperate() {
    AddForNode({705}, [](const Node& node) { UIManager::OpenMenuUI(UIName::UI_StateCapitalInfo, {node}); });
    AddForNode({706, 707}, [this](const Node& node) {
        if (MayFightForState()) ShowNodeMarch(Msg::MarchType::Battle, node);
    });
    AddForNode({711}, [this](const Node& node) {
        if (MayFightForState()) PreToRallyPoint(node);
    });
    buttonEvent[712] = [this] {
        if (!worldItem->CurClickGrid) return;
        if (const auto node = WorldNodeCacheManager::Instance()->GetServerNodeData(*worldItem->CurClickGrid))
            UIManager::OpenMenuUI(UIName::UI_StateCapitalDetail, {node->cid});
    };
}

void WorldMapButtonEvent::AddMarchingLineOperate() {
    const auto add = [this](int id, auto action) {
        buttonEvent[id] = [action] {
            if (const auto road = MapCityMenuManager::Instance()->FollowMarchLine)
                action(*WorldMapManager::Instance(), road);
        };
    };
    add(801, [](WorldMapManager& world, const auto& road) { world.ShowMapButtonByPoint(*road->fromPoint, false); });
    add(802, [](WorldMapManager& world, const auto& road) { world.AutoFollowTroop(road); });
    add(803, [](WorldMapManager& world, const auto& road) { world.ShowMapButtonByPoint(*road->toPoint, false); });
}

void WorldMapButtonEvent::AddForNode(std::initializer_list<int> ids, const std::function<void(const Node&)>& action) {
    for (const int id : ids)
        buttonEvent[id] = [this, action] {
            if (const Node node = TappedNode()) action(node);
        };
}

Ref<Msg::WorldNodeData> WorldMapButtonEvent::TappedNode() const {
    const auto entity = worldItem->GetMapNodeDataByCurGrid();
    return entity ? entity->NodeData() : nullptr;
}

// ---- Nodes ----

void WorldMapButtonEvent::ShowNodeDetail() {
    if (!worldItem->CurClickGrid) return;
    const auto node = WorldNodeCacheManager::Instance()->GetServerNodeData(*worldItem->CurClickGrid);
    if (!node) return;
    const std::string_view window = DetailWindowOf(OvrenUtils::GetGameDataTypeById(node->type));
    if (!window.empty()) UIManager::OpenMenuUI(window, {node});
}

void WorldMapButtonEvent::ShowNodeMarch(Msg::MarchType marchType, const Node& node) {
    WorldMarchContainer::OnOpenWorldMarch({marchType, node});
}

void WorldMapButtonEvent::ChooseTileForAlliance() const {
    Model<AllianceModel>()->SetSelectMapGrid(worldItem->CurClickGrid);
    MapEffectManager::Instance()->ClearClickEffect();
}

void WorldMapButtonEvent::PutTerritoryBeacon() {
    ChooseTileForAlliance();
    if (const auto beacon = LeagueBuildingManager::Instance()->GetDataByID(TerritoryRules::kBeacon))
        UIManager::OpenPopupByName(UIName::UI_AlliancePlacingBulding_win, {beacon});
}

void WorldMapButtonEvent::ShowAllianceBuildMsg(const Node& node) {
    UIManager::OpenPopupByName(
        UIName::UI_AllianceBuildingDetail_win,
        {LeagueBuildingManager::Instance()->GetDataByID(node->cid), node->point, node->allianceId});
}

bool WorldMapButtonEvent::MayFightForState() const {
    if (worldItem->WorldGetDetail && worldItem->WorldGetDetail->canBattle) return true;
    UIManager::ShowNoticeByLangueKey("UI.StateNotApplied");
    return false;
}

void WorldMapButtonEvent::PreToRallyPoint(const Node& node) {
    if (!WorldMarchContainer::IsRally(/*showTips=*/true)) return;
    if (worldItem->IsAlreadRally()) return UIManager::ShowNoticeByLangueKey("Rally.AlreadyExist");
    if (worldItem->IsEmptyTroop()) WorldMarchContainer::OnRally(node);
}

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

// ---- Marches ----

std::string WorldMapButtonEvent::GetSelfMarchId() const {
    if (const auto troop = MapCityMenuManager::Instance()->FollowQueueTarget()) return troop->Road->marchId;
    const Node node = TappedNode();
    const auto record = node ? worldItem->GetSelfWorldMarchRecord(*node->point) : nullptr;
    return record ? record->id : "";
}

void WorldMapButtonEvent::MarchRetreat() {
    const std::string id = GetSelfMarchId();
    const auto record = id.empty() ? nullptr : worldItem->GetSelfWorldMarchRecord(id);
    if (!record) return;
    if (record->march_state == Msg::MarchState::March)
        return WorldDataManager::Instance()->InitMarchSpeedUp(id, MarchSpeed_Item_Retreat);
    if (record->march_state != Msg::MarchState::Occupy) return;
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::WorldMarchRetreat, Msg::C2SWorldMarchRetreat{.marchId = id, .item = MakeRef<Msg::ItemData>()},
        [](const Msg::S2CWorldMarch& answer) {
            if (answer.errorCode != 0) OvrenUtils::ErrorCodeShow(answer.errorCode);
        },
        /*isBlock=*/false);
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
