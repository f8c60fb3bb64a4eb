#include "alliance/war/rally/AssemblyUiInfo.h"

#include "alliance/members/AllianceModel.h"
#include "alliance/war/rally/AssemblyPlayerCell.h"
#include "alliance/war/rally/RallyTarget.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/MapRules.h"
#include "rules/MarchRules.h"
#include "social/chat/ChatModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/marches/DisbandItem.h"
#include "world/model/WorldItemModel.h"

BIND(AssemblyUiInfo, assemblyOperate, memOperate, playerScrollRect, titleText, OnMoveTo, ShareMsg, OnDisband, OnSpeedUp,
     OpenHelpDetail)

namespace {

constexpr int kTicksBetweenRequests = 5;
constexpr int kUsualSpeed = 10;
// Lowest rank in the alliance that may give orders to a garrison led by another player, except in a city.
constexpr int kLowestCommander = 3;
constexpr int kGarrisonHelp = 18, kRallyDetailHelp = 36;

}  // namespace

void AssemblyUiInfo::InitUIData(const Values& parameters) {
    assemblyOperate->marchType = parameters[0].As<Msg::MarchType>();
    assemblyOperate->rallyId = parameters[1].As<std::string>();
    InitUiInfo();
    InitDataInfo();
    if (!rallyInfo) return;
    InitView();
    assemblyOperate->ShowInfo(rallyInfo, marchs);
    FillCells(playerScrollRect, marchs);
}

void AssemblyUiInfo::InitUiInfo() {
    AddEventHandler(EventName::ShowRallyOpreate, &AssemblyUiInfo::ShowMemOperate);
    AddEventHandler(EventName::MarchRally_Update, &AssemblyUiInfo::RalyDetailUpdate);
    AddEventHandler(EventName::MarchRally_NeedUpdate, &AssemblyUiInfo::LateRequestDetail);
    OvrenTimeManager::Instance()->AddListener(this);
    assemblyOperate->selfPlayerId = Model<PlayerInfoModel>()->GetPlayerInfo()->uid;
    titleText->SetText(Word(assemblyOperate->IsGarrison() ? "Title.GarrisonDetail" : "Title.RallyDetail"));
    playerScrollRect->RegisterHandler({this, &AssemblyUiInfo::ShowItemData});
    playerScrollRect->onValueChanged.Add(this, &AssemblyUiInfo::FollowRow);
}

void AssemblyUiInfo::InitDataInfo() {
    const auto take = [this](const auto& detail) {
        if (!detail) return;
        rallyInfo = detail->rallyInfo;
        marchs = detail->marchs;
        std::ranges::stable_sort(marchs, {}, [](const auto& march) { return std::pair(march->endTime, march->uid); });
    };
    const auto world = Model<WorldItemModel>();
    assemblyOperate->IsGarrison() ? take(world->GarrisonDetail) : take(world->RallyDetail);
}

void AssemblyUiInfo::InitView() {
    InitPlayerState();
    InitShowDetail();
}

void AssemblyUiInfo::InitPlayerState() {
    using enum AssemblyOperate::Role;
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    const Msg::WPoint &home = *player->point, &place = *rallyInfo->toPoint;
    const bool leads = rallyInfo->captainUid != 0
                           ? rallyInfo->captainUid == player->uid
                           : rallyInfo->toType == MapRules::City && home.x == place.x && home.y == place.y;
    assemblyOperate->playerState = leads ? Leader : assemblyOperate->IsViewerAmong(marchs) ? Member : Outsider;
}

void AssemblyUiInfo::InitShowDetail() {
    AssemblyOperate& head = *assemblyOperate;
    const Msg::RallyBaseInfo& group = *rallyInfo;
    const bool isOutsider = head.playerState == AssemblyOperate::Role::Outsider;
    if (isOutsider && (head.IsGarrison() || group.State == AssemblyBaseOperate::kGathering)) {
        const bool isToBuilding = head.IsGarrison() && OvrenUtils::IsAllianceGameDataType(group.toType);
        const bool hasRoom = group.curCount != group.totalCount && group.curSoldier != group.totalSolider;
        const Msg::MarchBaseInfo offer{.fightPower = GetTime(isToBuilding ? *group.toPoint : *group.captainPoint),
                                       .uid = head.selfPlayerId,
                                       .marchId = head.rallyId,
                                       .state = hasRoom ? 1 : 0};
        marchs.insert(marchs.begin(), MakeRef<Msg::MarchBaseInfo>(offer));
    }
    head.IsCommand = head.IsGarrison() && head.playerState != AssemblyOperate::Role::Leader &&
                     group.toType != MapRules::City &&
                     Model<AllianceModel>()->GetAllianceInfo()->position >= kLowestCommander;
    head.showDetail = !isOutsider || head.IsCommand;
}

