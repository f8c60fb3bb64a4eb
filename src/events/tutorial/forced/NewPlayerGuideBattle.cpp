// The part of NewPlayerGuide for the lessons of the first battles. Most of them pause the battle, and resume it before
// they end.
#include "battle/field/BattleData.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/SkillCasting.h"
#include "battle/field/units/UnitController.h"
#include "battle/screen/Battle.h"
#include "battle/screen/BattleLander.h"
#include "battle/screen/CameraController.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "battle/screen/FieldPointer.h"
#include "battle/screen/SkillItem.h"
#include "battle/screen/UseSkill.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/input/Input.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "events/tutorial/pointer/MoveHandAnimationLogic.h"
#include "gds/Army.h"
#include "gds/FightSkill.h"
#include "gds/InitialGuide.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/widgets/EventTriggerListener.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

namespace {

using Cards = std::vector<Handle<BattleLander>>;

template <class Condition>
Handle<BattleLander> FirstCard(const Cards& cards, const Condition& isMeant) {
    const auto found = std::ranges::find_if(
        cards, [&](const auto& card) { return card && card->Owner().IsActive() && isMeant(*card); });
    return found == cards.end() ? nullptr : *found;
}

bool IsAnyCard(const BattleLander&) { return true; }
bool CanLand(const BattleLander& card) { return card.Candown->IsActive(); }
// Returns the card that a lesson about landing points at, once it can be landed: that of a hero who is still on board,
// otherwise that of any troops.
Handle<BattleLander> FirstToLand(const Battle& battle) {
    const auto hero = FirstCard(battle.HeroBattleLanders(), [](const auto& card) { return !card.IsLanded(); });
    if (hero) return CanLand(*hero) ? hero : nullptr;
    return FirstCard(battle.SoliderLanders(), CanLand);
}

bool CanCast(const BattleLander& card) { return card.Skill->useSkill && card.Skill->useSkill->IsEnoughEnergy; }

// Returns whether the card's skill can be cast, and cast farther away than around its hero.
bool CanAim(const BattleLander& card) {
    if (!CanCast(card)) return false;
    const SkillArea area(*card.Skill->FightSkill());
    return area.reach > area.radius;
}

// Returns a hero's card whose skill can be cast. Prefers a skill that is aimed, because the lesson shows how to aim.
Handle<BattleLander> FirstSkillCard(const Cards& cards) {
    const auto aimed = FirstCard(cards, CanAim);
    return aimed ? aimed : FirstCard(cards, CanCast);
}

// Returns whether the card's skill would reach an enemy. The player would learn nothing from a skill that is cast on an
// empty field.
bool IsEnemyInReach(const BattleLander& card, const RTSUnitManager& units) {
    constexpr float kLeastReach = 6;
    const auto hero = card.Skill->CurController();
    if (!hero) return false;
    const float reach = std::max(SkillArea(*card.Skill->FightSkill()).WholeRadius(), kLeastReach);
    return std::ranges::any_of(units.DefenderUnitList(), [&](const auto& enemy) {
        return enemy && enemy->IsLive() && glm::distance(enemy->Owner().Position(), hero->Owner().Position()) < reach;
    });
}

void ShowArmyOn(BattleLander& card, int armyId) {
    const auto army = ArmyManager::Instance()->GetDataByID(armyId);
    if (!army) return;
    card.heroIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(army->GetIcon(), AssetManager::Atlas_Unit));
    card.qualityIcon->SetSprite(HeroModel::GetHeroQulityIcon(army->GetQuality()));
}

Handle<SceneObject> PutGhost(const std::string& name, Vector3 position) {
    const auto ghost = FieldPointer::CreateMark(name);
    if (ghost) ghost->SetPosition(position);
    return ghost;
}

void RemoveHint(const Handle<SceneObject>& hint) {
    if (hint) hint->Destroy();
}

// Lets the battle's camera follow the target. Without a target the camera stays where it is, and the player can move it
// again.
void LeadBattleCamera(const Handle<SceneObject>& target) {
    CameraController::Instance()->StopFingerCtrl = bool(target);
    CameraController::Instance()->SetFollowTarget(target);
}

}  // namespace

// ---- Waiting for energy

