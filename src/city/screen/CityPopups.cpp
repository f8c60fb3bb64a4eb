// The part of the class City that opens popups automatically when the player comes to the main screen.
#include "alliance/members/joining/RecommendAllianceModel.h"
#include "alliance/members/joining/RecommendAllianceUI.h"
#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/screen/City.h"
#include "city/screen/CityEntry.h"
#include "city/screen/FeastUI.h"
#include "city/screen/LocalPopHintManager.h"
#include "city/screen/TopBar.h"
#include "content/AssetManager.h"
#include "engine/input/Input.h"
#include "engine/input/TouchHold.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/signin/SevenSignModel.h"
#include "events/shop/ShopModel.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/GuideType.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/NoticeModel.h"
#include "player/PlayerInfoModel.h"
#include "rules/GuideId.h"
#include "ui/tips/SlideTipManager.h"
#include "ui/windows/AutomaticPopupManager.h"
#include "ui/windows/UIManager.h"

namespace {
constexpr double kPopupDelay = 0.1, kMorningDelay = 0.2, kHintDelay = 1;
constexpr double kShipStandsFree = 2;  // seconds in which the player sees the larger ship before it is celebrated

// Returns whether the city is still loading behind the picture that covers it. Windows would open above that picture.
bool IsCityCovered() {
    const auto city = CityManager::GetInstance();
    return city && !city->IsFilled();
}

}  // namespace

// Schedules the popups that open automatically. Does nothing while the window that the player chose after a battle
// still has to open. On the world map, the popups wait for the player's return, because they would open over the map
// just as the player sends a march.
void City::ExpectPopups() {
    CancelCall(&City::LateShowPopup);
    const auto city = CityManager::GetInstance();
    if (city && (!CityManager::IsShowMenu() || city->IsLoadCityFinish())) CallAfter(kPopupDelay, &City::LateShowPopup);
}

// Shows the offer that follows a defeat, if it arrived while the player was on the map. At the first entry after the
// login, CheckAutomaticPopup does this.
void City::CheckDamgeGift() {
    if (App::isFirstNotice) return;
    LocalPopHintManager::Instance()->isMorning = false;
    if (!LocalPopHintManager::IsBusy()) Model<ShopModel>()->AutoShowDamage(/*firstCheck=*/false);
    LocalPopHintManager::Instance()->OfferMonthCard();
    const auto gifts = Model<SevenSignModel>();
    const auto hero = Model<HeroModel>()->SecDayReardInfo();
    const bool isHeroReady = hero && hero->got && !Model<TaskModel>()->IsDebutOpen();  // after her first battle
    if (isHeroReady && std::exchange(gifts->isPostponed, false) && gifts->IsWaiting())
        AutomaticPopupManager::Instance()->AddPopup(AutomaticPopupManager::PopupLayer::DailySign,
                                                    UIName::UI_SignIn7Days_win);
    ExpectPopups();
}

// If a newcomer starts the game again before the gifts have come, only a greeting after a long absence and the hero of
// the second day open the popups.
void City::CityFirstIn() {
    if (CityEntry::HasComeWith(kFirstGifts) || Model<NoticeModel>()->isForce ||
        Model<HeroModel>()->IsSecondDayGiftReady())
        CheckAutomaticPopup();
    LateShowPopup();
    ExpectHints();  // otherwise only closing a popup would bring the news of a new level
}

void City::CheckAutomaticPopup() {
    if (!UIManager::CurrentUI() || LocalPopHintManager::IsBusy()) return;
    const bool hasNews = std::exchange(App::isFirstNotice, false) && Model<NoticeModel>()->isForce;
    const bool isHeroHere = Model<HeroModel>()->IsSecondDayGiftReady();
    LocalPopHintManager::Instance()->isMorning = hasNews || isHeroHere;
    if (hasNews)
        AutomaticPopupManager::Instance()->AddPopup(AutomaticPopupManager::PopupLayer::Notice,
                                                    UIName::UI_NoticeInGame_win);
    // On the second day, the gift with the hero takes the place of the daily one. The hero brings it herself, unless
    // she has come to greet the player before, or the city is already large.
    Model<SevenSignModel>()->isPostponed = isHeroHere;
    isHeroArriving = isHeroHere && !CityEntry::HasComeWith(GuideId::kArrivalUntilShip) &&
                     !Model<PlayerInfoModel>()->IsHaveGuide(GuideId::Arrival);
    if (isHeroArriving) return;
    if (isHeroHere || Model<SevenSignModel>()->IsWaiting())
        AutomaticPopupManager::Instance()->AddPopup(
            AutomaticPopupManager::PopupLayer::DailySign,
            isHeroHere ? UIName::SecDaySendHero_win : UIName::UI_SignIn7Days_win);
    Model<ShopModel>()->AutoShowDamage(/*firstCheck=*/false);
    // A morning has the news and the gifts. The titan's new skin can wait for the player's next visit.
    if (!hasNews) Model<ActivityModel>()->AutoShowSkinActivity();
}

