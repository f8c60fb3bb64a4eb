#include "city/scene/BuildingTips.h"

#include "alliance/members/AllianceModel.h"
#include "app/AppConfig.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BarrackBuild.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/OverScene.h"
#include "city/scene/ResourceBuild.h"
#include "city/screen/CityEntry.h"
#include "city/screen/OnlineRewardModel.h"
#include "city/tech/TechModel.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/Countdown.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "events/activities/ActivityModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(BuildingTips, buildName, buildMiniIcon, nameGo, processGo, timePlate, workMark, timeProgress, timerIcon, timerTxt,
     tips, resourceNum, overBuilding, beforeBuilding, ClickTips)

namespace {

constexpr float kMenuHeight = 170;    // height of the buttons at the lower edge of the screen, in canvas units
constexpr float kRoom = 430;          // least distance between equal icons of mines, in canvas units
constexpr float kLeftOfPlate = -85;   // place of a work's icon beside the time left, in canvas units
constexpr float kMergeTime = 0.2f;    // seconds until an icon has disappeared or come back
constexpr float kInvisible = 0.001f;  // a scale of 0 could not be inverted

int BuildTypeOn(int blockId) {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    return row ? row->GetType() : 0;
}

// Returns whether a tapped bubble with this content is updated later by its building. Other bubbles are updated right
// after the tap.
bool RefreshesLater(BuildTipsStatus status) {
    return status == BuildTipsStatus::CollectResource || status == BuildTipsStatus::FullCollectResource ||
           status == BuildTipsStatus::HelpOther || status == BuildTipsStatus::NeedHelp;
}

}  // namespace

void BuildingTips::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Open_BuildingUpgrade_UI, this, &BuildingTips::OpenUpgradeUI);
    OvrenEventManager::RegisterMessage(EventName::ShowCityUI, this, &BuildingTips::CloseUpgradeUI);
}

void BuildingTips::OpenUpgradeUI() {
    if (updatePositionFlag) Owner().SetActive(false);
}

void BuildingTips::CloseUpgradeUI() {
    if (updatePositionFlag) Owner().SetActive(true);
}

void BuildingTips::Recycle() {
    TipsStatus = BuildTipsStatus::None;
    updatePositionFlag = false;
    CancelAllCalls();
    HideProcessGo();
    HideTipsImage();
    resourceNum->Owner().SetActive(false);
    if (nameGo) nameGo->SetActive(false);
    Owner().SetActive(false);
}

// ---- The bubble's position

void BuildingTips::Follow(Vector3 position) {
    targetPosition = position;
    updatePositionFlag = true;
    CalPos();
}

// Moves the bubble with the building, except while a finger presses the screen. Otherwise the bubble would slip away
// from the finger, and the tap would be lost.
void BuildingTips::OnLateFrame() {
    if (!updatePositionFlag || Input::Current().IsTapping()) return;
    CalPos();
    ResizeIcon();
    // In a large city seen from afar, only the icon of the work is left.
    timePlate->SetActive(IsAtRing() || SignScale() == 1 || CityEntry::IsPlayerNew());
    workMark->Rect()->SetAnchoredPosition({timePlate->IsActive() ? kLeftOfPlate : 0, 0});
}

// Shrinks the icon while the camera is far away. If it also has no room beside the same icon over a neighbouring mine,
// it disappears.
void BuildingTips::ResizeIcon() {
    const float target = IsShownByNeighbour() ? 0 : 1, step = Clock::DeltaTime() / kMergeTime;
    iconShare_ = std::clamp(target, iconShare_ - step, iconShare_ + step);
    tips->Owner().SetLocalScale(Vector3(std::max(kInvisible, iconShare_ * SignScale())));
}

// Returns whether the icon lies in the screen, and not behind a button of the main screen.
bool BuildingTips::IsIconInSight() const {
    const Vector2 place(tips->Owner().Position());
    const auto group = Owner().GetComponent<CanvasGroup>();  // HiddenUnderButtons makes it see-through
    return tips->Owner().IsActive() && (!group || group->Alpha() == 1) && place.x > 0 && place.y > 0 &&
           place.x < Screen::Width() && place.y < Screen::Height();
}

