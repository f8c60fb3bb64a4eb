/*
 * Shows the gift of the second day with its countdown, and leads the player from collecting it to
 * the hero's arrival. GetSecDayReward() sends the order; after the answer, the reward window
 * opens, and closing the chain are either TellStory() and then CallHero(), or CallHero() alone.
 * The helpers are free functions, because these steps run after this window has been closed.
 * HeroModel supplies the remaining time, and DescribeNight() serves both the window and
 * DescribeTomorrow().
 */
#include "hero/recruit/SecDaySendHeroUiInfo.h"

#include "battle/screen/ExpeditionPlotUI.h"
#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/JobModel.h"
#include "city/screen/CityQueue.h"
#include "content/AssetManager.h"
#include "gds/ServerConfig.h"
#include "hero/roster/HeroInfoController.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/skills/HeroSkillIcons.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/NoticeModel.h"
#include "player/PlayerInfoModel.h"
#include "rules/GuideId.h"
#include "rules/OwnNoticeId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/AutomaticPopupManager.h"
#include "ui/windows/UIManager.h"

BIND(SecDaySendHeroUiInfo, heroName, tonight, LeftTime, heroIcon, JobImage, BtnObj, items, Skills, GetSecDayReward,
     ShowGrowType)

namespace {

std::vector<Ref<ItemInfoEntity>> SecondDayGift() {
    std::vector<Ref<ItemInfoEntity>> items;
    // Each entry is [id, count]. Entries that are too short or have the id 0 are skipped: {{101,
    // 5}, {0, 3}, {102}} gives a single item.
    for (const auto& item : ServerConfigManager::Instance()->GetSecondDayLandingAward())
        if (item.size() > 1 && item[0] != 0) items.push_back(ItemInfoEntity::Of(item[0], item[1]));
    return items;
}

Ref<HeroData> GiftedHero() {
    return Model<HeroModel>()->GetHeroDataForId(ServerConfigManager::Instance()->GetSecondDayLandingShow());
}

// Makes the news of the night open once the new hero's card is closed. The news names goals for today, and the first
// one may be a battle with this hero.
void ExpectNews() {
    if (std::ranges::count(Model<NoticeModel>()->GetNotices(), OwnNoticeId::WhileAway,
                           [](const auto& item) { return item->notice->id; }) > 0)
        AutomaticPopupManager::Instance()->AddPopup(AutomaticPopupManager::PopupLayer::Notice,
                                                    UIName::UI_NoticeInGame_win);
}

// Lets the hero join, who costs the shards of the gift.
void CallHero() {
    const auto hero = GiftedHero();
    // The hero is paid for with shards, so the gift must have been credited before this point. If
    // the call isn't possible, no card opens, and ExpectNews() isn't passed on either.
    if (!Model<HeroModel>()->IsCanCallHero(*hero)) return;
    HeroInfoController::CallAndWelcome(hero->heroId, &ExpectNews);
}

void TellStory() {
    const int story = ServerConfigManager::Instance()->GetHeroBackGuideText();
    const auto window = UIManager::OpenMenuUI(UIName::UI_ExpeditionPlot, {story, /*isStart=*/false, 0});
    // The hero joins only when the dialog has finished, not when it opens.
    if (const auto talk = Cast<ExpeditionPlotUI>(window)) talk->DialogFinishHandler = CallHero;
}

// Returns what will be ready on the next morning: the builders' and scientists' work, and the expeditions.
std::string DescribeNight() {
    // Building jobs come first, then research, each with its own name. Expeditions follow as one
    // entry with their number, so two jobs and three expeditions give three entries.
    std::vector<std::string> works;
    for (const auto& job : Model<JobModel>()->GetBuildJobOperations()) works.push_back(CityQueue::NameOfTarget(*job));
    for (const auto& job : Model<JobModel>()->GetJobOperationByType(JobType::Upgrading_Tech))
        works.push_back(CityQueue::NameOfTarget(*job));
    const auto away = std::ranges::count(Model<HeroModel>()->GetArchaeologysTaskList()->Tasks,
                                         ArchaeologysTaskState::progressing, &Msg::ArchaeologysTask::State);
    if (away > 0) works.push_back(Word("UI.NameAndNumber", {Word("Explore.Title"), static_cast<int>(away)}));
    // An empty result lets callers leave out the whole paragraph.
    return works.empty() ? "" : Word("UI.ReadyByMorning", {fmt::format("{}", fmt::join(works, "  ·  "))});
}

}  // namespace