bool NewPlayerGuide::CheckEngry() {
    const auto window = UIManager::GetCurrentUI();
    if (window) battle = Cast<Battle>(window);
    return bool(window);
}

bool NewPlayerGuide::IsBattleOn() { return CheckEngry() && battle && battle->GetStartBattleFlag(); }

void NewPlayerGuide::Poll(void (NewPlayerGuide::*check)()) {
    StopCheckAuto();
    CallEvery(1, check);
}

void NewPlayerGuide::CheckEngryForArmy() {
    if (!IsBattleOn()) return;
    const auto camera = CameraController::Instance();
    camera->StopFingerCtrl = true;
    camera->SetFollowTarget(FirstLiveUnit());
    if (!FirstToLand(*battle) && FirstCard(battle->SoliderLanders(), IsAnyCard)) return;
    CancelCall(&NewPlayerGuide::CheckEngryForArmy);
    battle->PauseGame();
    camera->SetFollowTarget(nullptr);
    CompleteCurrentStep();
}

void NewPlayerGuide::CheckEngryForSkill() {
    if (!IsBattleOn() || !Input::Current().Touches().empty()) return;  // the player may be landing troops
    const bool hasCast = Model<PlayerInfoModel>()->IsHaveGuide(guideType->GetId());
    if (hasCast) return End();
    const auto card = FirstSkillCard(battle->HeroBattleLanders());
    if (!card || !IsEnemyInReach(*card, *battle->RTSManager->GetUnitManager())) return;
    CancelCall(&NewPlayerGuide::CheckEngryForSkill);
    battle->PauseGame();
    CompleteCurrentStep();
}

Handle<SceneObject> NewPlayerGuide::FirstLiveUnit() const {
    for (const auto& unit : battle->RTSManager->GetUnitManager()->AttackUnitList())
        if (unit && unit->Owner().IsActive()) return &unit->Owner();
    return nullptr;
}

Vector3 NewPlayerGuide::DropPoint() const {
    constexpr Vector3 kBehind{-2, 0, 0};
    const auto first = FirstLiveUnit();
    return first ? first->Position() + kBehind : battle->RTSManager->attackWalkPosition->Position();
}

// Skips the running lesson, and lets the battle run at its normal speed. Called if the battle has no card for the
// lesson.
void NewPlayerGuide::SkipLesson() {
    BattlePace::Normal();
    ClickButtonFinish();
}

// ---- Lessons with a tap

void NewPlayerGuide::ShowHeigLight(const Handle<BattleLander>& card, Action action) {
    constexpr float kCardMargin = 50;
    StartRoutine(InitUIEffect(&card->Owner(), nullptr, 0));
    const auto frame = GuideManager::FrameAround(&card->Owner(), kCardMargin);
    maskManager->ClearAllClickArea();
    AddClickArea(frame);
    clickFinishHandler = [this, frame, action] {
        RemoveHint(frame);
        BattlePace::Normal();
        action();
        ClickButtonFinish();
    };
}

void NewPlayerGuide::HighLightSelectSolider() {
    StopCheckAuto();
    const auto card = CheckEngry() && battle ? FirstToLand(*battle) : nullptr;
    if (!card) return SkipLesson();
    const Vector3 place = DropPoint();
    ShowHeigLight(card, [card, place, ghost = PutGhost(card->dragIcon, place)] {
        card->JoinBattleInNewPlay(place);
        RemoveHint(ghost);
    });
    battle->PauseGame();
}

void NewPlayerGuide::HighLightCandropArea() {
    StopCheckAuto();
    OvrenEventManager::SendMessage(EventName::Show_AttackGroup_Area);
    InitUiEffect(nullptr, false);
    AddClickArea(&Owner());
    clickFinishHandler = [this] {
        OvrenEventManager::SendMessage(EventName::Hide_AttackGroup_Area);
        BattlePace::Normal();
        ClickButtonFinish();
    };
}

// ---- Lessons with a drag. Wherever the player ends a drag, the tutorial goes on.

