#include "city/scene/BuildingTips.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/OverScene.h"
#include "city/screen/OnlineRewardModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(BuildingTips, iconGo, processGo, tipsImage, timeProgress, timerIcon, timeText, resourceNum, ClickTips)

namespace {

constexpr const char* kAtlas = "city_tips";

std::function<void(int)> Opens(std::string_view window) {
    return [window](int block) { UIManager::OpenMenuUI(window, {block}); };
}

using BubbleActions = std::map<BuildTipsStatus, std::function<void(int)>>;
BubbleActions& ActionsOfBubbles() {
    static BubbleActions actions = {
        {BuildTipsStatus::FreeTime, [](int block) { Model<BuildingInfoModel>()->InstantBuilding(block, nullptr); }},
        {BuildTipsStatus::CollectResource, [](int block) { Model<ResourceModel>()->ClickCollect(block); }},
        {BuildTipsStatus::FullCollectResource, [](int block) { Model<ResourceModel>()->ClickCollect(block); }},
        {BuildTipsStatus::Burning,
         [](int block) {
             Model<BuildingInfoModel>()->ShowBridgeFire();
             UIManager::OpenMenuUI(UIName::UI_BuildingDefense, {block});
         }},
        {BuildTipsStatus::CheckIn, Opens(UIName::UI_SignIn7Days_win)},
        {BuildTipsStatus::MonthlyCard, Opens(UIName::UI_MonthlyCard_win)},
        {BuildTipsStatus::Notice, Opens(UIName::UI_NoticeInGame_win)},
        {BuildTipsStatus::WoundedSolider, Opens(UIName::UI_BuildingTreatmentUI)},
        {BuildTipsStatus::HeroArchaeology, Opens(UIName::UI_HeroExplore)},
        {BuildTipsStatus::HeroOfficial, Opens(UIName::UI_HeroAppointment)},
        {BuildTipsStatus::HeroRecall, Opens(UIName::UI_Gacha)},
        {BuildTipsStatus::AidEventHelp, Opens(UIName::UI_AllianceEvent_win)},
    };
    return actions;
}

// The picture of a bubble; some kinds have one for each type of building.
int PictureOf(BuildTipsStatus status, int buildType) {
    const auto ofMine = [&](int energy, int metal, int adamantium, int psychic) {
        const int pictures[] = {energy, metal, adamantium, psychic};
        return buildType >= BuildType::Refined && buildType <= BuildType::PowerPlant
                   ? pictures[buildType - BuildType::Refined]
                   : energy;
    };
    switch (status) {
        case BuildTipsStatus::FreeTime:
        case BuildTipsStatus::FreeResearch: return 4;
        case BuildTipsStatus::FinishTrain: return buildType == BuildType::Auxiliary ? 19 : buildType + 2;
        case BuildTipsStatus::CollectResource: return ofMine(6, 5, 7, 8);
        case BuildTipsStatus::FullCollectResource: return ofMine(10, 9, 11, 12);
        case BuildTipsStatus::FinishHealing: return 1;
        case BuildTipsStatus::HelpOther: return 2;
        case BuildTipsStatus::NeedHelp: return 3;
        case BuildTipsStatus::CheckIn:
        case BuildTipsStatus::Notice: return 21;
        case BuildTipsStatus::MonthlyCard: return 24;
        case BuildTipsStatus::EventAct: return 26;
        case BuildTipsStatus::WoundedSolider: return 38;
        case BuildTipsStatus::HeroArchaeology: return 39;
        case BuildTipsStatus::HeroOfficial: return 40;
        case BuildTipsStatus::AidEventHelp: return 41;
        case BuildTipsStatus::HeroRecall: return 42;
        case BuildTipsStatus::Burning: return 43;
        case BuildTipsStatus::OnlineRewardGain: return 34;
        default: return 0;
    }
}

const char* IconOf(JobType job) {
    switch (job) {
        case JobType::Training_Troop:
        case JobType::Treatment: return "Small_queuerecruit";
        case JobType::Upgrading_Tech: return "Small_queueResearch";
        default: return "Small_queueupgrade";
    }
}

// These look again at their bubble themselves, when their answer has come.
bool RefreshesLater(BuildTipsStatus status) {
    return status == BuildTipsStatus::CollectResource || status == BuildTipsStatus::FullCollectResource ||
           status == BuildTipsStatus::HelpOther || status == BuildTipsStatus::NeedHelp;
}

}  // namespace

