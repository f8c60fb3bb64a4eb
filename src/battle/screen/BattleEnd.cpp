#include "app/SceneName.h"
#include "battle/field/Battle.h"
#include "battle/field/BattleData.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/screen/EndBattleHeroItem.h"
#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/AudioManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "gds/ExpeditionMission.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

static constexpr std::string_view kVictorySound = "Karnvelde_UI_00030_1", kDefeatSound = "Karnvelde_UI_00027";

void Battle::EndBattle(EndBattleType result) {
    startBattleFlag = false;
    CancelCall(&Battle::UpdateBattleTime);
    CancelCall(&Battle::NotifyEnemy);
    NormalSpeedGame();
    Msg::EndPve report;
    report.result = static_cast<int32_t>(result);
    report.actions = battleActList;
    report.duringTime = static_cast<int32_t>(originBattleTime) - static_cast<int32_t>(configBattleTime);
    if (RTSManager) RTSManager->GetEndPveData(report);
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::EndPve, report,
        [self = Handle(this), result](const Ref<Msg::EndPveResult>& answer) {
            if (self) self->ReceiveEnd(result, answer);
        },
        /*isBlock=*/true);
}

void Battle::ReceiveEnd(EndBattleType result, const Ref<Msg::EndPveResult>& answer) {
    pveResult = answer;
    for (const auto& part : {topGo, bottomGo}) part->SetActive(false);
    if (answer->errorCode >= 1 || result != EndBattleType::Win) return ShowFailure();
    Model<PlayerInfoModel>()->CheckGuideFinishBattle(mission->GetID());
    if (!ShowPlot(mission->GetEndPlot(), PlayerPreferenceData::BattleEndPlot, &Battle::ShowVictoryUI)) ShowVictoryUI();
}

void Battle::ShowFailure() {
    failedGo->SetActive(true);
    AudioManager::PlaySfx(kDefeatSound);
}

void Battle::ShowVictoryUI() {
    if (dialogGo) dialogGo->Destroy();
    const BattleData& data = *chapterModel->GetBattleData();
    for (size_t i = 0; i < stars.size(); ++i) stars[i]->SetActive(i < pveResult->star.size() && pveResult->star[i] > 0);
    const std::string goals[] = {data.taskOne, data.taskTwo, data.taskThree};
    for (size_t i = 0; i < std::min(victoryTasks.size(), std::size(goals)); ++i) victoryTasks[i]->SetText(goals[i]);

    size_t row = 0;
    for (const auto& [hero, exp] : pveResult->heroExp)
        if (row < heroItems.size() && heroItems[row]->InitData(hero, exp)) heroItems[row++]->Owner().SetActive(true);
    for (; row < heroItems.size(); ++row) heroItems[row]->Owner().SetActive(false);

    std::vector<Ref<ItemInfoEntity>> rewards;
    for (const auto& [item, count] : pveResult->rewards)
        rewards.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = item, .count = count}));
    FillCells(rewardItems, rewards);
    vicitoryGo->SetActive(true);
    AudioManager::PlaySfx(kVictorySound);
}

// ---- The ways out ----

void Battle::ClickExit() { LoadMainScene(); }
void Battle::ClickComplete() { LoadMainScene(); }

void Battle::ClickHeroUI() {
    chapterModel->StarBattleFlag = false;
    chapterModel->IsHeroLevelUp = true;
    LoadMainScene();
}
void Battle::ClickRecruteHero() {
    chapterModel->StarBattleFlag = false;
    chapterModel->IsRecruteHero = true;
    LoadMainScene();
}
void Battle::ClickTechUI() {
    chapterModel->StarBattleFlag = false;
    chapterModel->IsOpenTech = true;
    LoadMainScene();
}

void Battle::ClickRestar() {
    NormalSpeedGame();
    UIManager::LoadSceneForName(mission->GetScene());
}

void Battle::LoadMainScene() {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::RemovePve, Msg::RemovePve{});
    if (bgSound) bgSound->RecycleSound();
    NormalSpeedGame();
    UIManager::LoadSceneForName(SceneName::MainPlain);
}

void Battle::OnDestroy() {
    Input::Current().isMultiTouch = true;
    BaseBattleUI::OnDestroy();
}