void SecDaySendHeroUiInfo::InitUIData(const Values&) {
    const auto hero = GiftedHero();
    heroName->SetText(hero->GetHeroNameWithQuality());
    heroIcon->SetSprite(
        AssetManager::Instance()->LoadSprite(hero->gdsHero->GetIcon(), AssetManager::UISprite_Path_BustPath));
    JobImage->SetSprite(hero->GetDutyIcon());
    Skills->Show(*hero);
    // Kept for ShowGrowType(), which has no access to the hero.
    dutyTip_ = hero->gdsHero->GetGrowthTypeTips();
    JobImage->GetComponentInParents<UIMaskManager>()->AddClickArea(JobImage->Owner().Rect());
    FillCells(items, SecondDayGift());
    // The preview of the night needs both conditions: the player has had the Sunrise guide, and
    // the gift is still to come. Otherwise the field is cleared.
    const bool isEveningOver =
        Model<PlayerInfoModel>()->IsHaveGuide(GuideId::Sunrise) && Model<HeroModel>()->IsFirstDay();
    tonight->SetText(isEveningOver ? DescribeNight() : "");
    // Called once directly, because the repeated call first comes after a second, and until then
    // the button and the time would be unset.
    ShowSecondTime();
    CallEvery(1, &SecDaySendHeroUiInfo::ShowSecondTime, 1);
}

std::string SecDaySendHeroUiInfo::DescribeTomorrow() {
    if (!Model<HeroModel>()->IsFirstDay()) return "";
    const std::string night = DescribeNight();
    // The night's part is separated by a blank line and dropped together with that line if nothing
    // is in progress.
    return Word("Tips.QuitFirstDay", {GiftedHero()->GetHeroName()}) + (night.empty() ? "" : "\n\n" + night);
}

void SecDaySendHeroUiInfo::ShowGrowType(Handle<SceneObject> anchor) { OpenAttributeTips(dutyTip_, *anchor); }

void SecDaySendHeroUiInfo::ShowSecondTime() {
    // Each call gets a value freshly derived from the server's clock, so a late or missed call
    // doesn't distort the countdown. The gift's message must have arrived before the window opens,
    // since the pointer is used directly.
    const int64_t left = Model<HeroModel>()->SecDayReardInfo()->lefttime;
    UIManager::SetButtonInteractable(BtnObj, left <= 0);
    LeftTime->SetText(left > 0 ? LocalizationMgr::GetTextForKey("UI.HeroRecruitmentTime", {left}) : "");
}

void SecDaySendHeroUiInfo::GetSecDayReward() {
    // The time is checked again here, independently of the button's state.
    if (Model<HeroModel>()->SecDayReardInfo()->lefttime > 0)
        return UIManager::ShowNoticeByLangueKey("Tips.NotYetinTime");
    // The callback captures nothing, so it doesn't depend on this window, which CloseAllUi()
    // closes.
    SendOrder(Msg::GetSecondDayLoginReward{}, [] {
        UIManager::CloseAllUi();
        // If the hero has greeted the player in the street, she has said enough.
        const bool hasSpoken = Model<PlayerInfoModel>()->IsHaveGuide(GuideId::Arrival);
        // The next step is handed over as a callback, because CallHero() needs the shards that are
        // shown here.
        UIManager::OpenRewardsTips(SecondDayGift(), hasSpoken ? &CallHero : &TellStory, /*isWait=*/true);
    });
}
