#include "alliance/members/AllianceModel.h"

#include "alliance/members/HallNotice.h"
#include "alliance/members/joining/RecommendAllianceModel.h"
#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/JobModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/plain/PlainStage.h"
#include "city/screen/CityEntry.h"
#include "core/AppState.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/LeagueLanguage.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RankModel.h"
#include "social/chat/ChatModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/MainUiButton.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"

void AllianceModel::InitAddServerMsgHandler() {
    isJoinAlliance = -1;
    RegisterWebSocketHandler(&AllianceModel::UpdateAllianceRedPoint);
    RegisterWebSocketHandler(&AllianceModel::InitGuildData);
    RegisterWebSocketHandler(&AllianceModel::SetHelpTips);
    RegisterWebSocketHandler(&AllianceModel::ShowAllianceHelpOtherTips);
    RegisterWebSocketHandler(&AllianceModel::SetAllianceTech);
    RegisterWebSocketHandler(&AllianceModel::NoticeKickOutAlliance);
    RegisterWebSocketHandler(&AllianceModel::UpdateRelationShip);
    RegisterWebSocketHandler(&AllianceModel::InitRelationShips);
    RegisterWebSocketHandler(&AllianceModel::UpdateAllianceTask);
    RegisterWebSocketHandler(&AllianceModel::UpdateAllianceSupply);
    RegisterWebSocketHandler(&AllianceModel::InitAllianceAidEventList);
    MainUiButton::SetAction(MainButtonType::Alliance, &AllianceModel::OpenFromMainScreen);
    MainUiButton::SetCounter(
        MainButtonType::Alliance,
        {this, [this] { return CityEntry::IsQuiet() ? 0 : GetRedPointCount() + CheckTaskRedPointCount(); }});
    OvrenEventManager::RegisterMessage(EventName::ReConnect_Login, this, &AllianceModel::AskAgain);
}

// Fetches supplies, tasks and technologies again after a reconnect, because the alliance's record lacks them. Open
// windows may show these lists, and prices that depend on them.
void AllianceModel::AskAgain() {
    if (!IsInAlliance()) return;
    RefreshSupplyMessage();
    RefreshTaskMessage();
    GetAllianceTech({this, &AllianceModel::NotifyUI});
}

// Schedules one refresh of the open lists. The server pushes the alliance's record and the red dots after each action
// of a member, often several in a row.
void AllianceModel::ScheduleListRefresh() {
    // Seconds from a push to the refresh; pushes that arrive meanwhile need no refresh of their own.
    static constexpr double kGathers = 0.3;
    if (!IsInAlliance() || std::exchange(hasNews_, true)) return;
    OvrenNetworkManager::Instance()->CallAfter(kGathers, [self = Handle(this)] {
        if (!self) return;
        self->hasNews_ = false;
        const OvrenNetworkManager::InBackground nobodyWaits;
        if (self->IsInAlliance()) self->news_();
    });
}

// ---- The alliance's record ----

// Takes the record of the player's alliance. If it is another alliance than before, for example after a change while
// the player was offline, first removes what belongs to the old one.
void AllianceModel::InitGuildData(const Alliance& info) {
    if (!IsMyAlliance(info->allianceId)) QuitAlliance();
    allianceInfo = info;
    NotifyUI();
    ScheduleListRefresh();
    // After a login, the alliance's record arrives before the city's buildings exist. The city then shows their bubbles
    // by itself. So only later records update them here.
    if (++isJoinAlliance > 0 && IsInAlliance()) {
        IsNeedHelpOther();
        if (const auto jobs = Model<JobModel>())
            for (const auto& job : jobs->GetJobOperationNeedHelp())
                OvrenEventManager::SendMessage(EventName::RefreshBuildTips, job->blockId);
    }
    if (IsInAlliance()) PlayerPreferenceData::RemoveFirstJoin(true);
    if (const auto offers = Model<RecommendAllianceModel>()) offers->ChangeAllianceInfo();
}

void AllianceModel::GetMyAllianceInfo(Action arrived) {
    if (!IsInAlliance()) return;
    if (!std::exchange(isFirst, true)) GetAllianceTech(Action());
    const auto take = [this, arrived, asked = allianceInfo->allianceId](const Alliance& info) {
        // If the player has left the alliance before the response arrived, the response is ignored.
        if (!IsMyAlliance(asked)) return;
        allianceInfo = info ? info : MakeRef<Msg::AllianceInfo>();
        arrived();
    };
    RankModel::AskAboutAlliance(allianceInfo->allianceId, {this, take});
}

