/*
 * Fills the windows for monsters and bosses and decides what a tap on the attack button leads to.
 * ShowNode looks up the table row for the node, takes the stamina cost from it and fills the
 * texts, rewards and model. Both windows share the cost, the distance and the search for another
 * monster through their base class. An attack needs enough stamina and a high enough level of
 * beaten monsters; otherwise the player gets an offer of stamina or a search. The boss window also
 * counts down its remaining time on each tick.
 */
#include "world/features/monsters/MonsterDetailUiInfo.h"

#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenUtils.h"
#include "gds/MapModelConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/ResourceType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/features/WorldHelpUI.h"
#include "world/features/favourites/CollectionMono.h"
#include "world/features/monsters/MonsterHUDs.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

BIND(BeastDetailWindow)
BIND(MonsterDetailUiInfo, monsterLevel, monsterDis, fight, cost, titleText, tips1Text, tips2Text, firstScrollView,
     DropScrollView, tipsPhy, OnClickBattle, OnClickCloseBtn, OnClickMove, OpenWorldHelp)
BIND(BossDetailUiInfo, nameText, fightText, costText, hpText, timerText, titanEquipText, disText, hpSlider,
     DropScrollView, StartBattle)

static constexpr int kBeastViewSize = 2;

// ---- Monsters and bosses ----

int BeastDetailWindow::HighestBeaten() { return Model<PlayerInfoModel>()->GetPlayerInfo()->monsterLv; }

// Searches for the level just above the highest beaten one: after level 4, it looks for level 5.
void BeastDetailWindow::FindNextMonster() {
    Model<WorldItemModel>()->OnQuickFind(QuickFindType_Monster + 1, HighestBeaten() + 1, false);
}

// Rounds up, so a distance of 3.2 is shown as 4.
int BeastDetailWindow::DistanceFromHome() const {
    return static_cast<int>(
        std::ceil(WPoint_Extension::Distance(*Model<PlayerInfoModel>()->GetPlayerInfo()->point, *nodeData->point)));
}

// Set costPhysical before this call, because the cost is drawn at once. The text is kept so that
// the event can redraw it when the player's stamina changes while the window is open.
void BeastDetailWindow::ShowCost(const Handle<Text>& text) {
    costShown_ = text;
    AddEventHandler(EventName::RefreshDisplayInterface, &BeastDetailWindow::CloseDisplayInterface);
    CloseDisplayInterface();
}

// Closes nothing: it redraws the cost, in red if the player's stamina is below it. A cost of 5
// with a stamina of 5 is still enough.
void BeastDetailWindow::CloseDisplayInterface() {
    const bool isEnough = Model<PlayerInfoModel>()->GetStrengthData()->actionPower >= costPhysical;
    costShown_->SetText(isEnough ? std::to_string(costPhysical)
                                 : fmt::format("<color=#ff0000>{0}</color>", costPhysical));
}

// True means that the stamina is short and the player has been asked about getting more; the
// caller must not start the march then.
bool BeastDetailWindow::OfferStaminaIfShort() const {
    if (Model<PlayerInfoModel>()->GetStrengthData()->actionPower >= costPhysical) return false;
    UIManager::OpenConfirmPopupWithTwoButtonUi({Word("Tips.CurrentPhysicalInadequacy")}, [] {
        UIManager::OpenMenuUI(UIName::UI_AddExpeditionEnergy_win, {ResourceType::AddPlayerAction});
    });
    return true;
}

void BeastDetailWindow::ShowHealth(const Handle<Slider>& bar, const Handle<Text>& text) const {
    // The divisor is at least 1, so a node with a maxHp of 0 doesn't cause a division by zero.
    const float share = static_cast<float>(nodeData->curHp) / static_cast<float>(std::max<int64_t>(nodeData->maxHp, 1));
    bar->SetValue(share);
    text->SetText(BossHealthText(share));
}

// ---- A monster ----

void MonsterDetailUiInfo::ShowNode() {
    const auto monster = MonsterManager::Instance()->GetDataByID(nodeData->cid);
    if (monster) ShowMonster(*monster);
    // With level 4 beaten, a monster of level 5 can be attacked, but one of level 6 turns the
    // button into a search for level 5. If the table has no row for the monster, the window keeps
    // the attack texts.
    const bool searches = monster && IsOutOfReach();
    tipsPhy->SetActive(!searches);
    tips1Text->SetText(searches ? Word("MonsterDetail.LevLack", {HighestBeaten() + 1}) : Word("MonsterDetail.Desc"));
    tips2Text->SetText(Word(searches ? "Btn.Search" : "Btn.Attack"));
    ShowCost(cost);
}

