#include "hero/campaign/ExpeditionDetailUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "engine/canvas/Canvas.h"
#include "engine/device/Screen.h"
#include "hero/campaign/AddExpeditionEnergyInfoUI.h"
#include "hero/campaign/BuyChallenge.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/Enemies.h"
#include "hero/campaign/ExpeditionItem.h"
#include "hero/campaign/ExpeditionMonster.h"
#include "hero/campaign/GameChapter.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

BIND(ExpeditionDetailUI, bgGo, arrowImg, infoTransform, maskManager, battleName, needPower, remainTime, tips, cost,
     taskDesc, starsGo, starGos, helpGo, monsters, items, challengeBtn, moppingBtn, ClickChallengeBtn, ClickCleanBtn,
     OpenHelpUI)

static constexpr float kOpeningTime = 0.2f;

void ExpeditionDetailUI::InitUIData(const Values& parameters) {
    challengeBtn->ButtonGrayHandler.Add(this, &ExpeditionDetailUI::ShowGrayChallengeTips);
    moppingBtn->ButtonGrayHandler.Add(this, &ExpeditionDetailUI::ShowGrayMoppingTips);
    mission = ExpeditionMissionManager::Instance()->GetDataByID(parameters[1].As<int>());
    if (parameters[2].Is<UIMaskManager::OvrenUiClickEvent>())
        clickEvent = parameters[2].As<UIMaskManager::OvrenUiClickEvent>();
    // Refreshes the number of remaining attempts when the player's progress changes: they are renewed at midnight, even
    // while this window is open.
    Model<ChapterModel>()->RegisterDataNotify({this, &ExpeditionDetailUI::InitLockStatus});
    PlaceBeside(parameters[0].As<Vector3>());
    Refresh();
    if (Model<ChapterModel>()->RestartBattleFlag) CallAfter(kOpeningTime, &ExpeditionDetailUI::OpenChooseHeroUI);
    PlayAnimation();
}

void ExpeditionDetailUI::RefreshDetailUi(const Handle<GameChapter>& gc) {
    mission = ChapterModel::GetPartForChapterId(gc->chapterId, gc->partId);
    PlaceBeside(gc->Owner().Position());
    Refresh();
}

void ExpeditionDetailUI::OnResume() {
    BaseUI::OnResume();
    Refresh();
}

// Places the window beside the mission, towards the middle of the screen and never beyond its edges.
void ExpeditionDetailUI::PlaceBeside(Vector3 position) {
    static constexpr float kToArrow = 100, kToMiddle = 200, kMargin = 12;
    const Vector2 half = Vector2(Screen::Width(), Screen::Height()) / 2.0f;
    position.x = std::clamp(position.x, 0.0f, 2 * half.x);  // the hand can lead to a mission that is out of view
    const float side = position.x < half.x ? 1 : -1, scale = infoTransform->GetCanvas()->ScaleFactor();
    bgGo->SetPosition(position);
    arrowImg->SetLocalPosition({side * kToArrow, 0, 0});
    const float height = (position.y - half.y) / scale;
    const float room = std::max(0.0f, half.y / scale - infoTransform->Height() / 2 - kMargin);
    const float middle = std::clamp(height + (height > 0 ? -kToMiddle : kToMiddle), -room, room);
    infoTransform->Owner().SetLocalPosition({side * (kToArrow + infoTransform->Width() / 2), middle - height, 0});
}

// Lets the window grow out of the tapped place.
void ExpeditionDetailUI::PlayAnimation() {
    const Vector3 place = bgGo->LocalPosition();
    bgGo->SetLocalPosition(uiFromLocalPosition);
    bgGo->SetLocalScale(Vector3(0));
    Tweener::MoveLocal(bgGo, place, kOpeningTime).SetEase(Ease::OutQuart);
    Tweener::Scale(bgGo, 1, kOpeningTime).SetEase(Ease::OutQuart);
}

void ExpeditionDetailUI::Refresh() {
    battleName->SetText(Word(mission->GetBattleFieldName()));
    needPower->SetText(Word("UI.RecommendedCombatPower", {mission->GetNeedPower()}));
    cost->SetText(std::to_string(mission->GetCostStrength()));
    maskManager->ClearAllClickArea();
    maskManager->AddClickArea(helpGo->Rect());
    InitItemDatas();
    InitMonsterDatas();
    ShowStarTips();
    InitLockStatus();
}

