#include "city/buildings/BuildingInfoUI.h"

#include "city/buildings/BuildQueue.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/ChooseBuildingUI.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/CityManager.h"
#include "city/screen/EffectModel.h"
#include "city/tech/TechModel.h"
#include "city/troops/TroopModel.h"
#include "events/shop/VipModel.h"
#include "gds/Effect.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(BuildingInfoUI, icon, buildName, buildDesc, btnName, titles, scrollView, cancelUpgradeGo, moveGo, CannelBuild,
     MoveBuilding)

namespace {

constexpr int kPicturePixels = 512;

// For a kind of job: the caption of the button that cancels it, and the question that the button asks first. If the
// building has no job (Idle), the button tears it down.
struct Offer {
    JobType::Id job;
    const char *caption, *question;
};
constexpr Offer kOffers[] = {
    {JobType::Idle, "BTN.Dismantle", "Tips.DemolitionOfBuildings"},
    {JobType::Create_Build, "BTN.CancelBuild", "Tips.CancelUpBuilding"},
    {JobType::Upgrading_Build, "BTN.CancelUpgrade", "Tips.CancelUpBuilding"},
    {JobType::Upgrading_Tech, "Btn.CancelResearch", "Tips.CancelResearch"},
    {JobType::Destory_Build, "BTN.CancelDismantle", "Tips.CancelDemolitionBuilding"},
};

const Offer* OfferFor(JobType::Id job) {
    const auto found =
        std::find_if(std::begin(kOffers), std::end(kOffers), [&](const Offer& offer) { return offer.job == job; });
    return found == std::end(kOffers) ? nullptr : found;
}

void StopBuilding(int block, JobType::Id job) {
    const auto stopped = [block, job] {
        // A building whose first level was cancelled disappears. A cancelled upgrade leaves the building as it is.
        if (job == JobType::Create_Build) return Model<BuildingInfoModel>()->NotifyDestoryJobFinish(block);
        OvrenEventManager::SendMessage(EventName::RecycleTips, block);
        OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
    };
    const auto putBack = SetJobAside(block);
    SendOrder(Msg::CancelUpgradeBuilding{.blockId = block}, stopped, putBack);
}

// Returns whether a crew is free, as far as the client knows. A hired second crew counts even if its time is over,
// because the server decides.
bool HasFreeBuilders() {
    const bool hasOneCrew =
        Model<VipModel>()->GetVipLevel() < ServerConfigManager::Instance()->GetActivationSecondQueueLv() &&
        Model<BuildingInfoModel>()->GetSecondTeamTime() < 1;
    return Model<JobModel>()->GetBuildJobOperations().size() < (hasOneCrew ? 1 : 2);
}

// Returns whether the building is a clinic without which the city would have too few beds for all the wounded.
bool IsClinicNeeded(const Ovren::GDS::BuildingType& type, int block) {
    if (type.GetID() != BuildType::Medical || type.GetEffectShow().empty()) return false;
    const int beds = BuildingInfoModel::GetEffectValue(type.GetEffectShow().front(),
                                                       BlockButtonModel::GetBuildingOn(block)->GetEffect());
    const int wounded = TroopModel::CountOf(Model<TroopModel>()->GetWoundedSoiders());
    return wounded > Model<EffectModel>()->GetInjuredLimit() - beds;
}

}  // namespace

void BuildingInfoUI::InitUIData(const Values& parameters) {
    blockId = Model<BuildingInfoModel>()->GetDefultSameBuildId(parameters[0].As<int>());
    buildType = BuildingInfoModel::GetBuildingTypeForId(BlockButtonModel::GetBuildingOn(blockId)->GetType());
    buildDesc->SetText(LocalizationMgr::GetTextForKey(buildType->GetDes()));
    FollowBuilding();
    AddEventHandler(EventName::Refresh_CityProgress, &BuildingInfoUI::FollowBuilding);
}

