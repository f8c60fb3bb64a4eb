/*
 * Fills the window of the player's profile and handles its buttons. InitUIData and OnResume both
 * run RefreshDataDetail, which reads the values anew from the models and tables, so changes made
 * elsewhere appear when the window resumes. In between, two timers keep the server's time and the
 * stamina current. Most buttons just open another window; the one for experience checks the bag
 * first.
 */
#include "player/RoleDetailUI.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "app/AccountData.h"
#include "app/App.h"
#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/tech/TechModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/ItemQuickUse.h"
#include "gds/PlayerLevel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "platform/OvrenHelpShiftManager.h"
#include "platform/PluginManager.h"
#include "platform/SDKManager.h"
#include "player/PlayerInfoModel.h"
#include "player/ResourceType.h"
#include "player/RoleModel.h"
#include "rules/BuildingRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

BIND(RoleDetailUI, PlayerIcon, PlayerName, RoleId, AllianceCaption, AllianceName, AllianceLogo, PlayerLevel, ship,
     ExpText, ExpBar, ExpButton, ExecutionText, ExecutionBar, Fighting, CityLevel, ServerName, ServerTime, TalentRed,
     TalentCount, SupportRed, ChangeIcon, ChangeName, CopyBtn, CopyID, AddExp, AddExecution, OpenRankingUIInfo,
     OpenStatisticsChapyerData, OpenTalentInfo, OpenSettingBtn, OpenSupport, OnShowSDKAccountInfo)

namespace {

// True if the bag holds at least one of the items that the table lists for experience. A missing
// table row or bag model counts as having none.
bool HasExperienceItems() {
    const auto offered = ItemQuickUseManager::Instance()->GetDataByID(static_cast<int>(ResourceType::AddPlayerExp));
    const auto bag = Model<BagModel>();
    return offered && bag &&
           std::any_of(offered->GetQucikUseItem().begin(), offered->GetQucikUseItem().end(),
                       [&](int item) { return bag->GetBagInfoForId(item)->count > 0; });
}

void ShowPart(const Handle<Slider>& bar, const Handle<Text>& text, int part, int whole) {
    // The cast comes before the division to keep the fraction: 30 of 120 gives 0.25 and not 0. The
    // lower bound of 1 avoids a division by zero when `whole` is 0; the text still shows the real
    // `whole`.
    bar->SetFraction(static_cast<double>(part) / std::max(whole, 1));
    text->SetText(OvrenUtils::OutOf(part, whole));
}

}  // namespace

void RoleDetailUI::InitUIData(const Values&) {
    ExpButton->ButtonGrayHandler.Add(this, &RoleDetailUI::GrayExpPointBtn);
    RefreshDataDetail();
    // Called directly as well, so that the time appears without waiting for the timer.
    ShowServerTime();
    CallEvery(1.0, &RoleDetailUI::ShowServerTime);
    CallEvery(1.0, &RoleDetailUI::ShowActionPower);  // the player's stamina grows with time
    // Set only when the window opens: RefreshDataDetail, and with it OnResume, leaves this dot as
    // it is.
    SupportRed->SetActive(Model<PlayerInfoModel>()->AihelpShowRed);
}

void RoleDetailUI::OnResume() {
    BaseUI::OnResume();
    RefreshDataDetail();
}

// ---- The shown values ----

void RoleDetailUI::RefreshDataDetail() {
    const auto& player = *Model<PlayerInfoModel>()->GetPlayerInfo();
    const int shipLevel = Model<BuildingInfoModel>()->GetShipLevel();
    CityLevel->SetText(std::to_string(shipLevel));
    ship->SetSprite(ShipPicture(shipLevel));
    RoleModel::SetHeadImage(PlayerIcon, player.HeadId);
    Fighting->SetText(OvrenUtils::GetStrForNumber(player.FightPower));
    ShowExperience(player);
    ShowActionPower();
    ShowAlliance(player);
    ShowTalents();
    const std::string& platformId = SDKManager::Instance().GetCheckQkInfo.qkUid;
    // An empty platform id gives way to the game's own uid. CopyID later copies whichever of the
    // two is shown.
    RoleId->SetText(platformId.empty() ? std::to_string(player.uid) : platformId);
    // Without the app or its account data, the server's name is left empty.
    const auto account = App::Instance() ? App::Instance()->ServerAccountData : nullptr;
    ServerName->SetText(account ? account->ServerName : "");
}

