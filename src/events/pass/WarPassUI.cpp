#include "events/pass/WarPassUI.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Preferences.h"
#include "events/pass/WarPassRewardUI.h"
#include "events/pass/WarPassTaskUI.h"
#include "gds/WarPassShow.h"
#include "net/ModelManager.h"
#include "platform/Store.h"
#include "player/PlayerInfoModel.h"
#include "rules/Offers.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/SelectTab.h"
#include "ui/windows/UIManager.h"

BIND(WarPassUI, toggles, rewardState, taskState, btnOneKey, btnBuy, score, timeLeft, buyMoney, loopTasks, allTasksDone,
     scroll, rewardParent, iconFinalReward, finalText, iconLock, pointTips, effectTrigger, effectMaintain, effectFinal,
     OnValueChangeReward, OnValueChangeTask, OnClickOneKey, ClickBuy, ClickShowTips)

namespace {

constexpr int kTasksOfWeek = 6, kRowsOfFrame = 4;
// Width of a box on the track, in canvas units. When the track scrolls to the player's progress, kRowsBeforeHim earlier
// boxes stay visible.
constexpr int kRowWidth = 204, kRowsBeforeHim = 4;
constexpr float kBarTime = 0.5f, kScrollTime = 1;

constexpr Color kTaken{1, 1, 1, 0.35f};

// Returns the days until the next week of the season, from 1 to 7. The first week starts on the first day of the month,
// in the kingdom's time.
int DaysToNextWeek() { return 7 - (OvrenUtils::GetCurrentServerTime().day - 1) % 7; }

}  // namespace

void WarPassUI::InitUIData(const Values&) {
    warPassModel = Model<WarPassModel>();
    uid = Model<PlayerInfoModel>()->GetPlayerInfo()->uid;
    buyMoney->SetText(Word("Pass.Buy", {Store::Current().PriceOf(kWarPassCardOffer)}));
    effectTrigger->SetActive(false);
    SelectTab(*toggles[0]);
    OvrenEventManager::RegisterMessage(EventName::WarPass_Change, this, &WarPassUI::RefreshAll);
    warPassModel->GetWarPassInfo();
}

void WarPassUI::OnDestroy() {
    BaseUI::OnDestroy();
    if (warPassModel && warPassModel->warPassInfo) Preferences::SetInt(SeenScoreKey(), Pass().CurScore);
}

void WarPassUI::RefreshAll() {
    if (!warPassModel->warPassInfo) return;  // the tasks may arrive before the rest of the pass
    score->SetText(OvrenUtils::GetStrForNumber(int64_t{Pass().CurScore}));
    ShowReward();
    RefreshTasks();
    RefreshReward();
    RefreshBtn();
    effectMaintain->SetActive(Pass().HaveCard);
}

// Shows the rewards that the player has just claimed. The server's response doesn't contain them. So they are taken
// from the boxes that have been claimed since the track was last drawn.
void WarPassUI::ShowReward() {
    std::map<int, int> taken;  // counts by item id, because many boxes hold the same item
    const auto add = [&taken](const auto& items) {
        for (const auto& [id, count] : items) taken[id] += count;
    };
    for (auto& [id, before] : dic_box) {
        const auto now = std::ranges::find(Pass().Box, id, [](const auto& box) { return box->Id; });
        if (now == Pass().Box.end()) continue;
        if (!before->Got && (*now)->Got) add((*now)->Items);
        if (!before->CardGot && (*now)->CardGot) add((*now)->CardExtraItems);
    }
    std::vector<Ref<ItemInfoEntity>> shown;
    for (const auto& [id, count] : taken) shown.push_back(ItemInfoEntity::Of(id, count));
    if (!shown.empty()) UIManager::OpenRewardsTips(shown);
    if (!std::exchange(lastHaveCard, Pass().HaveCard) && Pass().HaveCard) effectTrigger->SetActive(true);
}