// Removes the alliance after the player has left it: closes its window, and clears its chat, its relations and the
// bubble over the hall. Its record loses the id and the short name, by which the map and its menus know allies. Its
// lists stay, because their windows fetch them again.
void AllianceModel::QuitAlliance() {
    if (!IsInAlliance()) return;  // an earlier push may have removed the player already
    if (UIManager::IsHasBaseUi(UIName::UI_Alliance)) UIManager::CloseAllUi();
    const int64_t left = std::exchange(allianceInfo->allianceId, 0);
    allianceInfo->shortName.clear();
    isJoinAlliance = 0;
    NotifyUITip(0);
    Model<ChatModel>()->ClearGameChatsByType(ChatChannelType::ChatTypeAlliance);
    Model<ChatModel>()->SetCurrentChatChannel(ChatChannelType::ChatTypeStellar);
    HelpOther(false);
    if (const auto offers = Model<RecommendAllianceModel>()) offers->ChangeAllianceInfo();
    relationShips.clear();
    UpdateRelation(App::IsShowAllianceRelation() ? 0 : left);
}

void AllianceModel::RefreshWarShipTipsStatus() {
    if (const auto city = Model<BuildingInfoModel>())
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, city->GetBlockIdByType(BuildType::WarShip));
}

void AllianceModel::NoticeKickOutAlliance(const Msg::NoticeKickOutAlliance&) {
    UIManager::ShowNoticeByLangueKey("Tips.RemoveAlliance01");
    QuitAlliance();
}

bool AllianceModel::IsBoss() const { return IsInAlliance() && allianceInfo->position == kBoss; }
bool AllianceModel::IsLeader() const { return IsInAlliance() && allianceInfo->position >= kOfficer; }
bool AllianceModel::CanInvite() const { return IsInAlliance() && allianceInfo->position >= kVeteran; }

bool AllianceModel::IsHallThere() {
    const auto buildings = Model<BuildingInfoModel>();
    return buildings->GetBuildingDataForType(BuildType::WarShip) &&
           buildings->GetUnlockStateByBuildType(BuildType::WarShip);
}

int64_t AllianceModel::SecondsUntilJoining(const Msg::AllianceInfo& alliance) {
    return std::max<int64_t>(
        alliance.leaveTime + ServerConfigManager::Instance()->GetExitLeagueTime() - OvrenUtils::GetCurrentSeverTime(),
        0);
}

// Leads the camera to the plot of the alliance hall. If the player has yet to see new land, where the hall may stand,
// the land is shown first. Afterwards a guide leads to the hall, and back to the "Alliance" button.
static void UnlockAllianceBuild() {
    constexpr int kWayToHall = 4011;  // id of this guide in the table TaskTypeNew
    if (AppState::GetGameMode() != GameMode::City) return;
    if (PlainStage::IsNextDue())
        return Model<PlayerInfoModel>()->AddGuideBelowStack(TaskParameterEntity{.type = kWayToHall, .val = {0}});
    CityManager::GetInstance()->GetFanPopup()->Hide(/*instant=*/false);
    const auto plot = CityManager::FindLand(Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::WarShip));
    if (plot)
        plot->GuideClickBlock(
            plot->GetObjectPosition(), [] { UIManager::CloseAllUi(); }, /*speed=*/1);
}

// Offers to lead the player to the plot of the alliance hall. If the main ship's level is too low for the hall, only
// tells which level it needs.
static void ShowWayToHall() {
    const auto hall = BuildingInfoModel::GetBuildingTypeForId(BuildType::WarShip);
    if (Model<BuildingInfoModel>()->GetShipLevel() < hall->GetUnlockLV()) return TellHallIsMissing();
    UIManager::OpenConfirmPopupUI({Word("Tips.UnlockJoinAlliance"), 0, Word("Tips.UnlockBuilding")}, [] {
        TellHallIsMissing();
        if (AppState::GetGameMode() == GameMode::City) return UnlockAllianceBuild();
        WorldMapManager::LevelWorld();
        // Leads the camera to the hall when the city's plots have been loaded.
        OvrenTaskManager::Instance()->SetSceneChangedAction(&UnlockAllianceBuild);
        UIManager::LoadSceneForName("MainPlain");
    });
}

void AllianceModel::OpenFromMainScreen() {
    if (!IsHallThere()) return ShowWayToHall();
    if (Model<AllianceModel>()->IsInAlliance()) {
        UIManager::OpenMenuUI(UIName::UI_Alliance);
        return;
    }
    UIManager::OpenMenuUI(UIName::UI_AllianceList);
    if (PlayerPreferenceData::IsOpenFirstJoinAlliance()) UIManager::OpenMenuUI(UIName::UI_AllianceNoJoin);
}

// ---- Names, titles and numbers for the screen ----

std::string AllianceModel::GetAllianceAllName(const Msg::AllianceInfo& alliance) {
    return OvrenUtils::CovrtToALlName(alliance.shortName, alliance.name);
}

std::string AllianceModel::GetAllianceJob(int position) {
    return LocalizationMgr::GetTextForKey(fmt::format("AllianceCommander.R{}", position + 1));
}

std::string AllianceModel::GetLanguageName(int language) {
    const auto row = LeagueLanguageManager::Instance()->GetDataByID(language);
    return row ? LocalizationMgr::GetTextForKey(row->GetName()) : "--";
}

Value AllianceModel::GetValueForName(const std::string& name) const {
    if (name == "1") return Model<PlayerInfoModel>()->GetPlayerInfo()->allianceScore;
    return name == "0" ? allianceInfo->Score : 0;
}