void RoleDetailUI::ShowExperience(const Msg::PlayerInfo& player) {
    PlayerLevel->SetText(std::to_string(player.level));
    // The needed experience stands in the row of the next level: at level 7, the row for level 8
    // is read. If there is no such row, the player is at the highest level.
    const auto next = PlayerLevelManager::Instance()->GetDataByID(player.level + 1);
    // Called in both cases, so the button also stops being gray once a next level exists.
    ExpButton->SetButtonGray(!next, AssetManager::Instance()->LoadGrayMat());
    if (next) return ShowPart(ExpBar, ExpText, player.exp, next->GetNeedExp());
    // Reached only at the highest level, where there is no amount to compare with: the bar is
    // full, and a text replaces the numbers.
    ExpBar->SetFraction(1);
    ExpText->SetText(LocalizationMgr::GetTextForKey("UI.VIPFullscale"));
}

void RoleDetailUI::ShowActionPower() {
    // The strength data may be absent, and then counts as 0 out of the limit.
    const auto strength = Model<PlayerInfoModel>()->GetStrengthData();
    ShowPart(ExecutionBar, ExecutionText, strength ? strength->actionPower : 0,
             ServerConfigManager::Instance()->GetPhysicalLimit());
}

void RoleDetailUI::ShowAlliance(const Msg::PlayerInfo& player) {
    // This object has to exist for a player without an alliance too. An empty name then selects
    // the other caption, and an id that isn't positive hides the logo.
    const auto& alliance = *Model<AllianceModel>()->GetAllianceInfo();
    AllianceCaption->SetText(
        LocalizationMgr::GetTextForKey(alliance.name.empty() ? "UI.RoleNotJoinLeague" : "UI.AllianceName"));
    AllianceName->SetText(alliance.name);
    AllianceLogo->Owner().SetActive(alliance.allianceId > 0);
    AllianceLogo->InitLogo(alliance.logo);
    // The player's name is set here and not with the other player data, because the shown text
    // also depends on the alliance's short name.
    PlayerName->SetText(Word("UI.TextAndMore", {OvrenUtils::CovrtToALlName(alliance.shortName, ""), player.name}));
}

void RoleDetailUI::ShowTalents() {
    const auto strategies = Model<TechModel>();
    // Counts the unused points of the current talent page only; the dot and the number both follow
    // from it.
    const int points = strategies->GetCurResidueTalent(strategies->GetCurrentPageId());
    TalentRed->SetActive(points > 0);
    TalentCount->SetText(std::to_string(points));
}

void RoleDetailUI::ShowServerTime() {
    ServerTime->SetText(LocalizationMgr::GetTextForKey("UI.ServerTime", {OvrenUtils::GetUTCDataTimeString()}));
}

// ---- The buttons ----

void RoleDetailUI::ChangeIcon() { UIManager::OpenMenuUI(UIName::UI_ChangeHead_win); }
void RoleDetailUI::ChangeName() { UIManager::OpenMenuUI(UIName::UI_ChangeName_win); }
void RoleDetailUI::OpenRankingUIInfo() { UIManager::OpenMenuUI(UIName::UI_RankList_win); }
void RoleDetailUI::OpenStatisticsChapyerData() { UIManager::OpenMenuUI(UIName::UI_StatisticalInfo_win); }
void RoleDetailUI::OpenSettingBtn() { UIManager::OpenMenuUI(UIName::UI_PlayerManage_win); }
void RoleDetailUI::OpenSupport() { OvrenHelpShiftManager::ShowFAQs(); }
void RoleDetailUI::OnShowSDKAccountInfo() { UIManager::OpenMenuUI(UIName::UI_AccountInfo); }
void RoleDetailUI::AddExecution() {
    // The same window serves stamina and experience; the ResourceType tells it which one to raise.
    UIManager::OpenMenuUI(UIName::UI_AddExpeditionEnergy_win, {ResourceType::AddPlayerAction});
}

void RoleDetailUI::OpenTalentInfo() {
    CloseOnlyInCode();
    UIManager::OpenMenuUI(UIName::UI_Strategy);
}

// The key of the notice is read from the button itself, so a change of the text belongs there.
void RoleDetailUI::GrayExpPointBtn() { UIManager::ShowNoticeByLangueKey(ExpButton->grayTipTxt); }

void RoleDetailUI::AddExp() {
    // Without a suitable item the player gets a notice, and the window stays closed.
    if (!HasExperienceItems()) return UIManager::ShowNoticeByLangueKey("Tips.DontHaveExperenceItem");
    UIManager::OpenMenuUI(UIName::UI_AddExpeditionEnergy_win, {ResourceType::AddPlayerExp});
}

void RoleDetailUI::CopyBtn() {
    // Copies the bare name, without the alliance's short name that PlayerName also shows.
    PluginManager::ClipboardCopy(Model<PlayerInfoModel>()->GetPlayerInfo()->name);
    UIManager::ShowNoticeByLangueKey("Balloon.CopyName");
}

void RoleDetailUI::CopyID() {
    // Copies the text on the screen, so the result matches the id that RefreshDataDetail chose.
    PluginManager::ClipboardCopy(RoleId->GetText());
    UIManager::ShowNoticeByLangueKey("Balloon.CopyId");
}
