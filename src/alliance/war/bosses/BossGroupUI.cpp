/*
 * Runs the event page of the group bosses, which has one panel for the time before the start and
 * another for the time after it. ShowPhase picks the panel by the server time, hides the other one
 * and hands over the data; the timer then drives the countdown and calls ShowPhase again when the
 * start passes. Both panels take their times and texts from BossGroupPhase. The later panel also
 * asks the server for the leading alliance and the ranking, and sends the player to a boss on the
 * map.
 */
#include "alliance/war/bosses/BossGroupUI.h"

#include "app/App.h"
#include "app/SceneName.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"
#include "world/model/WorldItemModel.h"

BIND(BossGroupPhase, titleText, countdownText, descText, rangeText)
BIND(BossGroupPrepare, rewardScroll)
BIND(BossGroupDoing, leaderText, normalPointsText, superPointsText, OnSearchNormal, OnSearchSuper, OnShowRank)
BIND(BossGroupUI, prepare, doing)

// ---- The page of the group bosses

void BossGroupUI::ShowActivity() {
    // The panel must have its start and end times before the first tick, since the countdowns are
    // computed from them.
    ShowPhase();
    OvrenTimeManager::Instance()->AddListener(this);
}

bool BossGroupUI::HasBegun() const { return OvrenUtils::GetCurrentSeverTime() >= activityInfo->startTime; }

void BossGroupUI::ShowPhase() {
    // Read once, so that the start can't pass between hiding one panel and filling the other.
    const bool hasBegun = HasBegun();
    hasBegun ? prepare->Hide() : doing->Hide();
    BossGroupPhase& phase = hasBegun ? static_cast<BossGroupPhase&>(*doing) : *prepare;
    // The panels expect different data: the running one needs the event itself, the earlier one
    // the table row with the rewards, which may be null.
    phase.InitUIData({hasBegun ? Value(activityInfo) : Value(activityCenter)});
    phase.InitTimeFormat(activityInfo->startTime, activityCenter ? activityCenter->GetLastDay() : 0);
    if (activityCenter) phase.InitData(activityCenter->GetActivityTitle(), activityCenter->GetActivityDesc());
}

void BossGroupUI::OvrenUpdate(float) {
    if (!HasBegun()) return prepare->ShowCountdown();
    // A running panel that is still inactive after the start shows that the switch is due.
    // ShowPhase must come before the countdown, because it sets the totalTime that the countdown
    // reads.
    if (!doing->Owner().IsActive()) ShowPhase();
    doing->ShowCountdown();
}

void BossGroupUI::OnDisable() {
    // Undoes the AddListener of ShowActivity, so that a hidden page gets no more ticks.
    if (const auto& timer = OvrenTimeManager::Instance()) timer->RemoveListener(this);
}

// ---- Both panels: before the event and during it

void BossGroupPhase::InitTimeFormat(int64_t startTime, int lastDay) {
    StartTime = startTime;
    // The end lies lastDay whole days after the start. The days are widened to 64 bits before the
    // multiplication, so the product isn't limited to the range of int.
    totalTime = startTime + int64_t{lastDay} * ActivityModel::kDay;
    rangeText->SetText(Word("UI.ActivityUTCTime", {StartTime, totalTime}));
}

void BossGroupPhase::InitData(const std::string& title, const std::string& desc) {
    titleText->SetText(Word(title));
    descText->SetText(Word(desc));
}

// ---- The panel before the event

void BossGroupPrepare::InitUIData(const Values& parameters) {
    BossGroupPhase::InitUIData(parameters);
    std::vector<Ref<ItemInfoEntity>> rewards;
    if (const auto row = parameters[0].Maybe<Ref<Ovren::GDS::ActivityCenter>>()) {
        // The table lists each item once. The best alliance gets more of some, and the larger the ship, the more.
        const auto prizes = ActivityModel::GetLoopActivityRewards(row->GetID());
        // Keeps the order of the table. An item that is also among the prizes is shown as that
        // prize entry, any other with a count of 1: for the ids 11 and 12 with a prize only for
        // 12, the list holds one piece of 11 and the prize entry of 12.
        for (const int id : row->GetRewardDisplay()) {
            const auto prize = std::ranges::find(prizes, id, [](const auto& item) { return item->id; });
            rewards.push_back(prize != prizes.end() ? *prize : ItemInfoEntity::Of(id, 1));
        }
    }
    FillCells(rewardScroll, rewards);
}