void NewPlayerGuide::ShowMoveHand(const Handle<BattleLander>& card, const Handle<SceneObject>& from, Vector3 target,
                                  Action action) {
    StartRoutine(InitUIEffect(from, nullptr, 0));
    const auto hand = MoveHandAnimationLogic::Create(&Owner());
    hand->PlayHandAnimation(OvrenUtils::GetCenterPosition(*from->Rect()), target);
    tapsOnCard_ = 0;
    guideManager->GetGuideTextDesc()->Finger->SetActive(false);  // the moving hand replaces the pointer's finger
    maskManager->ClearAllClickArea();
    AddClickArea(from);
    AddClickArea(&card->Owner());
    battle->PauseGame();
    ListenToDrags(true);
    clickFinishHandler = [this, hand, action] {
        hand->Owner().Destroy();
        BattlePace::Normal();
        ListenToDrags(false);
        action();
        RemoveHint(std::exchange(ghost_, nullptr));
        ClickButtonFinish();
    };
}

// Handles the end of a touch on a card. If the player taps instead of dragging, the third tap counts as a drag, so that
// the player is never stuck.
void NewPlayerGuide::TapOnCard() {
    const bool isTap = HasLifted() && Input::Current().Touches()[0].IsStill();
    if (isTap && ActionTransform && ++tapsOnCard_ >= kEnoughTaps) ClickAction();
}

// Sets what finishes the step. With `isOn`, that is the end of a drag, and a mere tap is handled by TapOnCard.
// Otherwise it is a tap.
void NewPlayerGuide::ListenToDrags(bool isOn) {
    const EventTriggerListener::Handlers::Handler release(static_cast<GuideOverlay*>(this), &NewPlayerGuide::ClickUp);
    ListenToTouches();
    trigger->onPointerUp.Remove(this, &NewPlayerGuide::TapOnCard);
    trigger->onDrag.Clear();
    trigger->onEndDrag.Clear();
    if (!isOn) return;
    trigger->onPointerUp.Remove(release);
    trigger->onPointerUp.Add(this, &NewPlayerGuide::TapOnCard);
    trigger->onEndDrag.Add(release);
    trigger->onDrag.Add(this, &NewPlayerGuide::Drag);
}

void NewPlayerGuide::Drag() {
    if (ActionTransform) OnDragAction(Input::Current().PointerPosition());
}

void NewPlayerGuide::OnDragAction(Vector2 screenPoint) {
    if (ghost_) MoveTargetArea(screenPoint);
}

void NewPlayerGuide::MoveTargetArea(Vector2 screenPoint) {
    if (const auto ground = GetHitPosition(screenPoint)) ghost_->SetPosition({ground->x, 1, ground->z});
}

// Returns the place on the ground under this point; nothing if the finger is over something else.
std::optional<Vector3> NewPlayerGuide::GetHitPosition(Vector2 screenPoint) {
    const Vector3 hit = FieldPointer::GetHitPosition(screenPoint);
    return hit == Vector3(screenPoint, 0) ? std::nullopt : std::optional(hit);
}

void NewPlayerGuide::DropTheFirstSolider() {
    const auto card = CheckEngry() && battle ? FirstCard(battle->SoliderLanders(), IsAnyCard) : nullptr;
    if (!card) return SkipLesson();
    StopCheckAuto();
    const Vector3 place = DropPoint();
    ghost_ = PutGhost(card->dragIcon, place);
    ShowMoveHand(card, &card->Owner(), TransformUiPosition(place), [this, card, place] {
        card->JoinBattleInNewPlay(place);
        CameraController::Instance()->StopFingerCtrl = true;
        if (const auto first = FirstLiveUnit()) LeadBattleCamera(first);
    });
}

void NewPlayerGuide::DropTheFirstSkill() {
    const auto card = CheckEngry() && battle ? FirstSkillCard(battle->HeroBattleLanders()) : nullptr;
    if (!card) return SkipLesson();
    StopCheckAuto();
    const auto skill = card->Skill;
    Vector3 aim(0);
    skill->GetUseSkillPosition(*skill->FightSkill(), aim, /*isRotationCtrl=*/true);
    aim.y += FieldPointer::kMarkHeight;
    ghost_ = PutGhost(skill->FightSkill()->GetShapeResourcesId(), aim);
    if (ghost_) ghost_->SetLocalScale(SkillArea(*skill->FightSkill()).MarkScale());
    LeadBattleCamera(&skill->CurController()->Owner());
    ShowMoveHand(card, &skill->Owner(), TransformUiPosition(aim), [skill] { skill->ClickUseSkill(); });
}

