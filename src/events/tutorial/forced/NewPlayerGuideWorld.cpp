// The part of NewPlayerGuide for the steps of the first march: onto the map, to the monster, and through the window
// that sends troops.
#include "app/App.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "events/tutorial/pointer/MoveHandAnimationLogic.h"
#include "gds/InitialGuide.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "protocol/RouteName.h"
#include "rules/GuideId.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"
#include "ui/windows/UIName.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/marches/dispatch/MarchUiInfo.h"
#include "world/model/WorldItemModel.h"

// ---- Moving to the world map

void NewPlayerGuide::MoveToWorldMap() {
    if (App::GetGameMode() == GameMode::World) return CompleteCurrentStep();
    StopCheckAuto();
    AskForMonster(/*isBlockNow=*/false, InThisStep([this] { MoveToWorldMapNotMonster(); }),
                  InThisStep([this] { CallEvery(1, &NewPlayerGuide::GuideAction, 1); }));
}

// Points at the button to the world map. The step ends when the main screen opens over the map.
void NewPlayerGuide::MoveToWorldMapNotMonster() {
    if (App::GetGameMode() == GameMode::World) return CompleteCurrentStep();
    FindBuildingCityBtn();
    clickFinishHandler = [this] { CloseGuideGo(); };
    guideManager->WaitEventHandler = InThisStep([this] { ClickButtonFinish(); });
}

// ---- Pointing at the monster

void NewPlayerGuide::AskForMonster(bool isBlockNow, Action found, Action refused) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::GetGuidMonsterPoint, Msg::GetGuidMonsterPoint{},
        [self = Handle(this), found, refused](const Ref<Msg::GuidMonsterPointResult>& answer) {
            if (answer->errorCode >= 1) OvrenUtils::ErrorCodeShow(answer->errorCode);
            if (!self) return;
            const bool isFound = answer->errorCode < 1 && answer->point;
            if (isFound) self->PointResult = answer;
            if (const Action& next = isFound ? found : refused) next();
        },
        /*isBlock=*/true, isBlockNow);
}

void NewPlayerGuide::SelectOneMonsterInWorldMap() {
    if (App::GetGameMode() != GameMode::World) {
        currentStepNum = 0;
        return InitData(GuideId::Tutorial);
    }
    const auto askAgain = [this] {
        AskForMonster(/*isBlockNow=*/true, InThisStep([this] { SelectOneMonsterInWorldMap(); }));
    };
    if (!PointResult) return askAgain();
    const auto look = [this, askAgain, step = StepsEnded()](const Ref<Msg::WPoint>& point) {
        if (step == StepsEnded() && !CheckMonsterPoint(point, /*isOnlyGetPoint=*/false)) askAgain();
    };
    Model<WorldItemModel>()->OnMsgWorldGet(PointResult->point->x, PointResult->point->y, {this, look}, 1);
}

// Moves the camera to the monster for the first march and, unless `isOnlyGetPoint` is set, points at it. If the monster
// is still where it was seen last, the camera stays. Returns false if the monster is gone.
bool NewPlayerGuide::CheckMonsterPoint(const Ref<Msg::WPoint>& point, bool isOnlyGetPoint) {
    const auto nodes = WorldNodeCacheManager::Instance();
    const auto camera = WorldCameraController::Instance();
    const auto node = point && camera ? nodes->GetNodeData(*PointResult->point) : nullptr;
    if (!node) return false;
    const bool isPointedAt = isOnlyGetPoint || guideManager->IsHaveFingerGuide();
    if (isPointedAt && lasttran && lasttran->IsActive() && lasttran->Position() == lastPos) return true;

    nodeData = node;
    if (!node->ovren) nodes->CreateOvrenEntity(*node, /*isFlyIn=*/false);
    camera->MoveCameraDirect(*point);
    camera->SetFollowTarget(nullptr);
    if (!node->ovren) return false;
    lasttran = &node->ovren->Owner();
    lastPos = lasttran->Position();
    if (isOnlyGetPoint) return true;
    OfferTapAt(lastPos);
    clickFinishHandler = [this] { OpenMonster(); };
    return true;
}

void NewPlayerGuide::OpenMonster() {
    StopCheckAuto();
    UIManager::OpenMenuUI(UIName::UI_MonsterDetail, {nodeData->ServerData});
    WaitCloseGuide();
    StartCheckMonster();
}