void BossGroupPrepare::ShowCountdown() {
    countdownText->SetText(
        Word("UI.ActivestartTime", {static_cast<int>(StartTime - OvrenUtils::GetCurrentSeverTime())}));
}

// ---- The panel during the event

void BossGroupDoing::InitUIData(const Values& parameters) {
    BossGroupPhase::InitUIData(parameters);
    activityInfo = parameters[0].As<Ref<Msg::ActivityInfo>>();
    // An empty name shows the invitation to take part until the server's answer brings the leader.
    ShowLeader("");
    ShowPoints();
    const auto show = [this](const Ref<Msg::ActivityInfo>& answer) { ShowLeader(answer->allianceName); };
    FetchFromServer<Msg::ActivityInfo>(Msg::GetActivityInfo{.id = activityInfo->id}, {this, show});
}

void BossGroupDoing::ShowLeader(const std::string& allianceName) {
    // This text is optional in the panel, unlike the ones that ShowPoints fills.
    if (leaderText)
        leaderText->SetText(Word("UI.TopLeague", {allianceName.empty() ? Word("UI.LeagueParticipate") : allianceName}));
}

void BossGroupDoing::ShowPoints() {
    const auto& points = ServerConfigManager::Instance()->GetBossKillPoint();
    // Entry 0 belongs to the normal bosses and entry 1 to the super bosses. With fewer than two
    // entries both texts stay as they are.
    if (points.size() < 2) return;
    normalPointsText->SetText(Word("UI.BossgroupIntegral", {points[0]}));
    superPointsText->SetText(Word("UI.BossgroupIntegral", {points[1]}));
}

void BossGroupDoing::ShowCountdown() {
    // At exactly 0 the event still counts as running; the notice that it is over starts at -1.
    // That notice repeats the title on screen, so InitData has to set the title first.
    const auto remaining = static_cast<int>(totalTime - OvrenUtils::GetCurrentSeverTime());
    countdownText->SetText(remaining < 0 ? Word("Title.ActivityTimeOverdue", {titleText->GetText()})
                                         : Word("UI.ActiveendTime", {remaining}));
}

// The level is what tells the two kinds apart in the search: 1 for normal, 2 for super.
void BossGroupDoing::OnSearchNormal() { QuickFind(1); }
void BossGroupDoing::OnSearchSuper() { QuickFind(2); }

void BossGroupDoing::QuickFind(int level) {
    static constexpr int kFindsGroupBoss = 8;
    // Holds the level by value, because outside the world the search runs only after the scene has
    // loaded and this method has returned.
    const auto find = [level] { Model<WorldItemModel>()->OnQuickFind(kFindsGroupBoss, level, true); };
    if (App::GetGameMode() != GameMode::World)
        return UIManager::LoadSceneForName(SceneName::StarMap,
                                           [find] { WorldMapManager::Instance()->EnterWorld(find); });
    // Already in the world, so there is no scene to wait for and the search starts at once.
    UIManager::CloseAllUi();
    find();
}

void BossGroupDoing::OnShowRank() {
    static constexpr int kLastAsked = 100;
    // Has a name so that it lives until the end of the method and thus spans the request below.
    const FetchNowOrFail now;
    // Asks for ranks 1 to 100. The callback holds its own reference to the event instead of using
    // this panel, so it doesn't depend on the panel still being there. On an error it only logs,
    // and no window opens. The ranking must be the first parameter, because BossGroupRankUI reads
    // it from there.
    FetchFromServer<Msg::ActRankInfo>(
        Msg::GetActCurRank{.activityId = activityInfo->id, .startRank = 1, .endRank = kLastAsked},
        [activity = activityInfo](const Ref<Msg::ActRankInfo>& answer) {
            if (answer->ErrorCode >= 1)
                return OvrenDebug::LogError(fmt::format("get act rank info data error=={}", answer->ErrorCode));
            UIManager::OpenMenuUI(UIName::UI_BossGroupRank, {answer, activity});
        });
}