void City::LateShowPopup() {
    const bool isReceiving = TopBar::Current() && TopBar::Current()->IsReceiving();
    if (isReceiving || IsCityCovered() || Input::Current().IsTapping())
        return CallAfter(kPopupDelay, &City::LateShowPopup);
    if (!UIManager::CurrentUI()) return;
    if (LocalPopHintManager::IsBusy()) {
        if (isHeroArriving) CallAfter(1, &City::LateShowPopup);
        return;
    }
    // If a guide led the player when the city was first entered, as it leads each newcomer, the popups come later, but
    // not before the announcement of a new level. On the first day, they only come if a notice has to open by itself,
    // such as the greeting after a long absence.
    const bool isQuiet =
        CityEntry::HasComeWith(kFirstGifts) && !Model<BuildingInfoModel>()->IsUpdateBuilding(BuildType::Ship);
    if (App::isFirstNotice && !CityManager::FirstEnterGame && isQuiet) {
        if (Model<HeroModel>()->IsFirstDay() && !Model<NoticeModel>()->isForce)
            App::isFirstNotice = false;
        else
            CheckAutomaticPopup();
    }
    // The player may have collected the gift by the button meanwhile.
    if (isHeroArriving && Model<HeroModel>()->IsSecondDayGiftReady()) {
        if (Model<BuildingInfoModel>()->IsUpdateBuilding(BuildType::Ship) && !std::exchange(hasFinishedShip, true))
            return void(StartRoutine(FinishShip()));
        isHeroArriving = false;
        LocalPopHintManager::Instance()->isMorning = true;
        const auto guide = GuideTypeManager::Instance()->GetDataByID(GuideId::Arrival);
        return Model<PlayerInfoModel>()->StartGuide(
            {.guideTypeId = guide->GetId(), .type = guide->GetStepGroup().at(0), .val = {0}});
    }
    AutomaticPopupManager::Instance()->ShowPopup();
}

// Celebrates that the ship has grown in the night: the builders take down the scaffold, and the new level is announced.
// Then the hero of the second day comes out.
Routine City::FinishShip() {
    const TouchHold hold;
    if (const auto ship = CityManager::FindBuilding(kShipBlock)) ship->PlayWallInstantAnimation(BuildType::Ship);
    co_await Seconds(kShipStandsFree);
    LocalPopHintManager::Instance()->isMorning = false;
    LocalPopHintManager::Instance()->RefreshTips(/*showLastLevel=*/true);
    LateShowPopup();  // does nothing while the announcement is open
}

// ---- News of the player's progress

void City::ExpectHints() {
    CancelCall(&City::RefreshPopHint);
    const bool hasShipGrown = Model<BuildingInfoModel>()->IsUpdateBuilding(BuildType::Ship);
    // After the gifts of a morning, the player is about to tap something, and a window that opens later would take that
    // tap.
    const bool isMorning = LocalPopHintManager::Instance()->isMorning;
    CallAfter(isMorning ? kMorningDelay : hasShipGrown ? kShipStandsFree : kHintDelay, &City::RefreshPopHint);
}

void City::RefreshPopHint() {
    if (UIManager::IsShowingRewards() || IsCityCovered() || Input::Current().IsTapping()) return ExpectHints();
    if (GuideManager::IsInNewPlayerGuide()) return;
    if (!UIManager::CurrentUI()) return;
    // While the gift of the day waits, nothing else opens before the player's own tap. On the second day, the gift
    // comes after the new hero's first battle.
    if (!Model<SevenSignModel>()->IsWaiting()) LocalPopHintManager::Instance()->isMorning = false;
    SlideTipManager::Instance()->ShowMissed();
    // A new season is celebrated when the player comes to the city, not in the middle of something.
    if (isFirstPop)
        if (const auto season = Feast::OfNewSeason()) Model<PlayerInfoModel>()->AddGuideToStack(*season);
    LocalPopHintManager::Instance()->RefreshTips(std::exchange(isFirstPop, false));
}

// ---- The recommended alliance

void City::InitRecommendAlliance() {
    if (!recommendAllianceUI)
        recommendAllianceUI = AssetManager::Instance()
                                  ->LoadPrefab("LeagueRecommend")
                                  ->Instantiate(&Owner())
                                  ->GetComponent<RecommendAllianceUI>();
    Model<RecommendAllianceModel>()->InitTimer();
    ShowRecommendAlliance();
}

void City::HideRecommendAlliance(const Value& hasGuideEnded) {
    if (recommendAllianceUI) recommendAllianceUI->HideRecommend(hasGuideEnded.Or(0) == 1);
}

void City::ShowRecommendAlliance() {
    if (OvrenTaskManager::IsInGuide()) return;
    recommendAllianceUI->InitUIData(Model<RecommendAllianceModel>()->FindAlliance);
}
