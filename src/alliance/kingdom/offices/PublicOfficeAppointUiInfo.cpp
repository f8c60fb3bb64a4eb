/*
 * Lists the alliance's members in tabs by rank and uses one window for two tasks, told apart by
 * flagType: appointing to an office or granting a gift. InitUIData sets the mode and asks for the
 * members, and Refresh fills the tabs once they arrive. A tap leads to the confirmation window for
 * an office, but grants a gift at once. The mode is also kept in the model's AppointIdFlag, where
 * the rows read it.
 */
#include "alliance/kingdom/offices/PublicOfficeAppointUiInfo.h"

#include "alliance/kingdom/CastleLooks.h"
#include "alliance/kingdom/offices/OfficeConfirmUiInfo.h"
#include "alliance/members/AllianceModel.h"
#include "alliance/members/MemberLook.h"
#include "city/bag/BagModel.h"
#include "core/OvrenUtils.h"
#include "gds/ItemNew.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(PublicOfficeAppointUiInfo, toggles, toggleTexts, scroll, titleText, giftName, giftCount, giftGo, giftIcon,
     OnToggleCheck)

void PublicOfficeAppointUiInfo::InitUIData(const Values& parameters) {
    // Must come before InitAppointSet, which builds the title from officeId.
    if (!parameters.empty()) officeId = parameters[0].As<int>();
    if (parameters.size() >= 2) {
        flagType = Model<PlanetBattleModel>()->AppointIdFlag = parameters[1].As<int>();
        InitAppointSet(flagType);
    }
    AddEventHandler(EventName::Update_OfficeState, &PublicOfficeAppointUiInfo::UpdateOfficeState);
    AddEventHandler(EventName::Update_GrantGfitState, &PublicOfficeAppointUiInfo::UpdateOfficeState);
    // Can reach OnToggleCheck before the members are there; hasMembers_ then keeps the list from
    // being filled.
    toggles.front()->SetOn(true);
    const auto alliance = Model<AllianceModel>();
    alliance->AskMembers(alliance->GetAllianceInfo()->allianceId, {this, &PublicOfficeAppointUiInfo::Refresh});
}

void PublicOfficeAppointUiInfo::InitAppointSet(int mode) {
    giftGo->SetActive(mode != PlanetBattleModel::kAppointing);
    if (mode == PlanetBattleModel::kAppointing) {
        const std::string office = CastleLooks::OfficeName(officeId);
        if (!office.empty()) titleText->SetText(Word("Title.Appointment", {office}));
        return;
    }
    // From here on, mode is the gift's id. It serves both as the key of the item record and,
    // through flagType, as the key of the gifts left.
    titleText->SetText(Word("Title.GrantGift"));
    ShowGiftsLeft();
    if (const auto gift = ItemNewManager::Instance()->GetDataByID(mode)) {
        BagModel::SetItemIcon(giftIcon, *gift);
        giftName->SetText(Word(gift->GetName()));
    }
}

void PublicOfficeAppointUiInfo::ShowGiftsLeft() {
    if (const auto gift = Model<PlanetBattleModel>()->GetCastleGift(flagType))
        giftCount->SetText(Word("UI.RemainingGiftPackage", {gift->count}));
}

// Returns the list of members that a tab shows, as a type for GetMemberListByType. The first tab lists all members, the
// second the officers with the leader, and each further tab the next lower rank.
int PublicOfficeAppointUiInfo::IndexToType(int tab) { return tab == 0 ? 5 : 4 - tab; }

void PublicOfficeAppointUiInfo::Refresh() {
    hasMembers_ = true;
    // Labels the tabs from left to right: tabs 0, 1, 2 and 3 ask for the types 5, 3, 2 and 1.
    for (int tab = 0; const auto& label : toggleTexts) label->SetText(MemberLook::SizeOfList(IndexToType(tab++)));
    toggles.front()->SetOn(true);
    // Called directly because the first tab is usually on since InitUIData, and turning it on
    // again needn't trigger OnToggleCheck.
    ShowScrollViewUi(0);
}

// The call doesn't say which tab changed, so the tab that is on is searched for. The call for a
// tab that goes off is ignored, which avoids filling the list twice on a switch.
void PublicOfficeAppointUiInfo::OnToggleCheck(bool isOn) {
    if (!isOn || !hasMembers_) return;
    const auto chosen = std::ranges::find_if(toggles, [](const auto& tab) { return tab->IsOn(); });
    if (chosen != toggles.end()) ShowScrollViewUi(static_cast<int>(chosen - toggles.begin()));
}

void PublicOfficeAppointUiInfo::ShowScrollViewUi(int tab) {
    scroll->RegisterHandler({this, &PublicOfficeAppointUiInfo::OnAppoint});
    scroll->ClearCells();
    FillCells(scroll, Model<AllianceModel>()->GetMemberListByType(IndexToType(tab)));
}

void PublicOfficeAppointUiInfo::OnAppoint(Handle<BaseItemData> cell) {
    CurOfficeItem = cell->GetComponent<PublicOfficeAppointItem>();
    if (!CurOfficeItem) return;
    const Msg::AlliancePlayerInfo& member = *CurOfficeItem->info;
    if (flagType != PlanetBattleModel::kAppointing) return Grant(member);
    // The short name comes from the king's own alliance, as the list holds only its members.
    const std::string& tag = Model<AllianceModel>()->GetAllianceInfo()->shortName;
    OfficeConfirmUiInfo::OpenFor(officeId, OvrenUtils::CovrtToALlName(tag, member.name), member.playerUid);
}

void PublicOfficeAppointUiInfo::Grant(const Msg::AlliancePlayerInfo& member) {
    const auto model = Model<PlanetBattleModel>();
    // Captures copies and not `this`, because the response comes later: the list may have been
    // filled anew by then, and the window may be closed.
    const auto tell = [cell = CurOfficeItem, name = member.name,
                       gift = ItemNewManager::Instance()->GetDataByID(model->AppointIdFlag)] {
        if (gift) UIManager::ShowNoticeByLangueKey("Tips.SendGiftBag", {name, Word(gift->GetName())});
        // Updates the row that was tapped for this gift: the king may have tapped another row before the response.
        if (cell) cell->ChangeAppointment();
    };
    model->GrantCastleGift(model->AppointIdFlag, member.playerUid, {&*model, tell});
}

// Serves both events. The count is only redrawn for a gift, since giftGo is hidden while an office
// is being filled.
void PublicOfficeAppointUiInfo::UpdateOfficeState() {
    if (CurOfficeItem) CurOfficeItem->ChangeAppointment();
    if (flagType != PlanetBattleModel::kAppointing) ShowGiftsLeft();
}
