/*
 * Runs the alliance's home page. Opening it clears the page and requests the record; Refresh shows
 * the response, and OnRecordChanged shows later changes. Both go through ShowRecord, which also
 * updates rights, counts and red dots and restarts the countdown to the next supplies. The record
 * itself stays in the model, where the methods read it afresh; the page keeps only the list of
 * rights for its management button and the sub-page shown last.
 */
#include "alliance/members/AllianceManagerLoigc.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceUiController.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueAuthority.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/SelectTab.h"
#include "ui/windows/UIManager.h"

BIND(AllianceManagerLoigc, Logo, nameText, LeaderNameText, PositionText, CombateText, RankText, LanguageText,
     OccuptCity, AllicanGiftLevel, AllicanPlaceCount, AllianceAttrbuteTexts, SupplyTime, RedTips, ManagerButton,
     MailToAllButton, EventToggles, TypesBaseUis, ShowNotice, ShowNews, OpenAllianceMembers, ManagerAlliance,
     OpenAllianceHelp, OpenAllianceGift, OpenAllianceDonate, OpenAllianceShop, OpenAllianceTreasure,
     SendMailToAllMember)

// When the countdown to the next supplies is over, the page requests them. It then doesn't update the countdown for
// this many seconds, so that the supplies can arrive first.
static constexpr double kNewSuppliesDelay = 3;

void AllianceManagerLoigc::OnCreate() {
    // These handlers stay registered while the page is hidden, which is why OnRecordChanged checks
    // IsActive first.
    Model<AllianceModel>()->RegisterDataNotify({this, &AllianceManagerLoigc::OnRecordChanged});
    Model<AllianceModel>()->RegisterTipNotify({this, &AllianceManagerLoigc::ShowRedTips});
}

void AllianceManagerLoigc::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    SelectTab(*EventToggles[eventType]);
    // Has to come before the request, because clearing the page afterwards could wipe figures that
    // have just been shown.
    RefreshNull();
    // The model doesn't call Refresh if the player is in no alliance, or has left it before the
    // response arrives; the page then stays cleared.
    Model<AllianceModel>()->GetMyAllianceInfo({this, &AllianceManagerLoigc::Refresh});
}

void AllianceManagerLoigc::RefreshNull() {
    Logo->ResetState();
    for (const auto& text : {nameText, LeaderNameText, PositionText, OccuptCity, CombateText, RankText,
                             AllicanGiftLevel, AllicanPlaceCount})
        text->SetText("");
    LanguageText->SetText("--");
    // Uses the rank in the record that the model already holds, so the buttons needn't wait for
    // the response.
    ShowRights(Model<AllianceModel>()->GetAllianceInfo()->position);
    for (const auto& text : AllianceAttrbuteTexts) text->SetText("");
    ShowRedTips();
    // The last dot, for donations, comes straight from a count in the record that is about to be
    // fetched again. It stays hidden until ShowRedTips runs next.
    RedTips.back()->SetActive(false);
}

// Shows the alliance's record that was just fetched. If it counts no presents or no requests for help, their red dots
// are removed. Pushed records don't remove them, because the dots may be newer.
void AllianceManagerLoigc::Refresh() {
    const auto model = Model<AllianceModel>();
    if (model->GetAllianceInfo()->giftCount < 1) model->RemoveAllianceRedPoint(AllianceRedPointType::Gifts);
    if (model->GetAllianceInfo()->helpCount < 1) model->RemoveAllianceRedPoint(AllianceRedPointType::Help);
    ShowRecord();
}

void AllianceManagerLoigc::ShowRecord() {
    const auto model = Model<AllianceModel>();
    const auto info = model->GetAllianceInfo();
    Logo->InitLogo(info->logo);
    // Ends the dimming that RefreshNull began.
    Logo->ShowFlag();
    nameText->SetText(model->GetAllianceAllName());
    LeaderNameText->SetText(info->presidentName);
    PositionText->SetText(AllianceModel::GetAllianceJob(info->position));
    LanguageText->SetText(AllianceModel::GetLanguageName(info->language));
    OccuptCity->SetText(std::to_string(info->cityCount));
    CombateText->SetText(OvrenUtils::GetStrForNumber(info->fightPower));
    // A rank below 1 means that the alliance has no place in the ranking, so a text stands in for
    // the number.
    RankText->SetText(info->rank < 1 ? Word("UI.NoAllianceData") : std::to_string(info->rank));
    AllicanGiftLevel->SetText(std::to_string(info->giftLv));
    AllicanPlaceCount->SetText(std::to_string(info->territoryCount));
    ShowRights(info->position);
    ShowCounts(*info);
    ShowRedTips();
    // ShowRecord runs for each new record, so the previous timer is cancelled first to keep a
    // single one. This also cuts short the pause after a request for supplies.
    CancelCall(&AllianceManagerLoigc::RefreshTime);
    CallEvery(1, &AllianceManagerLoigc::RefreshTime);
}

// Shows the alliance's changed record, and the notice. The news aren't refilled, so that their list stays where the
// player has scrolled it.
void AllianceManagerLoigc::OnRecordChanged() {
    // The model keeps its record object after the player has left and only clears the id, so
    // membership has to be checked separately.
    if (!IsActive() || !Model<AllianceModel>()->IsInAlliance()) return;
    ShowRecord();
    if (eventType == kNotice) ShowSubPage(kNotice, true);
}

