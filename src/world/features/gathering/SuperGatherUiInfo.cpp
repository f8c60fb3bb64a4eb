/*
 * Shows who holds a great deposit and which marches gather there, and lets the player send,
 * inspect or recall a march. ShowNode subscribes to the events and fills the window. Each
 * NodeDetail_Update then runs ShowSuperGatherDetail again, which stores the marches in marches_
 * and picks one of two layouts for the right part. The scroll list hands its cells to InitRow,
 * which reads marches_ by index, so the marches have to be stored before the cells are filled.
 * Between updates, OnFrame raises the amounts in the rows and the slider.
 */
#include "world/features/gathering/SuperGatherUiInfo.h"

#include "alliance/members/AllianceModel.h"
#include "alliance/members/HallNotice.h"
#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/CollectPoint.h"
#include "gds/MapModelConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "rules/BuildType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

BIND(GatherTroopCell, faceImage, nameText, fightText, opearteGo, detailGo, OnBack, OnShowOperate, OnShowTroopDetail)
BIND(SuperGatherUiInfo, rightGo1, rightGo2, rightSelfGo, occupyButton, operateGo, rightExitGatherButton,
     gatherButtonTipText, rightTipText, armyScroll, OnGatherResouce, OnSetAllianceBuilding, OnSpeedUp, OpenHelpUI,
     OnBack, OnMarchInfo)

static constexpr int kGreatDepositHelp = 44, kGreatDepositViewSize = 3, kTerritoryPage = 2;

static bool IsPlayersMarch(const Ref<Msg::SuperCollectMarch>& march) {
    return Model<PlayerInfoModel>()->IsMe(march->marchBase->uid);
}

// ---- A row ----

void GatherTroopCell::ChangeData(int, const Value&) { handlerItemData(Handle<BaseItemData>(this)); }

// The player's own march gets a green name and the operate button, an ally's march gets the detail
// button, and a march of another alliance gets neither. The player's uid alone doesn't make a
// march an own one: its alliance id must match too.
void GatherTroopCell::InitData(const Ref<Msg::SuperCollectMarch>& info, const Msg::AllianceInfo& allianceInfo,
                               double collectTime) {
    collect = info;
    IsSelfAlliance = allianceInfo.allianceId == info->allianceid;
    const bool isOwn = IsSelfAlliance && IsPlayersMarch(info);
    const std::string name = OvrenUtils::CovrtToALlName(info->allinaceShortName, info->marchBase->name);
    RoleModel::SetHeadImage(faceImage, info->marchBase->headId);
    nameText->SetText(isOwn ? fmt::format("<color=#00FF00>{0}</color>", name) : name);
    opearteGo->SetActive(isOwn);
    detailGo->SetActive(IsSelfAlliance && !isOwn);
    // ShowProcess reads collect and IsSelfAlliance and returns early without them, so both are set
    // above.
    IsSelfAlliance ? ShowProcess(collectTime) : fightText->SetText("????");
}

void GatherTroopCell::ShowProcess(double collectTime) {
    if (!IsSelfAlliance || !collect) return;
    // The load is the amount from the server plus what GatheredIn derives from time and speed,
    // capped at what the march can carry. With 900 + 200 and a limit of 1000, the row shows 1000
    // of 1000.
    const int64_t carried = collect->collectResource + DepositWindow::GatheredIn(collectTime, collect->collectSpeed);
    fightText->SetText(Word("UI.GatherDetailsProgress",
                            {std::min(carried, collect->canCollectResource), collect->canCollectResource}));
}

void GatherTroopCell::OnBack() {
    // The id is copied into the callback, so a confirmation recalls the march the player asked
    // about, even if this cell shows another one by then.
    UIManager::OpenConfirmPopupUI({Word("Garrison.GoBackTips"), 0}, [id = collect->marchBase->marchId] {
        Model<WorldItemModel>()->OnMarchRetreat(id, 0);
    });
}

void GatherTroopCell::OnShowOperate() { OvrenEventManager::SendMessage(EventName::ShowRallyOpreate, this); }

void GatherTroopCell::OnShowTroopDetail() {
    Model<WorldItemModel>()->OnGetTroopDetail(collect->marchBase->marchId, true);
}

// ---- The window ----