void WarPassUI::RefreshTasks() {
    const int leftday = DaysToNextWeek();
    OvrenDebug::Log(fmt::format("leftday:{}", leftday));
    std::vector<Ref<WarPassTaskItem>> items;
    for (const auto& task : warPassModel->li_tasks)
        if (!task->Done) items.push_back(MakeRef(WarPassTaskItem{.task = task}));
    for (int left = warPassModel->lockedTaskCount, days = leftday; left > 0; left -= kTasksOfWeek, days += 7)
        items.push_back(
            MakeRef(WarPassTaskItem{.locked = true, .locdedDay = days, .count = std::min(left, kTasksOfWeek)}));
    FillCells(loopTasks, items);
    allTasksDone->SetActive(items.empty() && !warPassModel->li_tasks.empty());
}

// ---- The track of boxes

void WarPassUI::RefreshReward() {
    dic_box = {};
    maxScore = 0;
    for (const auto& box : Pass().Box) {
        dic_box.Set(box->Id, box);
        maxScore = std::max(maxScore, box->Score);
    }
    const auto track = warPassModel->GetTrack();
    for (size_t row = 0; row < li_reward.size(); ++row) {
        li_reward[row]->Owner().SetActive(row < track.size());
        if (row < track.size()) ShowRow(row);
    }
    ShowFinalReward();
    if (!IsCallPending(&WarPassUI::AddRows)) AddRows();
}

// Adds a few boxes to the track in each frame, also while another window covers this one.
void WarPassUI::AddRows() {
    const auto look = AssetManager::Instance()->LoadPrefab("Warpass_reward_cell");
    const size_t rows = warPassModel->GetTrack().size(), before = li_reward.size();
    while (li_reward.size() < std::min(rows, before + kRowsOfFrame)) {
        li_reward.push_back(look->Instantiate(rewardParent)->GetComponent<WarPassRewardUI>());
        ShowRow(li_reward.size() - 1);
    }
    if (li_reward.size() < rows) return CallAfter(0, &WarPassUI::AddRows);
    if (std::exchange(isFirst, false)) CallAfter(0.2, &WarPassUI::InitRefresh);
}

void WarPassUI::ShowRow(size_t row) {
    const auto track = warPassModel->GetTrack();
    li_reward[row]->Init(track[row], row == 0 ? 0 : track[row - 1]->Score);
}

void WarPassUI::ShowFinalReward() {
    iconLock->SetActive(Pass().CurScore < maxScore || !Pass().HaveCard);
    effectFinal->SetActive(IsFinalRewardWaiting());
    const auto track = warPassModel->GetTrack();
    iconFinalReward->SetColor(!track.empty() && track.back()->CardGot ? kTaken : Color(1, 1, 1, 1));
    const auto season = WarPassShowManager::Instance()->GetDataByID(warPassModel->month);
    if (!season) return;
    iconFinalReward->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(season->GetModelId(), AssetManager::Atlas_UI));
    finalText->SetText(Word(season->GetWarPassDesc()));
}

bool WarPassUI::IsFinalRewardWaiting() const {
    const auto track = warPassModel->GetTrack();
    return Pass().HaveCard && Pass().CurScore >= maxScore && !track.empty() && !track.back()->CardGot;
}

void WarPassUI::RefreshBtn() {
    const bool isWaiting = warPassModel->CheckRedPoint();
    btnOneKey->SetActive(isWaiting || Pass().HaveCard);
    btnBuy->SetActive(!btnOneKey->IsActive());
    UIManager::SetButtonInteractable(btnOneKey, isWaiting);
}

void WarPassUI::RefreshTime() {
    timeLeft->SetText(Word("UI.BattleEndtime", {" " + OvrenUtils::GetHoursString(warPassModel->GetTimeLeft())}));
}

// ---- The animation of newly gained points

std::string WarPassUI::SeenScoreKey() const {
    return fmt::format("{}{}{}", warPassModel->month, PlayerPreferenceData::SaveWarPassScore, uid);
}

void WarPassUI::InitRefresh() {
    CallEvery(1, &WarPassUI::RefreshTime, 0);
    CheckEffect();
    CheckAnim();
}