// Returns whether a mine of the same kind nearby shows the same icon. A tap on any of these icons collects the output
// of all mines of this kind, so one of them is enough.
bool BuildingTips::IsShownByNeighbour() const {
    const CityManager* city = CityManager::GetInstance();
    if (!city || TipsStatus != BuildTipsStatus::CollectResource || CityEntry::IsPlayerNew() ||
        OvrenTaskManager::IsInGuide())
        return false;
    const float room = kRoom * UIManager::GetCanvas()->ScaleFactor();
    for (const auto& [block, other] : city->GetAllTips()) {
        if (block >= blockId) return false;
        if (other && other->TipsStatus == TipsStatus && other->IsIconInSight() &&
            other->tips->GetSprite() == tips->GetSprite() &&
            glm::distance(other->Owner().Position(), Owner().Position()) < room && !other->IsShownByNeighbour())
            return true;
    }
    return false;
}

// Returns whether the building's ring of buttons is open.
bool BuildingTips::IsAtRing() const {
    const CityManager* city = CityManager::GetInstance();
    const auto ring = city ? city->GetFanPopup() : nullptr;
    return ring && blockId > 0 && ring->IsShownAround(blockId);
}

// Places the bubble over the building, or at the building's ring of buttons if that is open.
void BuildingTips::CalPos() {
    if (IsAtRing())
        Owner().SetPosition(CityManager::GetInstance()->GetFanPopup()->Owner().Position());
    else
        PlaceOverScene(Owner(), targetPosition + overBuilding);
    if (IsShowingAmount()) KeepAboveMenu();
    if (nameGo && nameGo->IsActive()) PlaceOverScene(*nameGo, targetPosition + beforeBuilding);
}

// Moves a collected amount up if the buttons at the lower edge of the screen would cover it.
void BuildingTips::KeepAboveMenu() {
    const Vector3 place = Owner().Position();
    const float lowest = kMenuHeight * Owner().WorldScale().y;
    if (place.y > 0 && place.y < lowest) Owner().SetPosition({place.x, lowest, place.z});
}

// ---- The icon

void BuildingTips::SetIcon(const std::string& name) {
    tips->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_CityTips));
    tips->Owner().SetActive(true);
}

void BuildingTips::HideTipsImage() { tips->Owner().SetActive(false); }

void BuildingTips::AddIcon(int block, Vector3 position, int picture) {
    blockId = block;
    SetIcon(fmt::format("ballontips_{}", picture));
    Follow(position);
}

void BuildingTips::ShowIcon(int block, Vector3 position, int picture) {
    HideProcessGo();
    AddIcon(block, position, picture);
}

void BuildingTips::ShowMineIcon(int block, Vector3 position, const std::array<int, 4>& pictures) {
    const int type = BuildTypeOn(blockId = block);
    if (BuildType::IsMine(type)) ShowIcon(block, position, pictures[type - BuildType::Refined]);
}

void BuildingTips::ShowFreeUpTips() { SetIcon("ballontips_4"); }

void BuildingTips::ShowFinishTraining(int block, Vector3 position) {
    static constexpr int kPictures[] = {14, 15, 16, 17, 19};
    const int type = BuildTypeOn(block);
    ShowIcon(block, position, kPictures[BuildType::IsBarracks(type) ? type - BuildType::Assault : 0]);
}

void BuildingTips::ShowEventSquareTips(const std::string& icon, Vector3 position, int activity) {
    activityId = activity;
    SetIcon(icon);
    Follow(position);
}

void BuildingTips::ShowOnlineRewardGainTips(Vector3 position) {
    TipsStatus = BuildTipsStatus::OnlineRewardGain;
    ShowIcon(blockId, position, 34);
}

void BuildingTips::ShowAmount(int amount) {
    HideTipsImage();
    resourceNum->SetText(std::to_string(amount));
    resourceNum->Owner().SetActive(true);
}

bool BuildingTips::IsShowingAmount() const { return resourceNum->Owner().IsActive(); }

// ---- The progress

void BuildingTips::InitProgressData(int block, Vector3 position, const std::string& icon, int seconds) {
    blockId = block;
    needTime = seconds;
    StartProgress(position, icon, &BuildingTips::CalTime);
}

void BuildingTips::ShowOnlineRewardTime(Vector3 position, const std::string& icon) {
    StartProgress(position, icon, &BuildingTips::CalOnlineTime);
}

void BuildingTips::StartProgress(Vector3 position, const std::string& icon, void (BuildingTips::*tick)()) {
    timerIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(icon, AssetManager::Atlas_UI));
    HideTipsImage();
    processGo->SetActive(true);
    Follow(position);
    CancelCall(tick);
    CallEvery(1, tick, UntilNextSecond());
    (this->*tick)();
}

void BuildingTips::CalTime() {
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    if (!ShowTimeLeft(job ? job->TimeLeft() : 0, needTime)) CancelCall(&BuildingTips::CalTime);
}

