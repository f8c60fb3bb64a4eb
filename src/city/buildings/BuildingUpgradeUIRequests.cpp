#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "city/buildings/BuildQueue.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/buildings/BuildingUpgradeUI.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/plain/PlainStage.h"
#include "city/screen/EffectModel.h"
#include "city/screen/LocalPopHintManager.h"
#include "city/screen/Purchase.h"
#include "core/AudioManager.h"
#include "events/tasks/TaskModel.h"
#include "gds/MainTask.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/BuffId.h"
#include "rules/ItemId.h"
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kLastPeacefulLevel = 8;   // level of the main ship; the next level ends the beginner's protection
constexpr double kSecondThought = 1.5;  // seconds after a tap on "finish now" in which "upgrade" ignores taps
// Seconds for which the window stays open after the work on a new building has begun, so that the player sees it.
constexpr double kSeeItBegin = 3;

const char* QuestionAbout(JobType::Id job) {
    switch (job) {
        case JobType::Training_Troop: return "Tips.BarracksSpeedUp";
        case JobType::Upgrading_Tech: return "Tips.ResearchSpeedUp";
        case JobType::Treatment: return "Tips.HospitalSpeedUp";
        default: return "Tips.BuildingSpeedup";
    }
}

// Returns whether this level has completed the task on the main screen, whose reward the player can collect now.
// Returns false for later levels, because players who go on building need the window.
bool CompletesTask(const Ovren::GDS::BuildingLevel& reached) {
    const auto task = Model<TaskModel>()->GetCityTaskTips();
    const auto row = task ? MainTaskManager::Instance()->GetDataByID(task->taskId) : nullptr;
    if (!row || task->state != TaskState::Done) return false;
    const TaskGoal goal(*row);
    if (goal.kind != TaskKindId::Build && goal.kind != TaskKindId::Upgrade) return false;
    const int wantedLevel = goal.kind == TaskKindId::Upgrade ? goal.Amount() : 1;
    return goal.parameters.at(0) == reached.GetType() && wantedLevel == reached.GetLevel();
}

void OfferSpeedUp(const JobOperation& job) {
    if (job.TimeLeft() <= 0) return UIManager::ShowNoticeByLangueKey("Tips.BuildingTroopCollect");
    UIManager::OpenConfirmPopupUI(
        {LocalizationMgr::GetTextForKey(QuestionAbout(job.jobType)), 0, LocalizationMgr::GetTextForKey("Btn.SpeedUp")},
        [block = job.blockId] { UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {block}); });
}

}  // namespace

// ---- The tap

void BuildingUpgradeUI::Upgrade(bool isInstant) {
    const double now = Clock::GameTime();
    if (!isInstant && now - lastInstantClick_ < kSecondThought) return;
    lastInstantClick_ = isInstant ? now : -kSecondThought;
    if (blockID == kShipBlock && !Model<BuildingInfoModel>()->CheckShipCanUpdrade())
        return UIManager::ShowNoticeByLangueKey("Warm.PlayerShipLevelIsServerLimit");
    if (isInstant) return UpgradeBtn(isInstant);
    switch (FindBuildQueue(nt)) {
        case BuildQueue::Free: return UpgradeBtn(isInstant);
        case BuildQueue::Full: return TellQueueIsFull();
        case BuildQueue::SecondNeverHired: return OfferSecondQueue("Tips.BuildingNumberFull");
        case BuildQueue::SecondLeavesTooEarly: return OfferSecondQueue("Tips.AdditionalQueues");
    }
}

// Orders the next level, after asking the player to confirm the price if needed. If a push brings this level while the
// confirmation is open, the price becomes -1, which closes the confirmation.
void BuildingUpgradeUI::UpgradeBtn(bool isInstant) {
    const auto price = [this, isInstant, asked = nextLevelData] {
        return asked == nextLevelData ? GetMoney(isInstant) : -1;
    };
    GetOrder().Offer({.price = {this, price},
                      .buy = {this, [this, isInstant] { CheckCreat(isInstant); }},
                      .texts = {.Desc = isInstant ? "" : LocalizationMgr::GetTextForKey("Tips.ResourseNotFull")}},
                     isInstant ? moneyNum : 0);
}

void BuildingUpgradeUI::OfferSecondQueue(const char* question) {
    UIManager::OpenConfirmPopupUI(
        {LocalizationMgr::GetTextForKey(question), 0, LocalizationMgr::GetTextForKey("Btn.Open")},
        [] { UIManager::OpenMenuUI(UIName::UI_OpenVipBuildingQueue_win); });
}

// ---- The request

bool BuildingUpgradeUI::IsCreate() const { return !Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockID); }

void BuildingUpgradeUI::CheckCreat(bool isInstant) {
    if (!IsCreate()) return UpgradeBuild(isInstant);
    const int block = Model<BuildingInfoModel>()->GetDefultSameBuildId(blockID);
    Send(Msg::CreateBuilding{.blockId = block, .buildId = buildingLevelId, .isInstant = isInstant},
         /*isBlockNow=*/false, std::bind_front(&OnCreated, Handle(this), blockID, nextLevelData, isInstant));
}