void AllianceManagerLoigc::ShowRights(int position) {
    const auto model = Model<AllianceModel>();
    model->InitLeagueAuthoritys(AllianceModel::RightList::OfAlliance, position);
    // Kept because ManagerAlliance passes this list to the window that it opens.
    leagueAuthorities = model->GetLeagueAuthorityByPosition(position);
    UIManager::SetButtonInteractable(ManagerButton, !leagueAuthorities.empty());
    UIManager::SetButtonInteractable(MailToAllButton, model->HasRight(AllianceRightId::MailToAll));
}

void AllianceManagerLoigc::ShowCounts(const Msg::AllianceInfo& info) {
    // Below 1 the text is empty, so the button shows no number instead of a zero.
    const auto waiting = [](const char* key, int count) { return count < 1 ? "" : Word(key, {count}); };
    // The order has to match AllianceAttrbuteTexts. It differs from that of the red dots: help
    // comes last here, but second in ShowRedTips.
    const std::string texts[] = {
        std::to_string(info.shopCount),
        Word("UI.LeagueMembersTips", {info.playerCount, AllianceModel::GetMaxAllianceMember(info)}),
        waiting("UI.LeagueGiftTips", info.giftCount), waiting("UI.LeagueTechnologyTips", info.techDonateCount),
        waiting("UI.leagueAidTips", info.helpCount)};
    // at() throws if the window provides fewer texts than there are entries, instead of writing
    // past the end.
    for (size_t place = 0; const std::string& text : texts) AllianceAttrbuteTexts.at(place++)->SetText(text);
}

void AllianceManagerLoigc::ShowRedTips() {
    const auto model = Model<AllianceModel>();
    // Same order as RedTips: applications, help, presents, donations. RefreshNull relies on
    // donations being last.
    const bool marks[] = {model->IsHadAllianceManager(), model->IsContainsPoint(AllianceRedPointType::Help),
                          model->IsContainsPoint(AllianceRedPointType::Gifts),
                          model->GetAllianceInfo()->techDonateCount > 0};
    for (size_t place = 0; const bool waits : marks) RedTips.at(place++)->SetActive(waits);
}

// Runs every second. While 2, 1 and 0 seconds are left, it shows the time; at -1 it clears the
// text, requests the new supplies and pauses for kNewSuppliesDelay before it looks again.
void AllianceManagerLoigc::RefreshTime() {
    const auto model = Model<AllianceModel>();
    // A waiting reward takes the place of the countdown. The timer runs on, so the time returns
    // within a second or so once the reward is gone, and no supplies are requested meanwhile.
    if (model->CheckHaveReward()) return SupplyTime->SetText(Word("UI.MonthCardRewardTips"));
    const int64_t left = model->GetSupplyRenewal();
    SupplyTime->SetText(left < 0 ? "" : OvrenUtils::GetHoursString(static_cast<int>(left)));
    if (left >= 0) return;
    AllianceModel::RefreshSupplyMessage();
    // Without this, the running timer would send another request each second until the supplies
    // arrive.
    CancelCall(&AllianceManagerLoigc::RefreshTime);
    CallEvery(1, &AllianceManagerLoigc::RefreshTime, kNewSuppliesDelay);
}

// ---- The officers' notice, and the alliance's news ----

void AllianceManagerLoigc::ShowNotice(bool on) { ShowSubPage(kNotice, on); }
void AllianceManagerLoigc::ShowNews(bool on) { ShowSubPage(kNews, on); }

void AllianceManagerLoigc::ShowSubPage(SubPage page, bool on) {
    // When the player changes tabs, the toggle that goes off hides its own sub-page. It leaves
    // eventType alone, so the order in which the two toggles report doesn't matter.
    if (!on) return TypesBaseUis[page]->Hide();
    eventType = page;
    TypesBaseUis[page]->InitUIData({});
}

// ---- Buttons to other windows ----

void AllianceManagerLoigc::OpenAllianceMembers() {
    UIManager::OpenMenuUI(UIName::UI_AllianceMember, {Model<AllianceModel>()->GetAllianceInfo()});
}
void AllianceManagerLoigc::ManagerAlliance() {
    // Repeats the condition by which ShowRights enables the button, so an empty window is never
    // opened from here.
    if (!leagueAuthorities.empty()) UIManager::OpenMenuUI(UIName::UI_AllianceManager, {leagueAuthorities});
}
void AllianceManagerLoigc::OpenAllianceShop() { Model<AllianceModel>()->OpenAllianceController(AlliancePage::Shop, 0); }
void AllianceManagerLoigc::OpenAllianceHelp() { UIManager::OpenMenuUI(UIName::UI_AllianceHelp); }
void AllianceManagerLoigc::OpenAllianceDonate() { UIManager::OpenMenuUI(UIName::UI_AllianceTech); }
void AllianceManagerLoigc::OpenAllianceTreasure() { UIManager::OpenMenuUI(UIName::UI_AllianceSupply); }
void AllianceManagerLoigc::OpenAllianceGift() { UIManager::OpenMenuUI(UIName::UI_AllianceGift); }

// Asks for the right at the moment of the tap, whereas the button's state dates from the last
// ShowRights.
void AllianceManagerLoigc::SendMailToAllMember() {
    // Otherwise the player would learn only after writing the mail that the rank is too low.
    if (!Model<AllianceModel>()->HasRight(AllianceRightId::MailToAll))
        return UIManager::ShowNoticeByLangueKey("ErrorCode_NoRight");
    UIManager::OpenMenuUI(UIName::UI_MailWrite, {Model<AllianceModel>()->GetAllianceInfo()});
}
