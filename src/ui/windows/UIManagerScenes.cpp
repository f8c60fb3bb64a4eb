#include "core/AppState.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenObjectPool.h"
#include "core/ZNGameState.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "net/BlockUI.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/TransitionalControl.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr float kIsRead = 0.899f;  // progress at which a scene is ready to be activated
// Frames between loading and activating a scene, in which the transition screen appears with its tips.
constexpr int kFramesBeforeTakeover = 10;

void DestroyChildren(const Handle<SceneObject>& root) {
    while (const auto child = root->Child(0)) child->DestroyNow();
}

}  // namespace

void UIManager::LoadSceneForName(const std::string& name, Action loaded) {
    if (AppState::GetGameMode() == GameMode::SwitchLoading) return;
    Instance()->callBackAfterLoading = std::move(loaded);
    Instance()->SwitchScene(name, nullptr);
}

void UIManager::LoadOpeningSceneForName(const std::string& name, Action covered) {
    if (AppState::GetGameMode() == GameMode::SwitchLoading) return;
    UIManager& manager = *Instance();
    manager.SwitchScene(name, [&manager, covered] {
        manager.mTransitionalAnimation->ChangeOpeningBg();
        covered();
    });
}

// Switches to a scene. A switch that is still running is cancelled, for example if the player logs in anew while a
// scene is loading.
void UIManager::SwitchScene(const std::string& name, Action covered) {
    StopRoutine(loading_);
    Scenes::Current().Abort();
    DestoryScene();
    sceneName = name;
    AppState::SetGameMode(GameMode::SwitchLoading);
    ShowStartTransitional([this, covered] {
        covered();
        canvasOne->Owner().SetActive(false);
        loading_ = StartRoutine(LoadScene());
    });
}

void UIManager::DestoryScene() {
    UIManager& manager = *Instance();
    manager.onLeavingScene();
    // The stack is emptied first, so that no window resumes as the top one. Windows that must be answered are kept.
    auto windows = std::exchange(manager.mUIStack, {});
    for (const auto& window : windows)
        if (window && window->MustBeAnswered()) manager.mUIStack.push_back(window);
    for (; !windows.empty(); windows.pop_back())
        if (windows.back() && !windows.back()->MustBeAnswered()) windows.back()->Owner().DestroyNow();
    for (const auto& root : {GetMenuRoot(), GetHUDRoot(), GetFloorRoot()}) DestroyChildren(root);
    OvrenObjectPool::Cleanup();
}

Routine UIManager::LoadScene() {
    co_await EndOfFrame();
    const Ref<SceneLoad> load = Scenes::Current().Load(sceneName, Scenes::Activation::Held);
    // Each call of Progress loads a part of the scene. The game stands still meanwhile, behind the transition screen.
    while (load->Progress() < kIsRead) continue;
    for (int i = 0; i < kFramesBeforeTakeover; ++i) co_await EndOfFrame();
    load->Allow();
    while (!load->IsDone()) co_await EndOfFrame();
    co_await EndOfFrame();
    // Even if the callback fails, the player must get to a working scene.
    const bool isGood = Guarded(*this, "after loading a scene", [then = callBackAfterLoading] {
        if (const auto& state = AppState::GameState) state->Init();
        then();
    });
    if (!isGood) onBrokenScene();
    if (!IsScene(sceneName)) co_return;  // the callback has already switched to another scene
    Assets::Current().UnloadUnused();
    ShowEndTransitional();
    OvrenEventManager::SendMessage(EventName::ChangeScenes);
}

bool UIManager::IsScene(std::string_view name) { return Scenes::Current().ActiveName() == name; }

void UIManager::ShowStartTransitional(Action covered) {
    UIManager& manager = *Instance();
    auto& screen = manager.mTransitionalAnimation;
    if (!screen) screen = Create("Transitional", &manager.mCanvas->Owner())->GetComponent<TransitionalControl>();
    screen->PlayStartAnimation(std::move(covered), manager.sceneName);
}

void UIManager::ShowEndTransitional() {
    if (const auto& screen = Instance()->mTransitionalAnimation) screen->PlayEndAnimation();
}

// ---- Waiting for the server ----

IBlockUI* UIManager::Block() {
    if (!mBlockLoading && mCanvas) mBlockLoading = Create(UIName::UI_BlockLoading, &mCanvas->Owner());
    return mBlockLoading && IsActive() ? mBlockLoading->GetComponentInChildren<IBlockUI>(true).Get() : nullptr;
}

void UIManager::ShowBlockLoadingUI() {
    if (IBlockUI* block = Instance()->Block()) block->ShowBlock();
}
void UIManager::ShowBlockLoadingUINow() {
    if (IBlockUI* block = Instance()->Block()) block->ShowBlockNow();
}
void UIManager::ShowReConnect() {
    if (IBlockUI* block = Instance()->Block()) block->ShowReconnect();
}
bool UIManager::IsBlocked() {
    if (!Instance() || !Instance()->mBlockLoading) return false;
    const IBlockUI* block = Instance()->Block();
    return block && block->IsShown();
}
void UIManager::HideBlockLoadingUI() {
    if (!Instance() || !Instance()->mBlockLoading) return;
    if (IBlockUI* block = Instance()->Block()) block->Hide();
}
