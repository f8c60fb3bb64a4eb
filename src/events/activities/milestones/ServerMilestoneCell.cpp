/*
 * Draws one milestone from two sources: the table row, which gives the fixed texts and pictures,
 * and the model's live object, which gives state, progress and reward. ChangeData sets both and
 * draws everything; after that, messages from the model run UpdateState again, and the time
 * listener refreshes the remaining time. MilestoneData is set whenever milepost is, so the methods
 * check only milepost.
 */
#include "events/activities/milestones/ServerMilestoneCell.h"

#include "city/bag/BagModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "rules/MilestoneUnlock.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ServerMilestoneCell, titleText, desText, processText, sliderText, completeText, remainTime, awardDesText,
     unlockText, bgImage, awardImage, awardBgImage, unlockImage, progrecessSlider, notCompleteGo, firstGo, lookGo,
     rightGo, wrongGo, unlockGo, effectTrans, bgImages, awardGo, getGo, claimGo, button, OnShowRank)

void ServerMilestoneCell::OnCreate() {
    bgImages.push_back(bgImage);
    OvrenEventManager::RegisterMessage(EventName::MilestoneList_Update, this, &ServerMilestoneCell::UpdateState);
    OvrenEventManager::RegisterMessage(EventName::Milestone_UpdateState, this, &ServerMilestoneCell::OnStateChanged);
    OvrenTimeManager::Instance()->AddListener(this);
}

void ServerMilestoneCell::ChangeData(int /*index*/, const Value& item) {
    milepost = item.Maybe<Ref<Ovren::GDS::Milepost>>();
    // Without a row the old look stays, but later messages are ignored and OvrenUpdate hides the
    // remaining time.
    if (!milepost) return;
    MilestoneData = Model<MilestoneModel>()->GetMilestoneData(milepost->GetId(), true);
    ShowGoal();
    UpdateState();
}

void ServerMilestoneCell::ShowGoal() {
    titleText->SetText(Word(milepost->GetShowTitle()));
    if (milepost->GetIcon() != "na")
        bgImage->SetSprite(
            AssetManager::Instance()->LoadSpriteFromAtlas(milepost->GetIcon(), AssetManager::Atlas_Milestone));
    desText->SetText(MilestoneModel::GetMilestoneDes(milepost));
    unlockGo->SetActive(milepost->GetUnlockFunction() != MilestoneUnlock::Nothing);
    unlockText->SetText(MilestoneModel::GetMileUnlock(milepost));
    const auto unlock = MilestoneModel::GetMileUnlockImage(milepost);
    unlockImage->Owner().SetActive(bool(unlock));
    unlockImage->SetSprite(unlock);
}

// Several reward counts mean one for each rank, as in 500, 300 and 100, so alliances compete. A
// single count means a goal without ranks.
bool ServerMilestoneCell::IsRanked() const { return milepost->GetDoneRewardCount().size() > 1; }

void ServerMilestoneCell::OnStateChanged(const Value& id) {
    if (milepost && id.As<int>() == milepost->GetId()) UpdateState();
}

void ServerMilestoneCell::UpdateState() {
    if (!milepost) return;
    const AwardState state = MilestoneData->AState;
    lookGo->SetActive(state != AwardState::notopen && IsRanked());
    notCompleteGo->SetActive(state == AwardState::unComplete && !IsRanked());
    // Grey stands for not open, darkened for over. White has to be set again because the cell may
    // be given another milestone.
    for (const auto& image : bgImages) {
        UIManager::SetImageGray(image, state == AwardState::notopen);
        image->SetColor(MilestoneData->IsOver() ? Color{0.66f, 0.66f, 0.66f, 1} : Color{1, 1, 1, 1});
    }
    ShowProgress();
    ShowAward();
}

