/*
 * Fills the help pages, shows a finished chapter's rewards and leads the player on to the
 * missions. Both help toggles end in HelpDesc, which looks up the text by row id. The reward
 * window loads its row on opening and keeps it, because closing needs it again.
 */
#include "hero/campaign/CampaignWindows.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/screen/FeastUI.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/Help.h"
#include "ui/effects/PopOneByOne.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ExpeditionHelpUI, tog1, tog2, content, help, ShowToggle1, ShowToggle2)
BIND(ChapterRewardTips, rewardTf)
BIND(ConfirmForBattle, GoToBattle)

// ---- Help

static constexpr int kFirstPage = 58, kSecondPage = 59;

void ExpeditionHelpUI::InitUIData(const Values&) {
    tog1->SetOn(true);
    ShowToggle1();
}

void ExpeditionHelpUI::ShowToggle1() {
    // A toggle that is off changes nothing, so only the chosen page fills the text.
    if (tog1->IsOn()) HelpDesc(kFirstPage);
}

void ExpeditionHelpUI::ShowToggle2() {
    if (tog2->IsOn()) HelpDesc(kSecondPage);
}

void ExpeditionHelpUI::HelpDesc(int type) {
    content->SetActive(type == kFirstPage);
    const auto page = HelpManager::Instance()->GetDataByID(type);
    // Without a row for this id, the text is empty.
    help->SetText(page ? Word(page->GetDesc()) : "");
}

// ---- The end of a chapter

static constexpr float kBurst = 0.5f;  // seconds until the light of the great moment bursts

void ChapterRewardTips::InitUIData(const Values& parameters) {
    // The id must have a row, because plotTask is used unchecked here and in OnClosedByPlayer.
    plotTask = PlotTaskManager::Instance()->GetDataByID(parameters[0].As<int>());
    Values rewards;
    // Each reward needs at least three entries; the first isn't used here.
    for (const auto& reward : plotTask->GetChapterAward())
        rewards.emplace_back(MakeRef<ItemInfoEntity>(reward.at(1), reward.at(2)));
    OvrenUtils::AddItems(rewards, rewardTf, cells_, "ShowItemName_cell");
    PopOneByOne(cells_, kBurst);
    Feast::OfChapter(*plotTask).Show(Owner());
}

void ChapterRewardTips::OnExit() {
    UIManager::DestroyWorldModel();
    BaseUI::OnExit();
}

void ChapterRewardTips::OnClosedByPlayer() {
    // With an end dialogue of 0, no conversation opens.
    if (plotTask->GetEndDialogue() >= 1)
        UIManager::OpenMenuUI(UIName::UI_ExpeditionPlot, {plotTask->GetEndDialogue(), false, 0});
}

// ---- To the missions

void ConfirmForBattle::GoToBattle() {
    CloseUI();
    OvrenTaskManager::Instance()->OpenExpedition();
}

// Closes all windows of this type, not just the popup.
void ConfirmForBattle::CloseUI() { UIManager::CloseAllUi(UIType::TypeWindow); }
