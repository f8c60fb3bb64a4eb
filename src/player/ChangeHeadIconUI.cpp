/*
 * Fills a list with portrait ids, shows the details of the tapped one and asks the server to use
 * it. A tap reaches BackHeadIconID, which stores the id in ID; the button's handler and the
 * handler of the reply read it from there. Whether the player has the portrait decides what the
 * button does: change the portrait, lead to the subscription or show a notice.
 */
#include "player/ChangeHeadIconUI.h"

#include "app/AppConfig.h"
#include "core/OvrenUtils.h"
#include "events/shop/ShopModel.h"
#include "gds/HeadIcon.h"
#include "gds/HeroNew.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "platform/DataStatisticsManager.h"
#include "player/ChangeHeadCell.h"
#include "player/DataBaseService.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "rules/ActivityType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ChangeHeadIconUI, HeadIconScrollView, Icon, UnlockName, Desc, RemainText, TrueButton, changeText,
     AffirmChangeHeadIcon)

namespace {

// The first condition that applies wins, so a row with both a hero and a VIP level names the hero.
std::string DescribeCondition(const Ovren::GDS::HeadIcon& row) {
    using Texts = LocalizationMgr;
    if (row.GetSubscribeUse()) return Texts::GetTextForKey("UI.HandSubscribeGet");
    if (row.GetUnLockHeroIcon() > 0) {
        const auto hero = HeroNewManager::Instance()->GetDataByID(row.GetUnLockHeroIcon());
        return Texts::GetTextForKey("UI.UnlockHeadIconStar", {Texts::GetTextForKey(hero->GetHeroName())});
    }
    if (row.GetUnLockVipLevel() != 0) return Texts::GetTextForKey("UI.UnlockHeadIconVip", {row.GetUnLockVipLevel()});
    return Texts::GetTextForKey(row.GetDefaultUnLock() ? "UI.HeadDefaultUnlock" : "UI.HeadNotOpen");
}

}  // namespace

bool ChangeHeadIconUI::IsCurrent(int head) { return head == Model<PlayerInfoModel>()->GetPlayerInfo()->HeadId; }

// Fills the list of portraits. Its first cell, which shows the current portrait, selects itself.
void ChangeHeadIconUI::InitUIData(const Values&) {
    HeadIconScrollView->RegisterHandler({this, &ChangeHeadIconUI::BackHeadIconID});
    FillCells(HeadIconScrollView, ListHeads());
}

// Returns the current portrait first, then the player's other ones, then those that can still be unlocked.
std::vector<int> ChangeHeadIconUI::ListHeads() {
    const auto role = Model<RoleModel>();
    std::vector<int> his = role->GetPlayerIcon(), others = RoleModel::GetHeadIconID();
    // The current portrait is put in front below, so it would appear twice if it stayed here. If
    // the player has 5, 3 and 1 and uses 3, and the ids are 1 to 6, the result is 3, 1, 5, 2, 4,
    // 6.
    std::erase_if(his, &IsCurrent);
    std::erase_if(others, [&](int head) { return role->HasHead(head); });
    std::sort(his.begin(), his.end());
    std::sort(others.begin(), others.end());

    std::vector<int> heads{Model<PlayerInfoModel>()->GetPlayerInfo()->HeadId};
    heads.insert(heads.end(), his.begin(), his.end());
    heads.insert(heads.end(), others.begin(), others.end());
    const auto config = AppConfig::Instance();
    // This runs on the joined list, so it removes the subscription portrait from whichever group
    // it was in.
    if (!config || !config->OpenSub) std::erase(heads, RoleModel::GetSubHeadId());
    return heads;
}

void ChangeHeadIconUI::BackHeadIconID(Handle<BaseItemData> cell) {
    ID = Cast<ChangeHeadCell>(cell)->GetHead();
    HeadIconScrollView->CurrentSelectIndex(cell->GetMyIndex());
    HeadIconScrollView->RefreshCellsInPlaying();

    const auto row = HeadIconManager::Instance()->GetDataByID(ID);
    // The button is active in two cases: the portrait is the player's but not the current one, or
    // it comes with a subscription that the player can go and get.
    const bool isHis = Model<RoleModel>()->HasHead(ID), isOffer = !isHis && row && row->GetSubscribeUse();
    RoleModel::SetHeadImage(Icon, ID);
    UIManager::SetImageGray(Icon, !isHis);
    changeText->SetText(LocalizationMgr::GetTextForKey(isOffer ? "Btn.GoSubscribe" : "Btn.Change"));
    UIManager::SetButtonInteractable(TrueButton, isOffer || (isHis && !IsCurrent(ID)));
    const bool hasName = row && !row->GetHeadName().empty() && row->GetHeadName() != "na";
    UnlockName->SetText(hasName ? LocalizationMgr::GetTextForKey(row->GetHeadName()) : "");
    if (row) HeadDesc(*row);
}

void ChangeHeadIconUI::HeadDesc(const Ovren::GDS::HeadIcon& row) {
    Desc->SetText(DescribeCondition(row));
    // The call may still be repeating for the portrait selected before, and would write its time
    // under the new one.
    CancelCall(&ChangeHeadIconUI::ShowTimeLeft);
    RemainText->SetText("");
    if (!row.GetSubscribeUse() || !Model<ShopModel>()->IsSubscribed()) return;
    // Fills the text at once instead of leaving it empty until the first repeated call.
    ShowTimeLeft();
    CallEvery(1.0, &ChangeHeadIconUI::ShowTimeLeft, 1);
}

void ChangeHeadIconUI::ShowTimeLeft() {
    const int64_t left = Model<ShopModel>()->GetSubscribeExpire() - OvrenUtils::GetCurrentSeverTime();
    RemainText->SetText(left < 0 ? "" : LocalizationMgr::GetTextForKey("UI.ExpiryDate", {left}));
    // The repetition ends itself here once the expiry has passed; at exactly 0 the text is still
    // shown.
    if (left < 0) CancelCall(&ChangeHeadIconUI::ShowTimeLeft);
}

void ChangeHeadIconUI::AffirmChangeHeadIcon() {
    if (Model<RoleModel>()->HasHead(ID)) {
        if (IsCurrent(ID)) return UIManager::ShowNoticeByLangueKey("Tips.HeadIconUsed");
        // Reported before the server answers, so this counts requests, not successful changes.
        DataStatisticsManager::ChangeHeadEvent(ID);
        return SendOrder(Msg::ChangeHeadC2S{.Id = ID}, {this, &ChangeHeadIconUI::OnChanged});
    }
    const auto row = HeadIconManager::Instance()->GetDataByID(ID);
    if (!row || !row->GetSubscribeUse()) return UIManager::ShowNoticeByLangueKey("Balloon.HeadIconUnlock");
    // Must come before the opening of the activity window, which it would otherwise close too.
    UIManager::CloseAllUi();
    UIManager::OpenMenuUI(UIName::UI_Activity, {ActivityOpenType::weal, ActivityType::SubActivity});
}

void ChangeHeadIconUI::OnChanged() {
    OvrenEventManager::SendMessage(EventName::RefreshPlayerHeadIconInfo, ID);
    CloseImmediate(false);
}