// Updates the window when the building's job has ended. Closes it if the building has disappeared.
void BuildingInfoUI::FollowBuilding() {
    const auto row = BlockButtonModel::GetBuildingOn(blockId);
    if (!row || row->GetType() != buildType->GetID()) return CloseImmediate(false);
    buildName->SetText(Word("UI.NameAndLevel", {Word(buildType->GetName()), Word("UI.Level", {row->GetLevel()})}));
    icon->SetSprite(BuildingPicture(*buildType, row->GetLevel(), kPicturePixels));
    moveGo->SetActive(Model<BuildingInfoModel>()->CanSwapBuilding(blockId));
    InitJobData();
    ShowLevels();
}

void BuildingInfoUI::ShowLevels() {
    const auto& effects = buildType->GetEffectShow();
    for (size_t i = 0; i < titles.size(); ++i) {
        const auto effect =
            i < effects.size() && effects[i] > 0 ? EffectManager::Instance()->GetDataByID(effects[i]) : nullptr;
        titles[i]->Owner().SetActive(bool(effect));
        if (effect) titles[i]->SetText(LocalizationMgr::GetTextForKey(effect->GetName()));
    }
    FillCells(scrollView, Model<BuildingInfoModel>()->GetMoreBuildInfo(buildType->GetID(), blockId));
}

// ---- The button that cancels the building's job or tears the building down

void BuildingInfoUI::InitJobData() {
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    jobType = job ? job->jobType : JobType::Idle;
    const Offer* offer = OfferFor(jobType);
    const bool isOffered = offer && (job || buildType->GetCanRemove());
    cancelUpgradeGo->Owner().SetActive(isOffered);
    if (!isOffered) return;
    btnName->SetText(LocalizationMgr::GetTextForKey(offer->caption));
    UIManager::SetButtonInteractable(cancelUpgradeGo, job || HasFreeBuilders());
}

void BuildingInfoUI::CannelBuild() {
    const bool isClinic = buildType->GetID() == BuildType::Medical;
    if (jobType == JobType::Idle && !isClinic && !HasFreeBuilders())
        return UIManager::ShowNoticeByLangueKey("Tips.BuildingQueueFull");
    const auto word = [](const char* key) { return LocalizationMgr::GetTextForKey(key); };
    // If the job has ended while the confirmation was open, only closes this window and cancels nothing.
    const UIManager::Action confirm(
        this, [this, asked = jobType] { asked == jobType ? DismantleBuilding() : CloseImmediate(false); });
    const UIManager::Action cancel =
        jobType == JobType::Idle ? UIManager::Action() : UIManager::Action(this, &BuildingInfoUI::CloseCancle);
    const char* question = OfferFor(jobType)->question;
    if (jobType == JobType::Upgrading_Tech)
        return UIManager::OpenConfirmPopupWithTwoButtonUi(
            {word(question), word("Title.CancelResearch"), word("Btn.CancelResearch"), word("Btn.Cancel")}, confirm,
            cancel);
    if (jobType == JobType::Idle && IsClinicNeeded(*buildType, blockId)) question = "Tips.WoundedBattalion";
    UIManager::OpenConfirmPopupUI({word(question), 0, word("Btn.Confirm")}, confirm, cancel);
}

void BuildingInfoUI::DismantleBuilding() {
    CloseImmediate(false);
    switch (jobType) {
        case JobType::Idle: return Model<BuildingInfoModel>()->DestoryBuild(blockId, nullptr);
        case JobType::Upgrading_Tech: return Model<TechModel>()->CancelResearchTech();
        case JobType::Destory_Build: return Model<BuildingInfoModel>()->CancelDestoryBuild(blockId, nullptr);
        default: return StopBuilding(blockId, jobType);
    }
}

void BuildingInfoUI::CloseCancle() {
    CloseImmediate(false);
    const auto land = CityManager::FindLand(blockId);
    if (land)
        land->GuideClickBlock(
            land->GetObjectPosition(), [land] { land->ShowFanPopButton(); }, 1);
}

void BuildingInfoUI::MoveBuilding() {
    CloseImmediate(false);
    // A building that has just been torn down can't be moved.
    if (!Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId)) return;
    UIManager::OpenMenuUI(UIName::UI_BuildingMove_Tips, {MakeRef<CreateBuildingUIEntity>(blockId)});
}
