#include "city/screen/LocalPopHintManager.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/members/joining/RecommendAllianceModel.h"
#include "app/App.h"
#include "app/AppConfig.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/ship/ShiplevelUpUnlockUI.h"
#include "city/scene/plain/MainPlainExpandAni.h"
#include "city/scene/plain/PlainStage.h"
#include "city/screen/FeastUI.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/Input.h"
#include "events/shop/ShopModel.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/Army.h"
#include "gds/BuildingLevel.h"
#include "gds/GuideType.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/GuideId.h"
#include "ui/windows/AutomaticPopupManager.h"
#include "ui/windows/UIManager.h"

BIND(LocalPopHintManager)

namespace {

// First announced level of the main ship and of the player; lower ones are reached within minutes.
constexpr int kFirstCelebratedLevel = 3;
// Value of UpgradeBuildingTipsEntity's `data` that announces a new level of the main ship.
constexpr int kNewShipLevel = 1;
constexpr double kLevelArrives = 1;
constexpr double kLookAgain = 0.3, kRestBeforeChoice = 0.8;

// Returns whether the main screen shows a reward that the player has earned and not collected yet.
bool DoesRewardWait() {
    const auto task = Model<TaskModel>()->GetCityTaskTips();
    return task && (task->state == TaskState::Done || task->chapterRewardFlag);
}

// Returns whether this is a good moment to ask the player for a rating: not on the first day, not among the windows
// that open after the start, and not before a reward that the player has just earned.
bool IsTimeToRate() {
    constexpr double kStart = 300;  // seconds
    return !DoesRewardWait() && Clock::RealTime() > kStart && !Model<HeroModel>()->IsFirstDay();
}

bool DoesLevelOfferMonthCard(int shipLevel) {
    constexpr int levels[] = {10, 13};  // newcomers are asked for no money
    return std::ranges::count(levels, shipLevel) > 0;
}

}  // namespace

void LocalPopHintManager::OnCreate() {
    Singleton::OnCreate();
    if (!IsInstance()) return;
    OvrenEventManager::RegisterMessage(EventName::MainPlainExpandCloseUI, this, &LocalPopHintManager::AfterExpansion);
}

bool LocalPopHintManager::IsBusy() {
    return Model<PlayerInfoModel>()->GetFTE() || GuideManager::IsInNewPlayerGuide() || OvrenTaskManager::IsInGuide() ||
           MainPlainExpandAni::IsFlying();
}

bool LocalPopHintManager::IsShipNewsDue() {
    return App::GetGameMode() == GameMode::City && !IsBusy() &&
           Model<BuildingInfoModel>()->IsUpdateBuilding(BuildType::Ship);
}

// ---- Finding news for the player

void LocalPopHintManager::RefreshTips(bool showLastLevel) {
    if (IsBusy()) return;
    ShowUnlockBuildTypeTips(showLastLevel);
    PlayerUpgradeFinish();
    GetShowRecommendAllianceData();
    ShowGuideTips();
}

void LocalPopHintManager::RefreshPlayerUpgrade() {
    PlayerUpgradeFinish();
    ShowGuideTips();
}

void LocalPopHintManager::ShowUnlockBuildTypeTips(bool showLastLevel) {
    const auto buildings = Model<BuildingInfoModel>();
    if (!buildings->IsUpdateBuilding(BuildType::Ship)) return;
    const int told = PlayerPreferenceData::GetIntFromPref(
        fmt::format("{}{}", PlayerPreferenceData::SaveBuildingLevel, int{BuildType::Ship}));
    const int level = showLastLevel ? buildings->GetShipLevel() : std::max(kFirstCelebratedLevel, told + 1);
    Model<PlayerInfoModel>()->AddGuideToStack(
        UpgradeBuildingTipsEntity{.data = kNewShipLevel, .buildingLevel = level, .isBaseLevelUp = true});
}

