#include "world/menus/MenuCenter.h"

#include "alliance/kingdom/CastleLooks.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/CollectPoint.h"
#include "gds/LeagueBuilding.h"
#include "gds/MapBuildingType.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "world/features/favourites/CollectionMono.h"
#include "world/features/gathering/DepositWindow.h"
#include "world/map/WorldDataManager.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/MarchingQueue.h"

BIND(MenuCenter, cdTarget, levTarget, nameTarget, opTarget, cdText, levText, nameText, posText, remainText,
     collectImage, icoImage, OnCollection)

namespace {

std::string OwnerOf(const Msg::WorldNodeData& node) {
    return OvrenUtils::CovrtToALlName(node.allianceShortName, node.name);
}

}  // namespace

void MenuCenter::OnEnable() {
    OvrenEventManager::RegisterMessage(EventName::WorldCollectUpdate, this, &MenuCenter::handl);
}

void MenuCenter::OnDisable() {
    OvrenEventManager::UnRegisterMessage(EventName::WorldCollectUpdate, this, &MenuCenter::handl);
}

void MenuCenter::Clear() {
    node_ = nullptr;
    troop_ = nullptr;
    EmptyPoint = nullptr;
}

void MenuCenter::HideAreas() {
    for (const auto& area : {nameTarget, levTarget, opTarget, cdTarget}) area->SetActive(false);
}

void MenuCenter::SetTarget(const Ref<Msg::WorldNodeData>& node) {
    Clear();
    HideAreas();
    node_ = node;
    DataType = OvrenUtils::GetGameDataTypeById(node->type);
    nameTarget->SetActive(true);
    levTarget->SetActive(true);
    for (const auto& text : {cdText, remainText}) text->SetText("");
    ShowKind();
    if (node->userId != 0) nameText->SetText(OwnerOf(*node));
    levText->SetText(std::to_string(node->level));
    ShowPlace(*node->point);
}

void MenuCenter::ShowKind() {
    const auto showName = [this](const std::string& key) { nameText->SetText(LocalizationMgr::GetTextForKey(key)); };
    const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(node_->type);
    kind ? showName(kind->GetKey()) : nameText->SetText("");
    switch (DataType) {
        case GameDataType::Resource:
        case GameDataType::World_SuperResource:
            opTarget->SetActive(!node_->rssExhaustion);
            cdTarget->SetActive(node_->rssExhaustion);
            if (const auto deposit = CollectPointManager::Instance()->GetDataByID(node_->cid)) {
                icoImage->SetSprite(ResourceModel::GetResourceSprite(deposit->GetDropId()));
                showName(deposit->GetName());
            }
            break;
        case GameDataType::World_Alliance_1:
        case GameDataType::World_Alliance_2:
        case GameDataType::World_Alliance_3:
            levTarget->SetActive(false);
            if (const auto building = LeagueBuildingManager::Instance()->GetDataByID(node_->cid))
                showName(building->GetLeagueBuildingName());
            break;
        case GameDataType::World_State:
        case GameDataType::World_King:
        case GameDataType::World_Barrack:
            levTarget->SetActive(false);
            cdTarget->SetActive(true);
            if (!node_->allianceShortName.empty()) nameText->SetText(OwnerOf(*node_));
            break;
        default: break;
    }
}

void MenuCenter::SetTarget(const Handle<MarchingQueue>& troop) {
    Clear();
    HideAreas();
    troop_ = troop;
    nameTarget->SetActive(true);
    collectImage->Owner().SetActive(false);
    posText->SetText("");
    ShowTroop();
}

void MenuCenter::SetQueueTarget() {
    const auto owner = troop_->Exterior;
    nameText->SetText(owner ? OvrenUtils::CovrtToALlName(owner->allianceShortName, owner->userName) : "");
}

void MenuCenter::ShowTroop() {
    SetQueueTarget();
    if (!troop_->Exterior) {
        const Msg::WPoint tile = troop_->GetCurGrid();
        posText->SetText(OvrenUtils::GetPos(tile));
    } else if (const auto line = troop_->TimeLine()) {
        posText->SetText(*line);
    }
}

void MenuCenter::SetTargetEmpty(const Ref<Msg::WPoint>& point) {
    Clear();
    HideAreas();
    EmptyPoint = point;
    ShowPlace(*point);
}

void MenuCenter::ShowPlace(const Msg::WPoint& point) {
    posText->SetText(Word("UI.TileOfNode", {point.x, point.y}));
    handl();
}

void MenuCenter::FollowMarchLine(const Msg::MarchRoad& road) {
    Clear();
    HideAreas();
    collectImage->Owner().SetActive(false);
    if (road.marchState == Msg::MarchState::March) posText->SetText(LocalizationMgr::GetTextForKey("March.war"));
    if (road.marchState == Msg::MarchState::Return) posText->SetText(LocalizationMgr::GetTextForKey("March.return"));
}

// ---- The star ----

void MenuCenter::handl() {
    if (!collectImage || (!node_ && !EmptyPoint)) return;
    collectImage->Owner().SetActive(true);
    CollectionMono::ShowStar(collectImage, node_ ? *node_->point : *EmptyPoint);
}

void MenuCenter::OnCollection() {
    if (node_) return CollectionMono::OfferToKeep(node_);
    if (EmptyPoint) CollectionMono::OfferToKeep(EmptyPoint);
}

// ---- Timers ----

void MenuCenter::OnFrame() {
    constexpr float kOneLine = 60, kTwoLines = 106, kThreeLines = 150;
    const bool isMore = opTarget->IsActive() || cdTarget->IsActive();
    Owner().Rect()->SetHeight(isMore ? kThreeLines : nameTarget->IsActive() ? kTwoLines : kOneLine);
    if (troop_) return ShowTroop();
    if (!node_) return;
    if (!cdTarget->IsActive()) return ShowRemaining();
    node_->rssExhaustion ? RssResourceCD() : SetKingCD();
}

void MenuCenter::ShowRemaining() {
    if (const auto detail = Model<WorldItemModel>()->WorldGetDetail)
        remainText->SetText(OvrenUtils::GetStrForNumber(DepositWindow::LeftIn(*detail)));
}

void MenuCenter::RssResourceCD() {
    const int left = static_cast<int>(node_->timeLeft - OvrenUtils::GetCurrentSeverTime());
    cdText->SetText(LocalizationMgr::GetTextForKey("UI.SuperRescourseRecoverTime", {left}));
}

void MenuCenter::SetKingCD() {
    if (CastleRules::IsKnown(node_->state)) cdText->SetText(CastleLooks::PhaseText(*node_));
}