void WarPassUI::CheckEffect() {
    const bool isSeen = Preferences::GetInt(SeenScoreKey()) == Pass().CurScore;
    for (const auto& row : li_reward) isSeen ? row->RefreshBar() : row->SetBar(0, 0, nullptr);
    if (!isSeen) CallAfter(kBarTime, &WarPassUI::Tween);
}

void WarPassUI::Tween() { StartTween(0); }

// Fills the bars of the track one after the other, beginning with the box `row`. Bars that the player has already seen
// full are full at once.
void WarPassUI::StartTween(int row) {
    const int seen = Preferences::GetInt(SeenScoreKey()), from = seen <= Pass().CurScore ? seen : 0;
    for (; row < std::ssize(li_reward) && li_reward[row]->GetScore() <= from; ++row)
        li_reward[row]->SetBar(1, row, nullptr);
    if (row == std::ssize(li_reward)) return;
    Tweener::Count(0, 1000, kBarTime, this, [this, row](double thousandths) {
        const auto value = static_cast<float>(std::floor(thousandths) / 1000);
        bool isHandedOn = false;
        li_reward[row]->SetBar(value, row, [&](int next) {
            isHandedOn = true;
            StartTween(next);
        });
        if (value >= 1 && !isHandedOn)
            for (const auto& each : li_reward) each->StopBarEff();
    });
}

void WarPassUI::CheckAnim() {
    const auto track = warPassModel->GetTrack();
    const auto ahead = std::ranges::find_if(track, [this](const auto& box) { return box->Score >= Pass().CurScore; });
    const auto passed = static_cast<int>(ahead - track.begin());
    if (passed <= kRowsBeforeHim) return;
    Tweener::Count(0, kRowWidth * (passed - kRowsBeforeHim), kScrollTime, this, [this](double way) {
        scroll->Rect()->SetAnchoredPosition(
            {-static_cast<float>(std::floor(way)), scroll->Rect()->AnchoredPosition().y});
    });
}

// ---- Buttons and tabs

void WarPassUI::OnValueChangeReward(bool on) {
    rewardState->SetActive(on);
    taskState->SetActive(!on);
}

void WarPassUI::OnClickOneKey() {
    warPassModel->CheckRedPoint() ? warPassModel->GetAllBoxMessage()
                                  : UIManager::ShowNoticeByLangueKey("UI.WarpassGetreward");
}

// The card costs the same until the season ends, so the question says how many rewards it brings at once, and how much
// time is left for the others.
void WarPassUI::ClickBuy() {
    Store::Current().Buy({.offer = kWarPassCardOffer, .note = warPassModel->warPassInfo ? WhatCardBrings() : ""});
}

std::string WarPassUI::WhatCardBrings() const {
    const auto& boxes = Pass().Box;
    const auto reached =
        std::ranges::count_if(boxes, [this](const auto& box) { return Pass().CurScore >= box->Score; });
    return Word("Pass.Brings", {reached, std::ssize(boxes), warPassModel->GetTimeLeft()});
}

void WarPassUI::ClickShowTips() {
    constexpr int kTitleSize = 22;
    if (!warPassModel->warPassInfo) return;
    if (IsFinalRewardWaiting())
        return warPassModel->GetSingleBoxMessage(
            {.Id = warPassModel->GetTrack().back()->Id, .BoxType = Msg::WarPassGetBox::WarPassGetBoxType::Card});
    const auto season = WarPassShowManager::Instance()->GetDataByID(warPassModel->month);
    if (!season) return;
    std::vector<Ref<ItemInfoEntity>> prize;
    if (const auto track = warPassModel->GetTrack(); !track.empty())
        for (const auto& [id, count] : track.back()->CardExtraItems) prize.push_back(ItemInfoEntity::Of(id, count));
    const auto request = ShowItemTipsEntity::At(*pointTips->Rect(), prize, Word(season->GetWarPassDesc()));
    request->titleSize = kTitleSize;
    request->clickEvent = MaskClickEvent;
    ShowItemInfoTips::Show(request);
}