void LocalPopHintManager::PlayerUpgradeFinish() {
    const auto player = Model<PlayerInfoModel>();
    if (std::exchange(player->playerUpgrade, false) || !player->IsPlayerUpgrade()) return;
    player->AddGuideToStack(UpgradeBuildingTipsEntity{.isPlayerLevel = true});
}

void LocalPopHintManager::GetShowRecommendAllianceData() {
    const auto offers = Model<RecommendAllianceModel>();
    if (offers && std::exchange(offers->IsNew, false)) Model<PlayerInfoModel>()->AddGuideToStack(offers->FindAlliance);
}

void LocalPopHintManager::DelayShowArmyUpgradeUI(int blockId) {
    CallAfter(kLevelArrives, [this, blockId] { ShowArmyUpgradeUI(blockId); });
}

void LocalPopHintManager::ShowArmyUpgradeUI(int blockID) {
    const auto building = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockID);
    if (!building || building->GetLevel() < 2) return;  // a new barracks needs no announcement
    const int type = building->GetType(), level = building->GetLevel();
    const auto& units = ArmyManager::Instance()->GetAllDataDict();
    const bool isUnlocked = std::any_of(units.begin(), units.end(), [=](const auto& unit) {
        return unit.second->GetBuildId() == type && unit.second->GetBuildLevel() == level;
    });
    const bool isMonumentComplete =
        type == BuildType::Bunker && !BuildingLevelManager::Instance()->GetDataByID(building->GetID() + 1);
    if (!isUnlocked && !isMonumentComplete) return;
    Model<PlayerInfoModel>()->AddGuideToStack(isMonumentComplete ? Value(Feast::OfMonument(level))
                                                                 : Value(UpgradeArmyEntity{{type, level}}));
    ShowWhenFree();
}

// ---- Showing the news

void LocalPopHintManager::ShowGuideTips() {
    CancelCall(&LocalPopHintManager::ShowWhenFree);
    if (IsBusy() || isMorning) return;
    const auto player = Model<PlayerInfoModel>();
    const Value news = player->StartStackGuide();
    if (news.IsNothing()) return SayGoodNight();
    // A choice is final, so it doesn't open while the player is on the way to something else. Other news may come
    // first.
    if (news.Is<TaskParameterEntity>() && GuideId::IsChoice(news.As<TaskParameterEntity>().guideTypeId) &&
        Input::Current().RestTime() < kRestBeforeChoice) {
        ShowGuideTips();
        player->AddGuideToStack(news);
        return CallAfter(kLookAgain, &LocalPopHintManager::ShowWhenFree);
    }
    if (news.Is<TaskParameterEntity>()) return player->StartGuide(news.As<TaskParameterEntity>());
    if (news.Is<RecommendAllianceModel::Offer>()) {  // this is no window, so it doesn't hold up other news
        OvrenEventManager::SendMessage(EventName::ShowRecommendAlliance);
        return ShowGuideTips();
    }
    if (news.Is<NewKing>()) UIManager::OpenMenuUI(UIName::UI_FightingOutpost, {news.As<NewKing>().name});
    if (news.Is<Feast>()) {
        if (news.As<Feast>().IsSeen()) return ShowGuideTips();  // it was waiting twice
        UIManager::OpenMenuUI(FeastUI::kName, {news});
    }
    if (news.Is<UpgradeArmyEntity>())
        UIManager::OpenMenuUI(UIName::UI_UnitUnlock_fulltips, news.As<UpgradeArmyEntity>().obj);
    if (news.Is<RateNoticeEntity>()) {
        if (!player->IsRateNoticeDue()) return ShowGuideTips();  // the player has been asked meanwhile
        if (!IsTimeToRate()) {
            ShowGuideTips();
            return player->AddGuideToStack(news);
        }
        UIManager::OpenMenuUI(UIName::UI_RateNotice_win);
    }
    if (!news.Is<UpgradeBuildingTipsEntity>()) return;
    const auto level = news.As<UpgradeBuildingTipsEntity>();
    if (level.isPlayerLevel) PlayerLevelUpgradeAward();
    if (level.data == kNewShipLevel) ShipUpgrade(level.buildingLevel);
}