void BuildingTips::SetAction(BuildTipsStatus status, std::function<void(int)> action) {
    ActionsOfBubbles()[status] = std::move(action);
}

bool BuildingTips::HasAction(BuildTipsStatus status) { return ActionsOfBubbles().contains(status); }

void BuildingTips::Init(int blockId, Vector3 place) {
    blockId_ = blockId;
    place_ = place;
    resourceNum->Owner().SetActive(false);
}

void BuildingTips::Show(BuildTipsStatus status) {
    status_ = status;
    Owner().SetActive(status != BuildTipsStatus::None);
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId_);
    const int picture = PictureOf(status, row ? row->GetType() : 0);
    iconGo->SetActive(picture > 0);
    if (picture > 0)
        tipsImage->SetSprite(
            AssetManager::Instance()->LoadSpriteFromAtlas("ballontips_" + std::to_string(picture), kAtlas));
    RefreshProgress();
}

void BuildingTips::ClickTips() {
    if (Model<BuildingInfoModel>()->IsSwapBuildingState) return;
    const BuildTipsStatus clicked = status_;
    const int block = blockId_;
    if (clicked == BuildTipsStatus::FreeTime)
        AudioManager::PlaySfx(AudioManager::BtnNormalSound);
    else
        OvrenUtils::PlayClickPopSfx(block);
    if (const auto building = CityManager::GetInstance()->GetBaseBuildForBlockId(block))
        building->OnTipsClicked(clicked);
    const auto action = ActionsOfBubbles().find(clicked);
    if (action != ActionsOfBubbles().end()) action->second(block);
    if (!RefreshesLater(clicked)) OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block);
}

void BuildingTips::ShowAmount(int amount) {
    iconGo->SetActive(false);
    resourceNum->SetText(fmt::format("+{}", amount));
    resourceNum->Owner().SetActive(true);
}

bool BuildingTips::IsShowingAmount() const { return resourceNum->Owner().IsActive(); }
Vector3 BuildingTips::IconPosition() const { return iconGo->Position(); }

// What goes on in the building, or the way of the next gift.
BuildingTips::Work BuildingTips::FindWork() const {
    if (status_ == BuildTipsStatus::OnlineRewardGain) {
        const auto gifts = Model<OnlineRewardModel>();
        return {gifts->GetTimeLeft(), gifts->GetDuringTime(), "Small_queueOnlineReward"};
    }
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId_);
    if (!job) return {};
    return {job->EndTime() - OvrenUtils::GetCurrentSeverTime(), job->preNeedTime > 0 ? job->preNeedTime : job->needTime,
            IconOf(job->jobType)};
}

void BuildingTips::RefreshProgress() {
    const Work work = FindWork();
    processGo->SetActive(work.left > 0);
    if (status_ == BuildTipsStatus::OnlineRewardGain) iconGo->SetActive(work.left <= 0);
    if (work.left <= 0) return;
    timeProgress->SetFillAmount(1 - static_cast<float>(work.left) / static_cast<float>(std::max(1, work.whole)));
    timeText->SetText(OvrenUtils::GetHoursString(static_cast<int>(work.left), true));
    if (std::exchange(shownIcon_, work.icon) != work.icon)
        timerIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(work.icon, AssetManager::Atlas_UI));
}

// It makes room for the ring of buttons, and comes along with it.
void BuildingTips::OnLateFrame() {
    if (const auto ring = FanPopup::ShownAround(blockId_))
        Owner().SetPosition(ring->Owner().Position());
    else
        PlaceOverScene(Owner(), place_);
    RefreshProgress();
}
