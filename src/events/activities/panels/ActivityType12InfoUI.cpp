/*
 * Shows an activity that gives a reward per day, with a bar for the days reached and a line for
 * the remaining time. ShowActivity draws what is known, then follows updates and the clock and
 * requests the activity; ShowAnswer redraws the panel and ShowUpdate only the gifts and the bar.
 * Each ActivityGift keeps its day's task and uses its State to decide whether a click claims the
 * reward or opens the tips. Only the last gift holds an activityCenter, which switches it to the
 * great reward.
 */
#include "events/activities/panels/ActivityType12InfoUI.h"

#include "city/bag/ItemCells.h"
#include "city/bag/ShowItemInfoTips.h"
#include "content/AssetManager.h"
#include "net/ModelManager.h"
#include "rules/TaskGoal.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/windows/UIManager.h"

BIND(ActivityGift, getEffectGo, alreadyGotGo, daysText, faceImage, contents, OnClickItem)
BIND(ActivityType12InfoUI, gifts, processSlider, Name, Time, trans, spineRoot, OnGoToShop)

static constexpr double kBarPerDay = 0.19;

// ---- The reward for a day

void ActivityGift::SetActivityCenter(const Ref<Ovren::GDS::ActivityCenter>& center) { activityCenter = center; }

void ActivityGift::InitFace() {
    faceImage->Owner().SetActive(true);
    // The second picture is the face; the first is the figure that LoadSpine uses. With fewer than
    // two, the image keeps its sprite.
    if (activityCenter && activityCenter->GetLoopRechargePic().size() > 1)
        faceImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(activityCenter->GetLoopRechargePic()[1],
                                                                           AssetManager::Atlas_Item));
}

void ActivityGift::UpdateStatus(const ActivityCellEntity& entity) {
    taskInfo = entity.taskInfo;
    if (entity.activityInfo) actId = entity.activityInfo->id;
    actTask = taskInfo ? ActTaskManager::Instance()->GetDataByID(taskInfo->TaskId) : nullptr;
    // Without a task or its row the gift keeps its last look, and OnClickItem ignores clicks
    // because actTask is null.
    if (!actTask) return;
    // The last digit of the row's ID is the day: an ID ending in 3 gives day 3.
    daysText->SetText(Word("Activity12Reward", {actTask->GetID() % 10}));
    // The great reward gets an empty list here, as its face picture stands for it.
    FillCells(contents, activityCenter ? ActivityRewards::Items{} : Rewards());
    ShowState();
}

void ActivityGift::ShowState() {
    getEffectGo->SetActive(taskInfo->State == TaskState::Done);
    alreadyGotGo->SetActive(taskInfo->State == TaskState::Taken);
}

ActivityRewards::Items ActivityGift::Rewards() const {
    return ItemInfoEntity::OfPairs(activityCenter ? activityCenter->GetLoopRechargeReward() : actTask->GetReward());
}

void ActivityGift::OnClickItem() {
    if (actTask) taskInfo->State == TaskState::Done ? OnGetReward() : OpenTips();
}

void ActivityGift::OnGetReward() {
    // The gift may be gone when the claim is answered, so the callback checks its handle first.
    ActivityRewards::Claim(actId, taskInfo, Rewards(), [self = Handle(this)] {
        if (self) self->ShowState();
    });
}

void ActivityGift::OpenTips() { ShowItemInfoTips::Show(ShowItemTipsEntity::At(*Owner().Rect(), Rewards())); }

// ---- The panel with all days

void ActivityType12InfoUI::ShowActivity() {
    ShowAnswer();
    FollowUpdates();
    OvrenTimeManager::Instance()->AddListener(this);
    GetActivityInfo();
}

void ActivityType12InfoUI::ShowAnswer() {
    Name->SetText(Word(activityCenter->GetActivityTitle()));
    // Sets the remaining time now instead of leaving it blank until the clock's first call.
    OvrenUpdate(0);
    ShowUpdate();
    ActivityRewards::Show(ItemInfoEntity::OfPairs(activityCenter->GetLoopRechargeReward()), trans, ItemCells,
                          maskManager);
    LoadSpine();
}

void ActivityType12InfoUI::ShowUpdate() {
    auto days = Model<ActivityModel>()->GetActivityType2(activityInfo, maskManager, true);
    // Gifts are matched to days by position, so the tasks have to be in the order of their IDs.
    std::ranges::sort(days, {}, [](const auto& day) { return day.taskInfo->TaskId; });
    int reached = 0;
    for (size_t i = 0; i < std::min(gifts.size(), days.size()); ++i) {
        // This must come before UpdateStatus, which chooses between item cells and the face by
        // whether activityCenter is set.
        if (i + 1 == gifts.size()) {
            gifts[i]->SetActivityCenter(activityCenter);
            gifts[i]->InitFace();
        }
        gifts[i]->UpdateStatus(days[i]);
        // A day counts as reached whether or not its reward has been taken.
        reached += days[i].taskInfo->State == TaskState::Done || days[i].taskInfo->State == TaskState::Taken;
    }
    // The bar starts at the first gift, so one day reached gives 0 and three give 2 * 0.19 = 0.38.
    processSlider->SetValue(std::max(0, reached - 1) * kBarPerDay);
}

void ActivityType12InfoUI::OvrenUpdate(float /*delta*/) {
    if (activityCenter->GetTimeType() == 0) return Time->SetText("");
    const int64_t remaining = activityInfo->startTime + activityCenter->GetLastDay() * ActivityModel::kDay -
                              OvrenUtils::GetCurrentSeverTime();
    // Exactly 0 still shows the countdown; only a negative rest shows the activity as over.
    Time->SetText(remaining < 0 ? Word("Title.ActivityTimeOverdue", {Word(activityCenter->GetActivityTitle())})
                                : Word("Activity12Time", {static_cast<int>(remaining)}));
}

void ActivityType12InfoUI::LoadSpine() {
    const auto& pictures = activityCenter->GetLoopRechargePic();
    // ShowAnswer can run more than once; a child under spineRoot means the figure is already
    // there.
    if (spineRoot->Child(0) || pictures.empty()) return;
    const auto look = AssetManager::Instance()->LoadPrefab(pictures[0], AssetManager::UI_Spine_NPC_Path);
    if (look) look->Instantiate(spineRoot);
}

void ActivityType12InfoUI::OnGoToShop() {
    UIManager::CloseWithOutTime(false);
    UIManager::OpenMenuUI(UIName::UI_Shop);
}

void ActivityType12InfoUI::Hide() {
    ActivityPanel::Hide();
    UnRegister();
    // Pairs with AddListener in ShowActivity; otherwise the clock would go on calling a hidden
    // panel.
    OvrenTimeManager::Instance()->RemoveListener(this);
}
