#include "hero/campaign/ExpeditionDetailUI.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/device/Screen.h"
#include "engine/text/Text.h"
#include "hero/campaign/AddExpeditionEnergyInfoUI.h"
#include "hero/campaign/BuyChallenge.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/Enemies.h"
#include "hero/campaign/ExpeditionMonster.h"
#include "hero/campaign/GameChapter.h"
#include "hero/campaign/MissionItems.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

BIND(ExpeditionDetailUI, infoTransform, battleName, needPower, remainTime, tips, cost, taskDesc, starsGo, monsters,
     items, challengeBtn, moppingBtn, ClickChallengeBtn, ClickCleanBtn)
TEMPLATES(ExpeditionDetailUI, "ExpeditionCustomInfo_tips_new")

void ExpeditionDetailUI::InitUIData(const Values& parameters) {
    challengeBtn->ButtonGrayHandler.Add(this, &ExpeditionDetailUI::ShowGrayChallengeTips);
    moppingBtn->ButtonGrayHandler.Add(this, &ExpeditionDetailUI::ShowGrayMoppingTips);
    RefreshDetailUi(parameters[0].As<Handle<GameChapter>>());
}

void ExpeditionDetailUI::RefreshDetailUi(Handle<GameChapter> node) {
    node_ = std::move(node);
    mission = ExpeditionMissionManager::Instance()->GetDataByID(node_->Eid());
    PlaceBeside(*node_);
    Refresh();
}

void ExpeditionDetailUI::OnResume() {
    BaseUI::OnResume();
    Refresh();
}

// On the half of the screen where the mission is not.
void ExpeditionDetailUI::PlaceBeside(const GameChapter& node) {
    const float side = node.Owner().Position().x < static_cast<float>(Screen::Width()) / 2 ? 1 : 0;
    const float margin = std::abs(infoTransform->AnchoredPosition().x);
    infoTransform->SetPivot({side, infoTransform->Pivot().y});
    infoTransform->SetAnchors({side, infoTransform->AnchorMin().y}, {side, infoTransform->AnchorMax().y});
    infoTransform->SetAnchoredPosition({side > 0 ? -margin : margin, infoTransform->AnchoredPosition().y});
}

void ExpeditionDetailUI::Refresh() {
    battleName->SetText(LocalizationMgr::GetTextForKey(mission->GetBattleFieldName()));
    needPower->SetText(LocalizationMgr::GetTextForKey("UI.RecommendedCombatPower", {mission->GetNeedPower()}));
    cost->SetText(std::to_string(mission->GetCostStrength()));
    FillCells(monsters, Enemies::Of(*mission));
    InitItemDatas();
    ShowStarTips();
    InitLockStatus();
}

void ExpeditionDetailUI::InitItemDatas() {
    const bool isFirst = Model<ChapterModel>()->CountStars(mission->GetID()) == 0;
    tips->SetText(LocalizationMgr::GetTextForKey(isFirst ? "UI.FirstClearanceAward" : "UI.CardReward"));
    FillCells(items, isFirst ? MissionItems(mission->GetFirstAward(), mission->GetFirstNum())
                             : MissionItems(mission->GetDropShow(), mission->GetDropNumShow()));
}

void ExpeditionDetailUI::ShowStarTips() {
    const auto goals = ChapterModel::DescribeGoals(*mission);
    const auto won = Model<ChapterModel>()->GetStars(mission->GetID());
    for (size_t goal = 0; goal < std::min({goals.size(), taskDesc.size(), starsGo.size()}); ++goal) {
        taskDesc[goal]->SetText(goals[goal]);
        starsGo[goal]->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(
            won[goal] ? "Team_ico_Star" : "Team_ico_Star2", AssetManager::Atlas_UI));
    }
}

void ExpeditionDetailUI::InitLockStatus() {
    const auto chapters = Model<ChapterModel>();
    const bool isAhead = chapters->GetCurrentExpeditionId() < mission->GetID();
    const bool needsShip = Model<BuildingInfoModel>()->GetShipLevel() < mission->GetNeedCityLevel();
    const auto text = [&](const char* key) {
        return LocalizationMgr::GetTextForKey(key, {mission->GetNeedCityLevel()});
    };
    challengeBtn->grayTipTxt = text(isAhead ? "Balloon.LockUnlocked" : "Balloon.LockShipLevel");
    challengeBtn->SetButtonGray(isAhead || needsShip, AssetManager::Instance()->LoadGrayMat());
    moppingBtn->SetButtonGray(chapters->CountStars(mission->GetID()) < ChapterModel::kGoals,
                              AssetManager::Instance()->LoadGrayMat());

    const bool isLimited = MissionType(mission->GetType()) == MissionType::Limited;
    remainTime->SetText(!isAhead && needsShip ? text("UI.ShipLevelNotEnough")
                        : isLimited ? LocalizationMgr::GetTextForKey("UI.RemainingChallenges", {ChallengesLeft()})
                                    : "");
}

void ExpeditionDetailUI::ShowGrayChallengeTips() { UIManager::ShowNotice(challengeBtn->grayTipTxt); }
void ExpeditionDetailUI::ShowGrayMoppingTips() { UIManager::ShowNoticeByLangueKey(moppingBtn->grayTipTxt); }

int ExpeditionDetailUI::ChallengesLeft() const { return Model<ChapterModel>()->GetMissionChallengeCount(*mission); }

void ExpeditionDetailUI::ClickChallengeBtn() {
    if (Model<PlayerInfoModel>()->GetStrengthData()->curStrength < mission->GetCostStrength()) {
        UIManager::OpenMenuUI(UIName::UI_AddExpeditionEnergy_win, {AddExpeditionEnergyInfoUI::Missions});
        return;
    }
    if (MissionType(mission->GetType()) == MissionType::Limited && ChallengesLeft() < 1)
        return BuyChallenge(*mission, {this, &ExpeditionDetailUI::ClickChallengeBtn});
    const int id = mission->GetID();
    CloseImmediate(true);
    UIManager::OpenMenuUI(UIName::UI_ExpeditionChooseHero, {id});
}

void ExpeditionDetailUI::ClickCleanBtn() {
    const int id = mission->GetID();
    CloseImmediate(true);
    UIManager::OpenMenuUI(UIName::UI_MoppingUp, {id});
}

void ExpeditionDetailUI::OnPointerUp(const PointerEvent& event) {
    if (infoTransform->ContainsScreenPoint(event.position)) return;
    const auto map = node_ ? node_->GetComponentInParents<UIMaskManager>() : nullptr;
    const auto hole = map ? map->OnClickScreen(event.position) : nullptr;
    if (const auto node = hole ? hole->GetComponent<GameChapter>() : nullptr)
        node->OnClick();
    else
        CloseImmediate(false);
}