void ExpeditionDetailUI::InitItemDatas() {
    const bool isFirst = Model<ChapterModel>()->CountStars(mission->GetID()) == 0;
    tips->SetText(Word(isFirst ? "UI.FirstClearanceAward" : "UI.CardReward"));
    const auto& rewards = isFirst ? mission->GetFirstAward() : mission->GetDropShow();
    const auto& counts = isFirst ? mission->GetFirstNum() : mission->GetDropNumShow();
    for (size_t i = 0; i < items.size(); ++i) {
        items[i]->Owner().SetActive(false);
        if (i >= std::min(rewards.size(), counts.size())) continue;
        items[i]->InitData(rewards[i], counts[i], isFirst, maskManager->GetClickEvent());
        maskManager->AddClickArea(items[i]->Owner().Rect());
    }
}

void ExpeditionDetailUI::InitMonsterDatas() {
    const auto enemies = Enemies::Of(*mission);
    for (size_t i = 0; i < monsters.size(); ++i) {
        monsters[i]->Owner().SetActive(i < enemies.size());
        if (i >= enemies.size()) continue;
        monsters[i]->InitData(enemies[i].id, static_cast<int>(enemies[i].count), maskManager->GetClickEvent());
        maskManager->AddClickArea(monsters[i]->Owner().Rect());
    }
}

void ExpeditionDetailUI::ShowStarTips() {
    const auto goals = ChapterModel::DescribeGoals(*mission, Word(mission->GetBattleFieldName()));
    const auto won = Model<ChapterModel>()->GetStars(mission->GetID());
    for (size_t goal = 0; goal < goals.size(); ++goal) {
        taskDesc.at(goal)->SetText(goals[goal]);
        starsGo.at(goal)->SetActive(won[goal]);
        starGos.at(goal)->SetActive(won[goal]);
        maskManager->AddClickArea(starGos[goal]->Rect());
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
    const int stars = chapters->CountStars(mission->GetID());
    moppingBtn->SetButtonGray(stars < ChapterModel::kGoals, AssetManager::Instance()->LoadGrayMat());

    const bool isLimited = mission->GetType() == ExpeditionMissionType::Limited;
    remainTime->SetText(!isAhead && needsShip ? text("UI.ShipLevelNotEnough")
                        : isLimited ? LocalizationMgr::GetTextForKey("UI.RemainingChallenges", {ChallengesLeft()})
                        : stars > 0 && stars < ChapterModel::kGoals ? Word("UI.MissingStars")
                                                                    : "");
}

void ExpeditionDetailUI::ShowGrayChallengeTips() { UIManager::ShowNotice(challengeBtn->grayTipTxt); }
void ExpeditionDetailUI::ShowGrayMoppingTips() { UIManager::ShowNoticeByLangueKey(moppingBtn->grayTipTxt); }

int ExpeditionDetailUI::ChallengesLeft() const {
    return Model<ChapterModel>()->GetMissionChallengeCount(mission->GetID(), mission->GetChallengelimit());
}

void ExpeditionDetailUI::ClickChallengeBtn() {
    if (Model<PlayerInfoModel>()->GetStrengthData()->curStrength < mission->GetCostStrength())
        return AddExpeditionEnergyInfoUI::OpenForMissions();
    if (mission->GetType() != ExpeditionMissionType::Limited || ChallengesLeft() > 0)
        return GoOnTo(UIName::UI_ExpeditionChooseHero);
    // Runs when the attempt has been bought. The push with the new number of attempts may arrive after the response, so
    // that number isn't checked again. If the player has opened another mission meanwhile, nothing happens.
    const auto goOn = [this, bought = mission] {
        if (mission == bought) GoOnTo(UIName::UI_ExpeditionChooseHero);
    };
    BuyChallenge(*mission, /*tellsHowMany=*/true, {this, goOn});
}

void ExpeditionDetailUI::OpenChooseHeroUI() {
    Model<ChapterModel>()->RestartBattleFlag = false;
    GoOnTo(UIName::UI_ExpeditionChooseHero);
}

void ExpeditionDetailUI::OpenHelpUI() { UIManager::OpenMenuUI(UIName::ExpenditionHelp_win); }

void ExpeditionDetailUI::ClickCleanBtn() { GoOnTo(UIName::UI_MoppingUp); }

void ExpeditionDetailUI::GoOnTo(std::string_view window) {
    const int id = mission->GetID();
    CloseImmediate(true);
    UIManager::OpenMenuUI(window, {id});
}

void ExpeditionDetailUI::OnPointerUp(const PointerEvent& event) {
    if (infoTransform->ContainsScreenPoint(event.position)) return;
    const auto hole = clickEvent ? clickEvent(event.position) : nullptr;
    if (const auto node = hole ? hole->GetComponent<GameChapter>() : nullptr)
        node->OnClickChapterLevel(clickEvent);
    else
        CloseImmediate(false);
}
