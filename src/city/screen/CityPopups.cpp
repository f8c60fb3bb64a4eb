// What opens by itself when the player comes to the main screen.
#include "alliance/members/RecommendAllianceModel.h"
#include "alliance/members/RecommendAllianceUI.h"
#include "city/screen/City.h"
#include "city/screen/LocalPopHintManager.h"
#include "content/AssetManager.h"
#include "engine/content/Template.h"
#include "net/ModelManager.h"
#include "player/NoticeModel.h"
#include "ui/windows/AutomaticPopupManager.h"
#include "ui/windows/UIManager.h"

namespace {
constexpr double kPopupDelay = 0.1, kHintDelay = 1;
}

void City::ExpectPopups() {
    CancelCall(&City::LateShowPopup);
    CancelCall(&City::RefreshPopHint);
    if (const auto offers = Model<RecommendAllianceModel>()) offers->InitTimer();
    ShowRecommendAlliance();
    CallAfter(kPopupDelay, &City::LateShowPopup);
    CallAfter(kHintDelay, &City::RefreshPopHint);
}

void City::LateShowPopup() {
    const auto popups = AutomaticPopupManager::Instance();
    if (!popups || !UIManager::CurrentUI() || LocalPopHintManager::IsBusy()) return;
    const auto notices = Model<NoticeModel>();
    if (notices && std::exchange(notices->isForce, false))
        popups->AddPopup(AutomaticPopupManager::PopupLayer::Notice, UIName::UI_NoticeInGame_win);
    popups->ShowPopup();
}

void City::RefreshPopHint() {
    const auto hints = LocalPopHintManager::Instance();
    if (!hints || !UIManager::CurrentUI()) return;
    if (!UIManager::IsShowingRewards()) return hints->RefreshTips();
    CancelCall(&City::RefreshPopHint);
    CallAfter(kHintDelay, &City::RefreshPopHint);
}

void City::ShowRecommendAlliance() {
    const auto offers = Model<RecommendAllianceModel>();
    const bool isWanted = offers && offers->FindAlliance && RecommendAllianceModel::IsShowRecommend();
    if (recommendAlliance && !isWanted) recommendAlliance->Owner().Destroy();
    if (!isWanted) return;
    if (!recommendAlliance)
        recommendAlliance = AssetManager::Instance()
                                ->LoadPrefab("LeagueRecommend")
                                ->Instantiate(&Owner())
                                ->GetComponent<RecommendAllianceUI>();
    recommendAlliance->InitUIData(offers->FindAlliance);
}
