#include "events/tutorial/GuideManager.h"

#include "city/scene/CityManager.h"
#include "content/AssetManager.h"
#include "core/AppState.h"
#include "core/OvrenUtils.h"
#include "core/extensions/CommonExtensions.h"
#include "engine/canvas/Canvas.h"
#include "engine/render/Camera.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "events/tutorial/pointer/GuideTextTips.h"
#include "events/tutorial/pointer/ShowMaskHight.h"
#include "gds/InitialGuide.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/MainUiButton.h"
#include "ui/windows/UIManager.h"

BIND(GuideManager, pointerNoticeRoot, maskHightRoot, newGuideRoot)

namespace {

constexpr float kPointerGlide = 0.1f, kBubbleSettles = 0.2f;
constexpr float kRoomForFinger = 200;

template <class Piece>
Handle<Piece> MakeGuidePiece(std::string_view name, const Handle<SceneObject>& parent, std::string_view folder = "") {
    return AssetManager::Instance()->LoadPrefab(name, folder)->Instantiate(parent)->GetComponent<Piece>();
}

}  // namespace

Handle<GuideManager> UIManager::GetGuideManager() {
    const auto root = Instance() ? GetGuideRoot() : nullptr;
    return root ? root->GetComponent<GuideManager>() : nullptr;
}

bool GuideManager::IsGiven(std::string_view cell) {
    return !cell.empty() && OvrenUtils::ToUpper(std::string(cell)) != "NA";
}

// ---- The forced tutorial

Handle<NewPlayerGuide> GuideManager::CheckGuide(int step, bool /*isInit*/, StepObserver guideAction) {
    GuideAction = std::move(guideAction);
    if (const auto standing = newGuideRoot->FindChild(UIName::Ui_NewPlayerGuide))
        newPlayerGuide = standing->GetComponent<NewPlayerGuide>();
    if (!newPlayerGuide) {
        newPlayerGuide = MakeGuidePiece<NewPlayerGuide>(UIName::Ui_NewPlayerGuide, newGuideRoot);
        newPlayerGuide->Owner().SetName(std::string(UIName::Ui_NewPlayerGuide));
        isPauseGuide = false;  // the flag may still be set by an earlier tutorial that has ended during a pause
    }
    newPlayerGuide->InitData(step);
    return newPlayerGuide;
}

bool GuideManager::IsInNewPlayerGuide() {
    const auto manager = UIManager::GetGuideManager();
    return manager && manager->newPlayerGuide;
}

bool GuideManager::LeadsBattle() {
    return IsInNewPlayerGuide() && !UIManager::GetGuideManager()->newPlayerGuide->IsWaitingForSkill();
}

void GuideManager::PausePlayerGuide() {
    if (!newPlayerGuide) return;
    isPauseGuide = true;
    newPlayerGuide->PausePlayerGuide();
}

void GuideManager::ContinueGuide() {
    if (!newPlayerGuide || !isPauseGuide) return;
    newPlayerGuide->ContinueGuide();
    isPauseGuide = false;
}

void GuideManager::ClearGuide() {
    if (newPlayerGuide && newPlayerGuide->IsInGuide()) return PausePlayerGuide();
    if (newPlayerGuide) newPlayerGuide->Owner().DestroyNow();
    if (maskHight) maskHight->Owner().DestroyNow();
    if (GuideTextDesc) GuideTextDesc->Owner().DestroyNow();
}

void GuideManager::SetGuideButtonCheck(StepObserver guideAction) { GuideAction = std::move(guideAction); }

void GuideManager::CheckGuideAction(const Step& guideId) {
    const StepObserver observer = GuideAction;  // copied, because the observer may replace GuideAction while it runs
    observer(guideId);
    if (!guideId) GuideAction = nullptr;
}

void GuideManager::SetGuideActionOnce(Delegate<void(const Value&)> action) { GuideEvent = std::move(action); }
void GuideManager::GuideActionOnce(const Value& obj) { std::exchange(GuideEvent, nullptr)(obj); }

// ---- The guides' pointer

Handle<GuideTextDisplayUI> GuideManager::GetGuideTextDesc() {
    if (!GuideTextDesc)
        GuideTextDesc =
            MakeGuidePiece<GuideTextDisplayUI>("ef_UI_PointNotice", pointerNoticeRoot, AssetManager::Art_UIEffect_Path);
    return GuideTextDesc;
}

bool GuideManager::IsHaveFingerGuide() const { return GuideTextDesc && GuideTextDesc->Owner().IsActive(); }
void GuideManager::ShowPointAfterMoved() { GetGuideTextDesc()->Owner().SetActive(true); }