void SuperGatherUiInfo::ShowNode() {
    AddEventHandler(EventName::ShowRallyOpreate, &SuperGatherUiInfo::ShowMemOperate);
    AddEventHandler(EventName::NodeDetail_Update, &SuperGatherUiInfo::ShowSuperGatherDetail);
    AddEventHandler(EventName::BackItem_UseSuc, &SuperGatherUiInfo::OnMarchItemUsed);
    // Has to come before the first fill, because the cells reach InitRow through this handler.
    armyScroll->RegisterHandler({this, &SuperGatherUiInfo::InitRow});
    ShowSuperGatherDetail();
    ShowLeftDetail();
}

void SuperGatherUiInfo::OnResume() {
    DepositWindow::OnResume();
    if (bTroopIn) InitOwnerBuff();
}

void SuperGatherUiInfo::ShowLeftDetail() {
    ShowTitle();
    const auto deposit = CollectPointManager::Instance()->GetDataByID(nodeData->cid);
    const auto look = deposit ? MapModelConfigManager::Instance()->GetDataByID(deposit->GetMapModel()) : nullptr;
    // If the deposit or its model has no row in the tables, the title stays and no model is shown.
    if (!look) return;
    UIManager::ShowWorldModel(nodeData->rssExhaustion ? look->GetModelNew() : look->GetModel(),
                              AssetManager::Art_WorldResource_Path, kGreatDepositViewSize);
}

void SuperGatherUiInfo::ShowSuperGatherDetail() {
    const auto* detail = Detail();
    if (!detail) return;
    const auto& tags = detail->allianceShortName;
    ShowFacts(*detail);
    std::string holders;
    for (const auto& tag : tags) holders += (holders.empty() ? "" : "\n") + tag;
    ownNameText->SetText(tags.empty() ? Word("UI.NoBelonged") : holders);
    if (tags.empty()) taxText->SetText("0%");

    marches_ = detail->march;
    // Only ShowRightState2 can set this to true. Without the reset, a switch to the first layout
    // would keep the old value.
    bTroopIn = false;
    const bool isOurs = std::ranges::count(tags, Model<AllianceModel>()->GetAllianceInfo()->shortName) > 0;
    const Holder holder = tags.empty() ? Holder::Nobody : isOurs ? Holder::OwnAlliance : Holder::Others;
    // The second layout needs both a holder and at least one march. A deposit that the player's
    // alliance holds without any march there gets the first one, with the gather button or the
    // recovery countdown.
    tags.empty() || marches_.empty() ? ShowRightState1(holder) : ShowRightState2(holder);

    if (!bTroopIn) return HideOwnProgress();
    gatherProcessSlider->Owner().SetActive(true);
    // Starts empty; OnFrame sets the real share.
    gatherProcessSlider->SetValue(0);
    InitOwnerBuff();
}

void SuperGatherUiInfo::ShowRightState1(Holder holder) {
    recovery_ = Countdown::Until(Detail()->collectCD);
    const bool isRecovering = holder == Holder::OwnAlliance && !recovery_.IsOver();
    rightGo1->SetActive(true);
    rightGo2->SetActive(false);
    occupyButton->SetActive(holder == Holder::Nobody);
    gatherButton->Owner().SetActive(holder == Holder::OwnAlliance && !isRecovering);
    gatherButtonTipText->SetText(holder == Holder::Nobody   ? Word("UI.SuperCollectionNotOccupied")
                                 : holder == Holder::Others ? Word("UI.SuperCollectionOccupation")
                                                            : "");
    // Removing the listener first keeps repeated updates from adding the window twice, and ends
    // the countdown when the deposit is no longer recovering.
    OvrenTimeManager::Instance()->RemoveListener(this);
    if (isRecovering) OvrenTimeManager::Instance()->AddListener(this);
    ShowItemList();
}

void SuperGatherUiInfo::ShowRightState2(Holder holder) {
    const bool isOurs = holder == Holder::OwnAlliance;
    const auto own = std::ranges::find_if(marches_, IsPlayersMarch);
    // The player's march counts only while the own alliance is among the holders. Otherwise record
    // is null and the exit button is grey.
    bTroopIn = isOurs && own != marches_.end();
    record = bTroopIn ? Model<WorldItemModel>()->GetSelfWorldMarchRecord((*own)->marchBase->marchId) : nullptr;
    rightGo1->SetActive(false);
    rightGo2->SetActive(true);
    rightSelfGo->SetActive(isOurs);
    rightTipText->Owner().SetActive(!isOurs);
    rightTipText->SetText(Word("UI.OtherAlliancesGathering", {nodeData->allianceShortName}));
    UIManager::SetButtonInteractableWithGray(rightExitGatherButton, bTroopIn);
    operateGo->SetActive(false);  // closes a row's menu, because the row may now show another march
    // Emptied before the fill, because InitRow collects the rows again.
    gatherTroops.clear();
    FillCells(armyScroll, marches_);
}

