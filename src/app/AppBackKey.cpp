#include "app/App.h"

#include "app/SceneName.h"
#include "city/scene/CityManager.h"
#include "city/screen/City.h"
#include "content/LoadingErrorPanel.h"
#include "core/AudioManager.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "hero/recruit/DrawCardGroupList.h"
#include "hero/recruit/SecDaySendHeroUiInfo.h"
#include "net/ModelManager.h"
#include "platform/LocalSupportDesk.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"
#include "world/menus/MapCityMenuManager.h"

namespace {

// Seconds after a press in which the back key does nothing, so that a double press closes only one window.
constexpr double kDeadTime = 0.5;

bool IsNewPlayer() {
    const auto player = Model<PlayerInfoModel>();
    return player && player->GetPlayerInfo() && player->GetFTE();
}

void Quit() { Engine::Current().Quit(); }

// Closes the round menu of a building, or the menu of the map. Returns false if neither is open.
bool CloseMenuInScene() {
    if (const auto city = CityManager::GetInstance(); city && city->CloseRing()) return true;
    const auto world = WorldMapManager::Instance();
    if (!world || !MapCityMenuManager::Instance()->IsShowMenu()) return false;
    if (!world->CancleFollowTarget()) MapCityMenuManager::Instance()->HideMenu();
    return true;
}

}  // namespace

void App::OnEscape(bool IsEscape) {
    if (IsNewPlayer()) return;
    const Input& input = Input::Current();
    // While the player types, the text field takes the key, so that IsKeyDown doesn't report it.
    const bool isPressed = IsEscape || (input.IsKeyPressed("Escape") && input.IsKeyDown("Escape"));
    const double now = Clock::RealTime();
    if (!isPressed || now <= _lastEscapeEndTime) return;
    _lastEscapeEndTime = now + kDeadTime;
    const auto guide = NewPlayerGuide::Running();
    const bool isAsked = UIManager::Instance() && UIManager::GetCurrentUIName() == UIName::UI_ConfirmPopup;
    if (guide && guide->IsInGuide() && TouchRouter::IsOn() && !isAsked) return guide->OnBackKey();
    if (!IsCanNotQuit()) GoBack();
}

bool App::IsCanNotQuit() const {
    const bool isRecruiting = UIManager::Instance() && Cast<DrawCardGroupList>(UIManager::GetCurrentUI());
    return isCanNotQuit || isRecruiting || GuideManager::IsInNewPlayerGuide() || OvrenTaskManager::CanNotShowCity();
}

void App::GoBack() {
    if (const auto desk = SceneObject::FindComponent<LocalSupportDesk>()) return desk->Close();
    if (GetGameMode() == GameMode::SwitchLoading || UIManager::IsBlocked()) return;
    if (LoadingErrorPanel::IsActive()) return;  // a blocking message stays, because only its button may lead on
    // While a scene is being opened, the top bar can be the top window. The back key must not close it.
    const std::string top = UIManager::GetCurrentUIName();
    const bool hasWindow = !top.empty() && top != UIName::UI_TopBar && top != UIName::UI_FanPopup;
    // If a window is open, closes it by CloseUI, as its own button does: the window may have to store a choice, or to
    // notify code that waits for its end.
    if (hasWindow && !UIManager::CurrentUI()) {
        const auto window = UIManager::GetCurrentUI();
        window->CloseUI();
        // The sound tells that the window has closed. Some windows refuse to close, such as that of a running battle.
        if (UIManager::GetCurrentUI() != window) AudioManager::PlaySfx(AudioManager::BtnBackSound);
        return;
    }
    if (CloseMenuInScene()) return;
    if (!UIManager::Instance() || UIManager::IsScene(SceneName::MainPlain)) return ShowExitGame();
    if (const auto world = WorldMapManager::Instance(); world && world->CityUI) world->CityUI->ChangeCityScene();
}

void App::ShowExitGame() {
    if (!TouchRouter::IsOn()) return;  // touches are blocked, so the player couldn't answer whether to quit
    // A conversation may follow the rewards, and would cover the question.
    if (UIManager::Instance() && UIManager::IsShowingRewards()) return;
    const std::string question = LocalizationMgr::GetTextForKey("Tips.QuitGame");
    // If the game is guiding the player with a pointing hand, ends that, because the hand would cover the buttons.
    if (OvrenTaskManager::IsInGuide()) OvrenTaskManager::Instance()->StopTask();
    if (UIManager::Instance()) {
        // New players who leave early read below the question what they can look forward to.
        const std::string tomorrow = SecDaySendHeroUiInfo::DescribeTomorrow();
        const Values texts = tomorrow.empty() ? Values{question, Word("Title.Tips")} : Values{tomorrow, question};
        return UIManager::OpenConfirmPopupWithTwoButtonUi({texts[0], texts[1], Word("Btn.Quit")}, &Quit);
    }
    LoadingErrorPanel::OpenTwoButton(question, {LocalizationMgr::GetTextForKey("Btn.Quit"), &Quit},
                                     {LocalizationMgr::GetTextForKey("Btn.Cancel"), nullptr});
}