Handle<SceneObject> GuideManager::InitUiEffect(const Step& guide, const Handle<SceneObject>& parent,
                                               bool isWorldPosition) {
    ShowPointAfterMoved();
    visibleFrom_ = 0;
    const Handle pointer = &GuideTextDesc->Owner();
    CommonExtensions::SetParent(pointer, parent ? parent : pointerNoticeRoot, isWorldPosition);
    GuideTextDesc->TextDisplay(guide ? guide->GetPromptText() : "");
    if (guide) {
        StartRoutine(LayOutBubble());
        ShowPopTips(guide);
    }
    return pointer;
}

Handle<SceneObject> GuideManager::InitUiEffect(int /*desc*/, const Handle<SceneObject>& parent, bool isWorldPosition) {
    return InitUiEffect(Step(), parent, isWorldPosition);
}

Routine GuideManager::LayOutBubble() {
    co_await RealSeconds(kBubbleSettles);
    if (GuideTextDesc) GuideTextDesc->InitUiEffect();
}

void GuideManager::PointAt(const Handle<SceneObject>& target, double delay) {
    InitUiEffect(0, nullptr, false);
    visibleFrom_ = Clock::RealTime() + delay;
    SetPosition(target);
}

Routine MainUiButton::InitUiEffect(Handle<SceneObject> plainLand) {
    co_await RealSeconds(0.8);
    if (plainLand) UIManager::GetGuideManager()->PointAt(plainLand);
}

void GuideManager::SetPosition(Vector3 pos, bool isLocal, bool isUseTween) {
    followed = nullptr;
    if (!GuideTextDesc) return;
    GuideTextDesc->Finger->SetLocalAngles(Vector3(0));
    const Handle pointer = &GuideTextDesc->Owner();
    if (!isLocal && !pointer->Parent()) return;
    localPos = isLocal ? pos : pointer->Parent()->PointToLocal(pos);
    glide.Kill();
    if (isUseTween)
        glide = Tweener::MoveLocal(pointer, localPos, kPointerGlide);
    else
        pointer->SetLocalPosition(localPos);
    SetScale();
}

// Puts the finger on the element's centre. A wide button has a word there, and often a neighbour at its side, so the
// hand points at its lower edge from below. At the bottom of the screen there is no room for that: the hand points at
// its end. A high card has its name below the picture, so the hand comes from above.
void GuideManager::PointAtElement(const UIRect& element) {
    constexpr float kWide = 2, kHigh = 1.1f, kRoom = 40, kOverEdge = 0.42f, kLowerEdge = 0.48f, kOverName = 0.14f;
    constexpr Vector3 kFromBelow{0, 0, -54};
    const Vector2 size = element.Size();
    const auto corners = element.WorldCorners();
    const Vector3 across = corners[3] - corners[0], up = corners[1] - corners[0];
    const bool isWide = size.x > kWide * size.y;
    const bool isBelow = isWide && corners[0].y * size.y > kRoom * up.y;
    const bool isHigh = size.y > kHigh * size.x;
    const Vector3 aside = isBelow  ? -up * kLowerEdge
                          : isWide ? glm::abs(across) * kOverEdge
                          : isHigh ? up * kOverName
                                   : Vector3(0);
    SetPosition(OvrenUtils::GetCenterPosition(element) + aside, /*isLocal=*/false, /*isUseTween=*/false);
    if (!GuideTextDesc) return;
    const auto& finger = GuideTextDesc->Finger;
    if (isBelow) finger->SetLocalAngles(kFromBelow);
    if (isHigh) finger->SetLocalScale({finger->LocalScale().x, -1, finger->LocalScale().z});
}

void GuideManager::SetPosition(const UIRect& rectTrans) { SetPosition(Handle(&rectTrans.Owner())); }

void GuideManager::SetPosition(const Handle<SceneObject>& rectTrans) {
    if (const auto& element = rectTrans->Rect())
        PointAtElement(*element);
    else
        SetPosition(Vector3(TransformUIPosition(rectTrans->Position()), 0), /*isLocal=*/true, /*isUseTween=*/false);
    followed = rectTrans;
}

void GuideManager::SetPositinWhenMoveCamera() {
    if (const auto target = followed; target && IsHaveFingerGuide()) SetPosition(target);
}

// Returns whether a conversation, another window or the picture of a loading city lies over the pointer's target.
bool GuideManager::IsTargetCovered() const {
    if (const CityManager* city = CityManager::GetInstance(); city && !city->IsFilled()) return true;
    const auto window = followed ? followed->GetComponentInParents<BaseUI>() : nullptr;
    const auto top = UIManager::GetCurrentUI();
    if (!window || !top || top == window || !window->isCovered) return false;
    const UIType type = top->GetPrefabUiInfo().uiType;
    return window->GetPrefabUiInfo().uiType != UIType::TypeTop &&
           (type == UIType::TypeMenu || type == UIType::TypeWindow);
}