void SuperGatherUiInfo::InitRow(Handle<BaseItemData> cell) {
    const auto row = Cast<GatherTroopCell>(cell);
    row->InitData(marches_.at(row->GetMyIndex()), *Model<AllianceModel>()->GetAllianceInfo(), CollectTime());
    // The list can hand over the same cell again with another index. A second entry would make
    // OnFrame update that row twice.
    if (std::ranges::find(gatherTroops, row) == gatherTroops.end()) gatherTroops.push_back(row);
}

void SuperGatherUiInfo::OnFrame() {
    const auto* detail = Detail();
    if (!detail || detail->march.empty()) return;
    // Read once, so that the total, the rows and the slider of a frame all refer to the same
    // moment.
    const double collectTime = CollectTime();
    ShowGathered(GatheredIn(collectTime, detail->totalCollectSpeed));
    UpdateBuffTime();
    for (const auto& row : gatherTroops)
        if (row) row->ShowProcess(collectTime);
    // The slider uses the player's own speed and limit, while ShowGathered above uses the speed of
    // all marches together.
    const int64_t carried = detail->collectResource + GatheredIn(collectTime, detail->collectSpeed);
    if (bTroopIn) ProcessSlider(std::min(carried, detail->canCollectResource), detail->canCollectResource);
}

void SuperGatherUiInfo::OvrenUpdate(float) {
    const int left = recovery_.Left();
    gatherButtonTipText->SetText(left > 0 ? Word("UI.SuperCollectionRecovery", {OvrenUtils::GetHoursString(left)})
                                          : "");
    if (!recovery_.IsPast()) return;
    // Stops listening before asking for new details, so that the next ticks don't send the request
    // again.
    OvrenTimeManager::Instance()->RemoveListener(this);
    Model<WorldItemModel>()->SetGetWorldDetail(nodeData->point->x, nodeData->point->y);
}

// ---- The menu of the player's own row ----

void SuperGatherUiInfo::ShowMemOperate(const Value& row) {
    SelfTroopCell = row.Maybe<Handle<GatherTroopCell>>();
    if (!SelfTroopCell) return;
    Vector3 place = operateGo->Position();
    // Only the height follows the row; the menu keeps its horizontal place.
    place.y = SelfTroopCell->Owner().Position().y;
    operateGo->SetPosition(place);
    operateGo->SetActive(true);
}

void SuperGatherUiInfo::OnPointerClick(const PointerEvent& event) {
    // A click that hits no object closes the menu too.
    if (!event.target || !event.target->IsInside(*operateGo)) operateGo->SetActive(false);
}

void SuperGatherUiInfo::OnBack() {
    operateGo->SetActive(false);
    if (SelfTroopCell) SelfTroopCell->OnBack();
}

void SuperGatherUiInfo::OnMarchInfo() {
    operateGo->SetActive(false);
    if (SelfTroopCell) SelfTroopCell->OnShowTroopDetail();
}

// ---- Buttons ----

void SuperGatherUiInfo::OnGatherResouce() {
    WorldMarchContainer::OnOpenWorldMarch({Msg::MarchType::Collect, nodeData});
}

// The order of the checks decides what stays open: without the WarShip building the method returns
// before it closes the window, but a player without an alliance gets the notice after the window
// has closed.
void SuperGatherUiInfo::OnSetAllianceBuilding() {
    if (!Model<BuildingInfoModel>()->GetBuildingDataForType(BuildType::WarShip)) return TellHallIsMissing();
    CloseImmediate(false);
    if (!Model<AllianceModel>()->IsInAlliance()) return UIManager::ShowNoticeByLangueKey("UI.RoleNotJoinLeague");
    const auto alliance = Model<AllianceModel>();
    // The second argument is 1 if the alliance has any territory, such as 3, and 0 if it has none.
    alliance->OpenAllianceController(kTerritoryPage, alliance->GetAllianceInfo()->territoryCount != 0 ? 1 : 0);
    alliance->SetSelectMapGrid(nodeData->point);
}

void SuperGatherUiInfo::OpenHelpUI() { OpenHelp(kGreatDepositHelp); }