void NewPlayerGuide::StartCheckMonster() {
    StopCheckMonster();
    CallEvery(1, &NewPlayerGuide::GetNnwPointForMarch, 1);
}

void NewPlayerGuide::StopCheckMonster() { CancelCall(&NewPlayerGuide::GetNnwPointForMarch); }

// Checks that the monster is still there, because another player may beat it while this player chooses the troops. If
// it is gone, asks the server for another one.
void NewPlayerGuide::GetNnwPointForMarch() {
    if (App::GetGameMode() != GameMode::World) return StopCheckMonster();
    if (IsWaitingForGame()) return;
    if (!CheckMonsterPoint(PointResult->point, /*isOnlyGetPoint=*/true)) AskForMonster(/*isBlockNow=*/true, nullptr);
}

// ---- Choosing heroes and troops for the march

void NewPlayerGuide::SelectHeroForMarch() {
    if (const auto dispatch = Cast<MarchUiInfo>(FindUIObject(true))) dispatch->ClerHeros();
    FinishOnTap();
}

void NewPlayerGuide::SelectArmyForMarch() {
    constexpr float kCellMargin = 5;
    if (!Cast<MarchUiInfo>(UIManager::GetCurrentUI()) && nodeData) {
        UIManager::CloseAllUi(false);
        UIManager::OpenMenuUI(UIName::UI_March, {Msg::MarchType::Battle, nodeData->ServerData});
    }
    const auto dispatch = Cast<MarchUiInfo>(UIManager::GetCurrentUI());
    // The window is still opening, and its slider isn't in its place yet.
    if (dispatch && !dispatch->IsDoneInit()) return;
    const auto cell = dispatch ? dispatch->GetFirstSoldierCell() : nullptr;
    DragSliderOri = cell ? cell->GetComponentInChildren<Slider>() : nullptr;
    if (!DragSliderOri) return CheckFindNullTimes();

    const auto frame = GuideManager::FrameAround(cell, kCellMargin);
    CopySlider();
    maskManager->ClearAllClickArea();
    guideManager->ShowPopTips(guide);
    clickFinishHandler = [this, frame] {
        if (frame) frame->Destroy();
        std::exchange(DragSlider, nullptr)->Owner().Destroy();
        ClickButtonFinish();
    };
    StopCheckAuto();
}

// Copies the window's slider to a place above the overlay, where it takes touches itself. A hand shows the drag.
void NewPlayerGuide::CopySlider() {
    DragSliderOri->SetValue(0);
    const UIRect& original = *DragSliderOri->Owner().Rect();
    const auto copy = DragSliderOri->Owner().Clone(Owner().Parent());
    copy->Rect()->SetAnchors(Vector2(0.5f), Vector2(0.5f));
    copy->Rect()->SetSize(original.Size());
    copy->SetPosition(original.Owner().Position());
    DragSlider = copy->GetComponent<Slider>();
    DragSlider->change = {};
    DragSlider->SetValue(0);
    DragSlider->onChange.Add({this, [this](double value) {
                                  if (DragSliderOri) DragSliderOri->SetValue(value);
                              }});
    tapsOnCard_ = 0;
    CheckButtonArea();

    const auto hand = MoveHandAnimationLogic::Create(copy);
    hand->Owner().Rect()->SetSize({original.Width(), 0});
    hand->Owner().SetLocalPosition({original.LocalRect().x, 0, 0});
    hand->PlayHandAnimation(copy, /*isLocal=*/true);
}

// Checks the slider in each frame, because the end of a touch is visible in only one.
void NewPlayerGuide::CheckButtonArea() {
    if (!IsCallPending(&NewPlayerGuide::CheckButtonClick)) CallEvery(0, &NewPlayerGuide::CheckButtonClick);
}

// Finishes the step when the finger lifts with the slider near its end. The third touch that falls short counts, too,
// so that the player is never stuck. Both move the slider to its end.
void NewPlayerGuide::CheckButtonClick() {
    constexpr double kNearEnd = 0.9;
    if (DragSlider && !HasLifted()) return;
    if (DragSlider) {
        if (DragSlider->Fraction() < kNearEnd && ++tapsOnCard_ < kEnoughTaps) return;
        DragSlider->SetValue(DragSlider->Max());
    }
    CancelCall(&NewPlayerGuide::CheckButtonClick);
    if (DragSlider) Tapped();
}