// ---- Showing the next wave of enemies

void NewPlayerGuide::EnemyCountListener() {
    constexpr double kWaveArrives = 0.5;
    if (guide->GetWaveTroops() < 1 || !CheckEngry() || !battle) return;
    guideManager->ShowPopTips(guide);
    maskManager->ClearAllClickArea();
    CallAfter(kWaveArrives, &NewPlayerGuide::MoveToSolider);
}

void NewPlayerGuide::MoveToSolider() {
    constexpr int kMoreLooks = 4;
    constexpr float kSlowZoom = 1000;
    battle->PauseGame();
    const RTSUnitManager& units = *battle->RTSManager->GetUnitManager();
    const auto own = units.AttackUnitList().empty() ? nullptr : units.AttackUnitList().front();
    origionPos = own ? &own->Owner() : nullptr;
    const auto camera = CameraController::Instance();
    camera->StopFingerCtrl = true;
    if (units.DefenderUnitList().empty()) {
        if (++CheckTimesForSolider > kMoreLooks) return BackToOrigon();
        StartRoutine(LookForEnemyAgain());
        return;
    }
    SceneObject& newest = units.DefenderUnitList().back()->Owner();
    origionSpeed = std::exchange(camera->zoomSpeedFixOther, kSlowZoom);
    newest.SetActive(true);
    camera->SetFollowTarget(nullptr);
    camera->ZoomForwardTarget(&newest);
    StartRoutine(Stay());
}

Routine NewPlayerGuide::LookForEnemyAgain() {
    co_await RealSeconds(0.05);
    MoveToSolider();
}

Routine NewPlayerGuide::Stay() {
    co_await RealSeconds(1.5);
    BackToOrigon();
}

void NewPlayerGuide::BackToOrigon() {
    if (origionPos) CameraController::Instance()->ZoomBackByTarget(origionPos);
    StartRoutine(MoveBack());
}

Routine NewPlayerGuide::MoveBack() {
    co_await RealSeconds(2);
    BattlePace::Normal();
    StopCheckEnery();
}

void NewPlayerGuide::StopCheckEnery() {
    if (origionSpeed) CameraController::Instance()->zoomSpeedFixOther = *origionSpeed;
    LeadBattleCamera(nullptr);
    guideManager->HideGuideTextTips();
    ClickButtonFinish();
}

// ---- The notice about a kind of soldiers

// Shows tips about the kind of soldiers that the step names, beside their card. If no card holds them, the first card
// shows them during this step.
Routine NewPlayerGuide::FindSpecalSoider() {
    co_await RealSeconds(0);
    if (!IsBattleOn()) co_return;
    StopCheckAuto();
    const auto first = FirstCard(battle->SoliderLanders(), IsAnyCard);
    if (!first) co_return SkipLesson();
    CameraController::Instance()->StopFingerCtrl = true;
    const int special = guide->GetBuildingId();
    const auto card =
        FirstCard(battle->SoliderLanders(), [special](const auto& one) { return one.BattleUnit()->id == special; });
    if (!card) ShowArmyOn(*first, special);
    soliderId = first->BattleUnit()->id;
    guideManager->ShowTeamTips(guide, {this, &NewPlayerGuide::StopShowSoliderInfo}, &(card ? card : first)->Owner());
    img->SetCatchesTouches(false);
    battle->PauseGame();
}

void NewPlayerGuide::StopShowSoliderInfo() {
    BattlePace::Normal();
    if (battle) {
        if (const auto first = FirstCard(battle->SoliderLanders(), IsAnyCard)) ShowArmyOn(*first, soliderId);
        LeadBattleCamera(nullptr);
    }
    CompleteCurrentStep();
}

// ---- A conversation that the game has opened

void NewPlayerGuide::OpenExpedUi() {
    dialogUI = Cast<ExpeditionPlotUI>(UIManager::GetCurrentUI());
    if (!dialogUI) return ClickButtonFinish();
    dialogUI->Owner().SetParent(Owner().Parent());
    dialogUI->Owner().SetLastSibling();
    dialogUI->DialogFinishHandler = [own = dialogUI->DialogFinishHandler,
                                     goOn = InThisStep([this] { ClickButtonFinish(); })] {
        own();
        goOn();
    };
    StopCheckAuto();
}