// A milestone that ended without reaching its goal counts as running here, so it keeps its
// progress in view. Ranked ones show the name of the first, or a text that there is none; the
// others show the slider, for example 40 of a goal of 100.
void ServerMilestoneCell::ShowProgress() {
    const std::string& first = MilestoneData->Data->firstName;
    const bool isClosed = MilestoneData->AState == AwardState::notopen;
    const bool isReached = MilestoneData->AState == AwardState::complete, isRunning = !isClosed && !isReached;
    completeText->Owner().SetActive(isReached);
    completeText->SetText(
        Word("UI.FinishTime", {OvrenUtils::GetFormatTime(MilestoneData->FinishTime(), "yyyy-MM-dd")}));
    processText->Owner().SetActive(isClosed || (isRunning && IsRanked()));
    processText->SetText(isClosed ? Word("UI.NotOpen") : first.empty() ? Word("UI.RankNoOne") : first);
    firstGo->SetActive(isRunning && IsRanked() && !first.empty());

    const int goal = FirstOf(milepost->GetGoalValue());
    progrecessSlider->Owner().SetActive(isRunning && !IsRanked());
    progrecessSlider->SetMax(goal);
    progrecessSlider->SetValue(static_cast<double>(MilestoneData->CurProcess()));
    sliderText->SetText(OvrenUtils::OutOf(MilestoneData->CurProcess(), goal));
    // Sets the remaining time now instead of at the next tick.
    OvrenUpdate(0);
}

void ServerMilestoneCell::OvrenUpdate(float /*delta*/) {
    // Ticks can come before the first ChangeData, when MilestoneData is still empty, so milepost
    // is tested first. With an end of 1000, time 1000 still shows 0 and 1001 hides the text. An
    // end time of 0 gives a negative value and hides it too.
    const int64_t left = milepost ? MilestoneData->CountDown() - OvrenUtils::GetCurrentSeverTime() : -1;
    remainTime->Owner().SetActive(left >= 0);
    if (left >= 0) remainTime->SetText(Word("UI.OverTime", {static_cast<int>(left)}));
}

void ServerMilestoneCell::ShowAward() {
    const bool isWaiting = MilestoneData->IsCanGetAward;
    // A missed goal loses the reward only if the row doesn't grant it to everyone.
    const bool isLost = MilestoneData->AState == AwardState::unComplete && !milepost->GetIsGetRewardAll();
    wrongGo->SetActive(isLost);
    // Found by exclusion: UpdateRewardState marks a reward that can still be taken as waiting, so
    // one that is over, not lost and not waiting has been taken.
    const bool isTaken = MilestoneData->IsOver() && !isLost && !isWaiting;
    rightGo->SetActive(isTaken);
    getGo->SetActive(isTaken);
    awardGo->SetActive(!isTaken);
    if (isWaiting && !effectGo)
        effectGo = AssetManager::Instance()
                       ->LoadPrefab("EF_UI_Item_Gold", AssetManager::Art_UIEffect_Path)
                       ->Instantiate(effectTrans);
    // Also switches the glow off when the reward is taken or the cell gets another milestone.
    if (effectGo) effectGo->SetActive(isWaiting);
    claimGo->SetActive(isWaiting);
    button->SetInteractable(isWaiting);

    const auto item = ItemNewManager::Instance()->GetDataByID(ResourceModel::ChangeItemId(milepost->GetDoneRewardID()));
    awardDesText->SetText(item ? DescribeAward(Word(item->GetName())) : "");
    awardImage->Owner().SetActive(bool(item));
    if (!item) return;
    BagModel::SetItemIcon(awardImage, *item);
    BagModel::GetQualityIcon(item->GetQuality(), awardBgImage);
}

std::string ServerMilestoneCell::DescribeAward(const std::string& item) const {
    const int count = MilestoneData->AwardCount(), rank = MilestoneData->Rank();
    // The division drops the last two digits, so goal types 200 to 299 get the first text.
    if (!IsRanked())
        return Word(milepost->GetGoalType() / 100 == 2 ? "Milepost.GoalDoneGetReward" : "Milepost.EveryOneGetReward",
                    {count, item});
    // With counts of 500, 300 and 100, a complete milestone at rank 2 names rank 2 and 300. Rank 4
    // has no place and gets the text for the first rank with 500.
    const bool hasPlace = rank >= 1 && rank <= std::ssize(milepost->GetDoneRewardCount());
    return MilestoneData->AState == AwardState::complete && hasPlace
               ? Word("Milepost.AllianceRankGetReward", {rank, count, item})
               : Word("Milepost.Rank1GetReward", {count, item});
}

void ServerMilestoneCell::OnShowRank() { UIManager::OpenMenuUI(UIName::UI_MilestoneRank_Win, {milepost}); }