bool GuideManager::IsPointDelayed() const { return Clock::RealTime() < visibleFrom_; }

// Moves the pointer along with its target, which may slide in, scroll or move with the camera.
void GuideManager::OnLateFrame() {
    SetPositinWhenMoveCamera();
    const bool isVisible = !IsPointDelayed() && !IsTargetCovered();
    if (GuideTextDesc) GuideTextDesc->Owner().SetLocalScale(Vector3(isVisible ? 1 : 0));
}

Handle<SceneObject> GuideManager::FrameAround(const Handle<SceneObject>& element, float margin) {
    const auto frame = AssetManager::Instance()
                           ->LoadPrefab("ef_UI_Select_Frame_UnitPnl", AssetManager::Art_UIEffect_Path)
                           ->Instantiate(element);
    frame->Rect()->SetSize(element->Rect()->Size() + margin);
    return frame;
}

Vector2 GuideManager::TransformUIPosition(Vector3 worldPosition) {
    const Vector2 onScreen(Camera::Main()->WorldToScreen(worldPosition));
    return UIManager::GetCanvas()->Owner().Rect()->ScreenToLocal(onScreen).value_or(Vector2(0));
}

// Mirrors the hand near the right or lower edge of the pointer's parent, usually the screen. Elsewhere the hand comes
// from the lower right.
void GuideManager::SetScale() {
    const auto parent = GuideTextDesc->Owner().Parent();
    if (!parent || !parent->Rect()) return;
    const Vector2 half = parent->Rect()->Size() / 2.0f;
    const auto& finger = GuideTextDesc->Finger;
    finger->SetLocalScale({localPos.x + kRoomForFinger >= half.x ? -1 : 1,
                           kRoomForFinger - localPos.y >= half.y ? -1 : 1, finger->LocalScale().z});
}

void GuideManager::HidePoint() {
    HidePointBeforeMove();
    HideGuideTextTips();
}

void GuideManager::HidePointBeforeMove() {
    followed = nullptr;
    if (!GuideTextDesc) return;
    glide.Kill();
    GuideTextDesc->Owner().SetLocalPosition(Vector3(0));
    GuideTextDesc->Owner().SetActive(false);
}

void GuideManager::UseNathorUiButton(Vector3 pos, Action action) {
    GetGuideTextDesc()->UseNathorUiButton(pos, std::move(action));
}

// ---- Tips of guides

Handle<::GuideTextTips> GuideManager::GuideTextTips() {
    if (!_guideTextTips) _guideTextTips = MakeGuidePiece<::GuideTextTips>("GuideText_Tips", pointerNoticeRoot);
    return _guideTextTips;
}

Handle<GuideTextForTeamTips> GuideManager::GuideTeamTips() {
    if (!_guideTeamTips)
        _guideTeamTips = MakeGuidePiece<GuideTextForTeamTips>("GuideTextForTeam_Tips", pointerNoticeRoot);
    return _guideTeamTips;
}

void GuideManager::ShowPopTips(const Step& guide) {
    if (!IsGiven(guide->GetPopPromptText())) return;
    GuideTextTips()->TextDisplay(guide->GetPopPromptText());
    _guideTextTips->PlaceHigh(AppState::GetGameMode() == GameMode::PVEBattle);
}

void GuideManager::HideGuideTextTips() {
    if (_guideTextTips) _guideTextTips->Owner().SetActive(false);
}

void GuideManager::ShowTeamTips(const Step& guide, Action action, const Handle<SceneObject>& tran) {
    GuideTeamTips()->TextDisplay(guide->GetSoldierTextGroup(), tran);
    _guideTeamTips->EndAction = std::move(action);
}

// Shows the notice with this key. If the card of a new hero is open, first waits until it has closed, because the
// notice would hide the hero's name.
Routine GuideManager::ShowNotice(std::string key) {
    co_await Until([] { return UIManager::GetCurrentUIName() != UIName::UI_GetHeroShow; });
    UIManager::ShowNoticeByLangueKey(key);
}

// ---- The highlight around a place

void GuideManager::InitMaskHighlight() {
    if (!maskHight) maskHight = MakeGuidePiece<ShowMaskHight>("ShowMaskHighLight", maskHightRoot);
    maskHight->HideHightLight();
}

void GuideManager::CheckMaskHight(Vector3 position, Vector2 size) {
    if (!maskHight) InitMaskHighlight();
    maskHight->ShowHighlight(position, size);
    // The highlight darkens everything around its place, also the ring of buttons or the window that contains the
    // pointer. So the pointer moves to a parent above the highlight.
    if (IsHaveFingerGuide()) CommonExtensions::SetParent(&GuideTextDesc->Owner(), pointerNoticeRoot, true);
}

void GuideManager::CheckMaskHight() {
    if (maskHight) maskHight->HideHightLight();
}