void BuildingTips::CalOnlineTime() {
    const auto gifts = Model<OnlineRewardModel>();
    if (!ShowTimeLeft(gifts ? gifts->GetTimeLeft() : 0, gifts ? gifts->GetDuringTime() : 0))
        CancelCall(&BuildingTips::CalOnlineTime);
}

// Shows the time left and the progress. If no time is left, hides the progress and returns false.
bool BuildingTips::ShowTimeLeft(int64_t left, int whole) {
    if (left < 1) {
        HideProcessGo();
        return false;
    }
    const auto shown = static_cast<int>(std::min<int64_t>(left, whole));
    timeProgress->SetFillAmount(static_cast<float>(1 - static_cast<double>(shown) / std::max(1, whole)));
    timerTxt->SetText(OvrenUtils::GetHoursString(shown));
    return true;
}

// ---- The name

void BuildingTips::ShowBuildName(bool isShown, int block, Vector3 position) {
    blockId = block;
    targetPosition = position;
    if (!nameGo || nameGo->IsActive() == isShown) return;
    nameGo->SetActive(isShown);
    if (!isShown) {
        updatePositionFlag = tips->Owner().IsActive() || processGo->IsActive();
        return;
    }
    Follow(position);
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(block);
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    if (!type) return buildName->SetText("");
    // For the most important buildings, the name includes the level.
    const int id = type->GetID();
    const bool hasLevel = id == BuildType::Ship || id == BuildType::Bridge || id == BuildType::Monastery;
    const std::string name = Word(type->GetName());
    buildName->SetText(hasLevel ? Word("UI.LevelAndName", {Word("UI.Level", {row->GetLevel()}), name}) : name);
    FanPopup::ShowMiniIcon(*buildMiniIcon, type->GetSmallIcon());
}

// ---- The tap

void BuildingTips::ClickTips() {
    if (Model<BuildingInfoModel>()->IsSwapBuildingState) return;
    if (TipsStatus == BuildTipsStatus::FreeTime)
        AudioManager::PlaySfx(AudioManager::BtnNormalSound);
    else
        OvrenUtils::PlayClickPopSfx(blockId);
    RunAction();
    if (!RefreshesLater(TipsStatus)) OvrenEventManager::SendMessage(EventName::RefreshBuildTips, blockId);
}

void BuildingTips::RunAction() {
    using enum BuildTipsStatus;
    const auto building = CityManager::GetInstance()->GetBaseBuildForBlockId(blockId);
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    const auto open = [](std::string_view window, const Values& parameters = {}) {
        UIManager::OpenMenuUI(window, parameters);
    };
    switch (TipsStatus) {
        case FreeTime: return Model<BuildingInfoModel>()->InstantBuilding(blockId, nullptr);
        case FinishTrain: return Cast<BarrackBuild>(building)->GetNewTroops(/*isFromTips=*/true);
        case CollectResource:
        case FullCollectResource: return Cast<ResourceBuild>(building)->ClickCollect(/*isFromTips=*/true);
        case FinishHealing: return building->GainWoundedSoldiers(/*isFromTips=*/true);
        case FreeResearch:
            if (job) Model<TechModel>()->InstantUpgradingTech(job->id, blockId);
            return;
        case HelpOther: return Model<AllianceModel>()->AllianceHelpAll({});
        case NeedHelp:
            if (job && job->HelpId.empty()) AllianceModel::CallHelpForJob(blockId);
            return;
        case CheckIn: return open(UIName::UI_SignIn7Days_win, {blockId});
        case MonthlyCard:
            if (AppConfig::Instance()->OpenMonthCard) open(UIName::UI_MonthlyCard_win);
            return;
        case EventAct: return open(UIName::UI_Activity, {Model<ActivityModel>()->GroupOf(activityId), activityId});
        case WoundedSolider:
            AudioManager::PlaySfx(AudioManager::TREATMENT_SFX);
            return open(UIName::UI_BuildingTreatmentUI, {blockId});
        case Notice: return open(UIName::UI_NoticeInGame_win);
        case HeroArchaeology: open(UIName::UI_HeroExplore); return Recycle();
        case HeroOfficial: open(UIName::UI_HeroAppointment); return Recycle();
        case HeroRecall: open(UIName::UI_Gacha); return Recycle();
        case OnlineRewardGain: return open(UIName::UI_OnlineReward_fulltips);
        case AidEventHelp: return open(UIName::UI_AllianceEvent_win);
        case Burning:
            Model<BuildingInfoModel>()->ShowBridgeFire();
            open(UIName::UI_BuildingDefense, {blockId});
            return Recycle();
        default: return;
    }
}