int AssemblyUiInfo::GetTime(const Msg::WPoint& tile) const {
    const int kind = assemblyOperate->IsGarrison() ? MarchRules::Reinforcing : MarchRules::Ordinary;
    const Msg::WPoint& home = *Model<PlayerInfoModel>()->GetPlayerInfo()->point;
    return MarchRules::Magnify(OvrenUtils::GetTimeInTwoPoint(home, tile, kUsualSpeed, kind), kind);
}

void AssemblyUiInfo::ShowItemData(Handle<BaseItemData> cell) {
    const auto row = Cast<AssemblyPlayerCell>(cell);
    if (!row) return;
    row->assemblyOperate = assemblyOperate;
    row->InitData(marchs.at(row->GetMyIndex()), rallyInfo);
}

// ---- Updates while the window is open

void AssemblyUiInfo::OvrenUpdate(float) {
    if (++lastRequestTime >= kTicksBetweenRequests) LateRequestDetail();
}

void AssemblyUiInfo::LateRequestDetail() {
    lastRequestTime = 0;
    const auto world = Model<WorldItemModel>();
    if (rallyInfo && assemblyOperate->IsGarrison())
        world->GetGarrisonDetail(rallyInfo->toPoint, /*joint=*/false, /*jUpdate=*/true);
    else if (!marchs.empty())
        world->GetRallyDetail(assemblyOperate->rallyId, /*joint=*/false, /*jUpdate=*/true);
}

void AssemblyUiInfo::RalyDetailUpdate() {
    InitDataInfo();
    if (!rallyInfo) return CloseImmediate(false);
    InitView();
    FillCells(playerScrollRect, marchs);
    FollowRow();
    assemblyOperate->UpdateCount(rallyInfo, marchs);
}

void AssemblyUiInfo::OnDestroy() {
    UIManager::DestroyWorldModel();
    BaseUI::OnDestroy();
}

// ---- Taps on members and buttons

void AssemblyUiInfo::ShowMemOperate(const Value& row) {
    if (row.Is<Handle<AssemblyPlayerCell>>())
        memOperate->ShowMemOperate(assemblyOperate->marchType, row.As<Handle<AssemblyPlayerCell>>());
}

void AssemblyUiInfo::FollowRow() {
    if (memOperate->Owner().IsActive()) memOperate->FollowRow(*playerScrollRect);
}

void AssemblyUiInfo::OnPointerClick(const PointerEvent& event) {
    if (memOperate->Owner().IsActive()) memOperate->OnPointerClick(event);
}

void AssemblyUiInfo::OnMoveTo() {
    const bool isToHost = assemblyOperate->IsGarrison() && rallyInfo->captainPoint;
    OvrenUtils::CheckPointOfWorldMap(isToHost ? *rallyInfo->captainPoint : *rallyInfo->toPoint);
}

void AssemblyUiInfo::OnSpeedUp() {
    const auto own = Model<WorldItemModel>()->GetSelfWorldMarchRecord(rallyInfo->ownerId);
    if (!own) return;
    WorldDataManager::Instance()->InitMarchSpeedUp(own->captainMarchId.empty() ? own->id : own->captainMarchId, own,
                                                   MarchSpeed_Item_Marching);
}

void AssemblyUiInfo::OpenHelpDetail() { OpenHelp(assemblyOperate->IsGarrison() ? kGarrisonHelp : kRallyDetailHelp); }

void AssemblyUiInfo::ShareMsg() {
    const auto chat = Model<ChatModel>();
    if (!chat) return;
    Msg::MsgContentAllianceRally call{.RallyType = RallyTarget::KindOf(rallyInfo->toType),
                                      .MapType = rallyInfo->toType,
                                      .Cid = rallyInfo->toCid,
                                      .MarchId = assemblyOperate->rallyId,
                                      .AttackName = rallyInfo->captainName,
                                      .AttackAllianceShortName = Model<AllianceModel>()->GetAllianceInfo()->shortName,
                                      .DefenceName = rallyInfo->toName,
                                      .DefenceAllianceShortName = rallyInfo->allianceName,
                                      .X = rallyInfo->toPoint->x,
                                      .Y = rallyInfo->toPoint->y};
    if (assemblyOperate->IsGarrison()) std::swap(call.AttackAllianceShortName, call.DefenceAllianceShortName);
    chat->Share(ChatChannelType::ChatTypeAlliance,
                {.MsgType = ChatContentType::ChatAssembly, .RallyMsg = MakeRef<Msg::MsgContentAllianceRally>(call)});
}

// ---- Disbanding the rally

void AssemblyUiInfo::OnDisband() {
    if (const auto item = DisbandItem::Find()) item->AskToUse({this, &AssemblyUiInfo::SureToRallyDisband});
}

void AssemblyUiInfo::SureToRallyDisband() {
    CloseImmediate(false);
    Model<WorldItemModel>()->OnRallyDisband(assemblyOperate->rallyId);
}