// Shows the latest announcement once nothing would cover it, neither a reward that still flies nor a finger that would
// tap it away. If the player has opened a window meanwhile, the return to the main screen brings the announcement.
void LocalPopHintManager::ShowWhenFree() {
    if (!UIManager::CurrentUI()) return;
    if (!UIManager::IsShowingRewards() && !Input::Current().IsTapping()) return ShowGuideTips();
    CallAfter(kLookAgain, &LocalPopHintManager::ShowWhenFree);
}

// After the first evening's last battle, Nerin says good night as soon as the player can only wait.
void LocalPopHintManager::SayGoodNight() {
    const auto player = Model<PlayerInfoModel>();
    const auto tasks = Model<TaskModel>();
    const auto task = tasks->GetCityTaskTips();
    if (!task || task->waitsUntil == 0 || !tasks->IsEveningOver() || !UIManager::CurrentUI() ||
        App::GetGameMode() != GameMode::City)
        return;
    const auto guide = GuideTypeManager::Instance()->GetDataByID(GuideId::GoodNight);
    player->StartGuide({.guideTypeId = guide->GetId(), .type = guide->GetStepGroup().at(0), .val = {0}});
}

void LocalPopHintManager::PlayerLevelUpgradeAward() {
    const auto player = Model<PlayerInfoModel>();
    const bool isNew = player->IsPlayerUpgrade();  // false if another window has already announced the level
    if (isNew && player->GetPlayerInfo()->level >= kFirstCelebratedLevel) {
        UIManager::OpenMenuUI(UIName::UI_PlayerLevelUp_fulltips);
        return;
    }
    player->UpdatePlayerLevel();
    ShowGuideTips();
}

void LocalPopHintManager::ShipUpgrade(int level) {
    const auto buildings = Model<BuildingInfoModel>();
    // If another window has already announced this level, shows the next announcement instead.
    if (!buildings->IsUpdateBuilding(BuildType::Ship)) return ShowGuideTips();
    if (buildings->GetShipLevel() >= level) CityLevelUpgradeAward();
}

// Announces a new level of the main ship. New land is shown first. The window with the unlocked buildings follows after
// the flight.
void LocalPopHintManager::CityLevelUpgradeAward() {
    if (!PlainStage::IsNextDue()) return CityUpgradeShow();
    if (App::GetGameMode() == GameMode::City) return MainPlainExpandAni::ShowExpandUI();
    // On the world map, the announcement waits until the player is back in the city.
    Model<PlayerInfoModel>()->AddGuideToStack(UpgradeBuildingTipsEntity{
        .data = kNewShipLevel, .buildingLevel = Model<BuildingInfoModel>()->GetShipLevel(), .isBaseLevelUp = true});
}

void LocalPopHintManager::CityUpgradeShow() {
    const int level = Model<BuildingInfoModel>()->GetShipLevel();
    if (ShiplevelUpUnlockUI::OpenedBy(level).empty()) {
        ShiplevelUpUnlockUI::MarkSeen(level);
        return RefreshTips();
    }
    UIManager::OpenMenuUI(UIName::UI_ShipLevelUp_fulltips, {level});
    isMonthCardDue_ = DoesLevelOfferMonthCard(level);
}

void LocalPopHintManager::OfferMonthCard() {
    if (Model<HeroModel>()->IsFirstDay() || DoesRewardWait()) return;
    const auto config = AppConfig::Instance();
    if (!std::exchange(isMonthCardDue_, false) || !config || !config->OpenMonthCard) return;
    if (Model<ShopModel>()->HasMonthCard()) return;
    AutomaticPopupManager::Instance()->AddPopup(AutomaticPopupManager::PopupLayer::MonthCard,
                                                UIName::UI_MonthlyCard_win);
}

void LocalPopHintManager::AfterExpansion() {
    Model<BuildingInfoModel>()->IsUpdateBuilding(BuildType::Ship) ? CityUpgradeShow() : ShowGuideTips();
}