void BuildingUpgradeUI::UpgradeBuild(bool isInstant) {
    const char* warning = GetWarning();
    if (!warning) return SureToUpgradeBuild(isInstant);
    // The player has agreed to this price. If it changes while the warning is open, the player is asked again.
    const auto goOn = [this, isInstant, agreed = GetMoney(isInstant)] {
        Purchase{.price = {this, [this, isInstant] { return GetMoney(isInstant); }},
                 .buy = {this, [this, isInstant] { SureToUpgradeBuild(isInstant); }},
                 .isAsked = false}
            .Offer(agreed);
    };
    UIManager::OpenConfirmPopupUI({Word(warning)}, {this, goOn});
}

void BuildingUpgradeUI::SureToUpgradeBuild(bool isInstant) {
    const auto buildings = Model<BuildingInfoModel>();
    nt = Model<EffectModel>()->GetBuildTime(nextLevelData->GetCostTime_S());
    Send(Msg::UpgradeBuilding{.blockId = buildings->GetDefultSameBuildId(blockID), .isInstant = isInstant},
         /*isBlockNow=*/buildings->GetFreeSpeedUpTime() >= nt,
         [self = Handle(this), block = blockID, reached = nextLevelData, isInstant] {
             if (isInstant) return OnUpgradedNow(self, block, reached);
             if (self) self->CloseImmediate(false);
         });
}

// Returns a warning if a new player would lose a benefit by upgrading the main ship, otherwise nothing.
const char* BuildingUpgradeUI::GetWarning() const {
    if (blockID != kShipBlock) return nullptr;
    const int level = currentLevelData->GetLevel();
    if (level == kLastPeacefulLevel && Model<BuffModel>()->IsBuffExist(BuffId::BeginnersPeace))
        return "Tips.Shieldcancel";
    const bool endsMove = level + 1 == ServerConfigManager::Instance()->GetNoviceWarpjumpLevel() &&
                          Model<BagModel>()->GetBagInfoForId(ItemId::MoveBeginner)->count > 0;
    return endsMove ? "Tips.NoviceWarpjump" : nullptr;
}

// Sends an order. Until the window shows the next level, further taps are ignored: they would pay for a level whose
// price the player hasn't seen.
template <class Request>
void BuildingUpgradeUI::Send(const Request& request, bool isBlockNow, std::function<void()> done) {
    if (isWaiting_ || IsAskedTwice(request)) return;
    isWaiting_ = true;
    const auto agreed = [done = std::move(done), isInstant = request.isInstant, block = blockID,
                         level = nextLevelData->GetID()] {
        AudioManager::PlaySfx(isInstant ? AudioManager::BuildingFinished : AudioManager::WallUpgrade);
        isInstant ? Model<BuildingInfoModel>()->WhenListed(block, level, done) : done();
    };
    SendOrder(request, agreed, {this, [this] { isWaiting_ = false; }}, isBlockNow);
}

// ---- The answer

void BuildingUpgradeUI::OnCreated(Handle<BuildingUpgradeUI> self, int block, const BuildingRow& built, bool isInstant) {
    if (self) self->HidePreview();
    if (const auto city = CityManager::GetInstance(); city && isInstant)
        city->CreateBuilding(block, built, /*isCreate=*/true, /*isInstant=*/true);
    OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block);
    if (!self) return;
    if (isInstant) {
        self->isWaiting_ = false;
        return CompletesTask(*built) ? self->CloseImmediate(false) : self->InitData();
    }
    self->finishNowBtn->SetInteractable(false);
    self->startFinishBtn->SetInteractable(false);
    self->CallAfter(kSeeItBegin, [self] { self->CloseImmediate(false); });
}

void BuildingUpgradeUI::OnUpgradedNow(Handle<BuildingUpgradeUI> self, int block, const BuildingRow& reached) {
    const auto buildings = Model<BuildingInfoModel>();
    buildings->DoSameBuildAction(block, [&](int part) {
        if (const auto building = CityManager::FindBuilding(part))
            building->PlayWallInstantAnimation(reached->GetType());
    });
    const bool isShip = reached->GetType() == BuildType::Ship;
    if (isShip) buildings->ShipUpgrade();
    if (const auto hints = LocalPopHintManager::Instance()) hints->ShowArmyUpgradeUI(block);
    if (!self) return;
    self->isWaiting_ = false;
    const bool doesPlainGrow = isShip && PlainStage::BeginsWith(reached->GetLevel());
    doesPlainGrow || CompletesTask(*reached) ? self->CloseImmediate(false) : self->InitData();
}

// ---- A building that has to be higher first

Ref<JobOperation> BuildingUpgradeUI::FindPreBuildJob(int buildLevelId) {
    const int type = BuildingLevelManager::Instance()->GetDataByID(buildLevelId)->GetType();
    const auto buildings = Model<BuildingInfoModel>();
    const int block = buildings->GetBlockIdByType(type);
    return block > 0 ? Model<JobModel>()->GetJobOperationByBlockId(block) : buildings->GetCreatingJob(type);
}

void BuildingUpgradeUI::GoToPreBuild(int buildLevelId) {
    const auto job = FindPreBuildJob(buildLevelId);
    const auto city = CityManager::GetInstance();
    const auto land = city && job ? city->GetMainPlainLandByBlockId(job->blockId) : nullptr;
    if (land && land->FinishFreeJob()) return;  // as a tap on the building does
    if (job) return OfferSpeedUp(*job);
    UIManager::CloseAllUi();
    if (city) city->GoToPreBuild(buildLevelId);
}