void MonsterDetailUiInfo::ShowMonster(const Ovren::GDS::Monster& monster) {
    // A level above the highest beaten one means a first kill, which has its own list of rewards.
    const bool isFirst = HighestBeaten() < nodeData->level;
    titleText->SetText(Word(isFirst ? "UI.MonsterFirstKill" : "Title.MonsterDrop"));
    // Taken before the check of the model, so that ShowNode shows the right cost even if the model
    // has no configuration.
    costPhysical = monster.GetCostPhysical();
    const auto look = MapModelConfigManager::Instance()->GetDataByID(monster.GetMapModel());
    if (!look) return;

    monsterLevel->SetText(Word("UI.MonsterAndGatherNameShow", {nodeData->level, Word(monster.GetName())}));
    monsterDis->SetText(Word("UI.MyBaseDistance", {DistanceFromHome(), nodeData->point->x, nodeData->point->y}));
    fight->SetText(OvrenUtils::GetStrForNumber(int64_t{monster.GetPower()}));
    ShowItems(*firstScrollView, isFirst ? monster.GetFirstDropShow() : monster.GetDropItemIDShow());
    ShowItems(*DropScrollView, monster.GetExtraDropItemIDShow());
    UIManager::ShowWorldModel(look->GetModel(), AssetManager::Art_ShipNPC_Path, kBeastViewSize);
    UIManager::ResetModelCamera(look->GetWorldCameraX(), look->GetWorldCameraY(), look->GetWorldCameraZ(),
                                look->GetWorldCameraPitch());
}

void MonsterDetailUiInfo::OnClickBattle() {
    CloseImmediate(false);
    // The level is checked before the stamina, because a search costs none; the player isn't asked
    // to refill for a monster that is out of reach.
    if (IsOutOfReach()) return FindNextMonster();
    if (!OfferStaminaIfShort()) WorldMarchContainer::OnOpenWorldMarch({Msg::MarchType::Battle, nodeData});
}

void MonsterDetailUiInfo::OnClickMove() { CollectionMono::OfferToKeep(nodeData); }

void MonsterDetailUiInfo::OpenWorldHelp() { UIManager::OpenMenuUI(UIName::UI_WorldHelp_win, {WorldHelpUI::kMonsters}); }

// ---- A boss ----

void BossDetailUiInfo::ShowNode() {
    // Kept in a member, because StartBattle needs the row again for the level that the boss
    // demands.
    mMonster = BossManager::Instance()->GetDataByID(nodeData->cid);
    if (mMonster) {
        ShowBoss();
        titanEquipText->SetText(Word("AttackGainUITips01", {mMonster->GetTitanEquipLv()}));
    }
    ShowHealth(hpSlider, hpText);
    // Fetches the details, because they contain the time when the boss disappears.
    Model<WorldItemModel>()->SetGetWorldDetail(nodeData->point->x, nodeData->point->y);
    // The details arrive later, so the countdown reads them anew on each tick instead of waiting
    // for an answer here.
    OvrenTimeManager::Instance()->AddListener(this);
}

void BossDetailUiInfo::ShowBoss() {
    const auto look = MapModelConfigManager::Instance()->GetDataByID(mMonster->GetMapModel());
    if (!look) return;
    const Msg::WPoint& tile = *nodeData->point;
    // The coordinates become a link inside the distance text, and QuickMoveLinke below gets the
    // same tile for it.
    const std::string link = OvrenUtils::GetLinkRegexText(
        "DistanceKilometres", OvrenUtils::GetPos({std::to_string(tile.x), std::to_string(tile.y)}));
    nameText->SetText(Word("UI.MonsterAndGatherNameShow", {nodeData->level, Word(mMonster->GetName())}));
    disText->SetText(Word("UI.DistanceKilometres", {DistanceFromHome(), link}));
    OvrenUtils::QuickMoveLinke(disText, tile);
    fightText->SetText(OvrenUtils::GetStrForNumber(int64_t{mMonster->GetPower()}));
    costPhysical = mMonster->GetCostPhysical();
    ShowCost(costText);
    ShowItems(*DropScrollView, mMonster->GetKillDownDropItemIDShow());
    UIManager::ShowWorldModel(look->GetModel(), AssetManager::Art_ShipNPC_Path, kBeastViewSize);
}

void BossDetailUiInfo::OvrenUpdate(float) {
    const auto* detail = Detail();
    // Without details the time counts as 0, which leaves the timer empty. The same happens once
    // less than one second is left, so no negative time is shown.
    const int left = detail ? static_cast<int>(detail->endTime - OvrenUtils::GetCurrentSeverTime()) : 0;
    timerText->SetText(left >= 1 ? Word("ShipBUFF.Time", {OvrenUtils::GetHoursString(left)}) : "");
}

void BossDetailUiInfo::StartBattle() {
    // Comes before closing, so the window stays open behind the question about stamina.
    if (OfferStaminaIfShort()) return;
    CloseImmediate(false);
    // The row of the boss states which level must be beaten already. If it is 10, a player at 9
    // gets the notice and a search for level 10, while a player at 10 can attack. This is stricter
    // than for monsters, where one level above the highest beaten one is allowed.
    if (mMonster && HighestBeaten() < mMonster->GetMonsterLv()) {
        UIManager::ShowNoticeByLangueKey("Tips.DefeatChaosWarship", {mMonster->GetMonsterLv()});
        return FindNextMonster();
    }
    WorldMarchContainer::OnOpenWorldMarch({Msg::MarchType::Battle, nodeData});
}
