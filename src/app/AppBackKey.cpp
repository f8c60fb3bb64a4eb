#include "app/App.h"

#include <utility>

#include "app/SceneName.h"
#include "city/screen/City.h"
#include "content/LoadingErrorPanel.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "hero/recruit/DrawCardGroupList.h"
#include "net/ModelManager.h"
#include "platform/LocalSupportDesk.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"

namespace {

constexpr double kDelay = 0.2;      // before a press takes effect
constexpr double kLongPress = 0.1;  // a press that lasts longer is taken back
constexpr double kDeadTime = 0.5;

bool IsNewPlayer() {
    const auto player = Model<PlayerInfoModel>();
    return player && player->GetPlayerInfo() && player->GetFTE();
}

void Quit() { Engine::Current().Quit(); }

}  // namespace

void App::OnEscape(bool IsEscape) {
    if (IsNewPlayer()) return;
    const double now = Clock::RealTime();
    const bool isPressed = IsEscape || Input::Current().IsKeyDown("Escape");
    if (isPressed && now > _lastEscapeEndTime) {
        if (_lastEscapeTime == 0)
            _lastEscapeTime = now + kDelay;
        else if (_lastEscapeTime < now + kDelay - kLongPress)
            _doubleEscapeTime = true;
    }
    if (_lastEscapeTime == 0 || now < _lastEscapeTime) return;
    _lastEscapeTime = 0;
    _lastEscapeEndTime = now + kDeadTime;
    if (!std::exchange(_doubleEscapeTime, false) && !IsCanNotQuit()) GoBack();
}

bool App::IsCanNotQuit() const {
    const bool isRecruiting = UIManager::Instance() && Cast<DrawCardGroupList>(UIManager::GetCurrentUI());
    return isCanNotQuit || isRecruiting || GuideManager::IsInNewPlayerGuide() || OvrenTaskManager::CanNotShowCity();
}

void App::GoBack() {
    if (const auto desk = SceneObject::FindComponent<LocalSupportDesk>()) return desk->Close();
    if (GetGameMode() == GameMode::SwitchLoading || UIManager::IsBlocked()) return;
    if (LoadingErrorPanel::IsActive()) return;  // its button may be the only way on
    // While a scene opens its bars, one of them is the top window. It must stay.
    const std::string top = UIManager::GetCurrentUIName();
    const bool hasWindow = !top.empty() && top != UIName::UI_TopBar && top != UIName::UI_FanPopup;
    // The window closes as by its own button: it may have to keep a choice, or to tell somebody who waits for its end.
    if (hasWindow && !UIManager::CurrentUI() && !UIManager::CurrentUIBattle())
        return UIManager::GetCurrentUI()->CloseUI();
    if (!UIManager::Instance() || UIManager::IsScene(SceneName::MainPlain)) return ShowExitGame();
    if (const auto world = WorldMapManager::Instance(); world && world->CityUI) world->CityUI->ChangeCityScene();
}

void App::ShowExitGame() {
    if (!TouchRouter::IsOn()) return;  // nobody could answer
    const std::string question = LocalizationMgr::GetTextForKey("Tips.QuitGame");
    if (UIManager::Instance()) return UIManager::OpenConfirmPopupWithTwoButtonUi({question}, &Quit);
    LoadingErrorPanel::OpenTwoButton(question, {LocalizationMgr::GetTextForKey("Btn.Confirm"), &Quit},
                                     {LocalizationMgr::GetTextForKey("Btn.Cancel"), nullptr});
}
