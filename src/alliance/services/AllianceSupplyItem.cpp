/*
 * Shows one supply through the stages of its opening: not yet published, waiting for a helper,
 * being opened, and ready to collect. ChangeData stores the supply and starts a call each second,
 * which redraws the state from the server's time until the supply lapses. The redraw takes one
 * path for the player's own supplies and another for those of other members. The buttons send the
 * order for the next stage, and the cell doesn't alter the supply itself.
 */
#include "alliance/services/AllianceSupplyItem.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/screen/Purchase.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/AllianceSupply.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/windows/UIManager.h"

BIND(AllianceSupplyItem, iconQuality, iconBox, iconHead, textBox, textTime, textHelper, textCost, li_rewards, btnOpen,
     btnHelp, btnGain, goCost, ClickSend, ClickHelp, ClickGain)

namespace {

// `helpCount` is the number of helps already given, so with a limit of 3 the third help is still
// allowed and the fourth isn't.
bool CanHelp() {
    return Model<AllianceModel>()->GetSupplies().helpCount <
           ServerConfigManager::Instance()->GetAllianceTreasureHelpOthers();
}

std::vector<Ref<ItemInfoEntity>> RewardsOf(const Msg::SupplyData& supply) {
    std::vector<Ref<ItemInfoEntity>> rewards;
    for (const auto& [item, count] : supply.rewards)
        rewards.push_back(MakeRef(ItemInfoEntity{.id = item, .count = count}));
    return rewards;
}

}  // namespace

std::string AllianceSupplyItem::BoxName() const {
    const auto row = AllianceSupplyManager::Instance()->GetDataByID(dataItem->tempId);
    return row ? Word(row->GetName()) : "";
}

void AllianceSupplyItem::ChangeData(int, const Value& item) {
    dataItem = item.As<AllianceModel::Supply>();
    if (const auto row = AllianceSupplyManager::Instance()->GetDataByID(dataItem->tempId)) {
        iconBox->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row->GetIcon(), "item_icon"));
        iconQuality->SetSprite(
            AssetManager::Instance()->LoadSpriteFromAtlas(BagModel::GetQualityIcon(row->GetQuality()), "item_icon"));
        textCost->SetText(std::to_string(row->GetNeedDiamonds()));
    }
    FillCells(li_rewards, RewardsOf(*dataItem));
    // Stops the countdown of the supply shown before, because a cell can be given another one.
    // RefreshState then draws the new state without waiting for the next second.
    CancelCall(&AllianceSupplyItem::ShowCd);
    RefreshState();
    CallEvery(1, &AllianceSupplyItem::ShowCd);
}

// ---- The supply's state and time left ----

void AllianceSupplyItem::ShowCd() {
    if (!AllianceModel::HasSupplyLapsed(*dataItem)) return RefreshState();
    // Stopped before the report, so that an expired supply is reported once and not every second.
    CancelCall(&AllianceSupplyItem::ShowCd);
    OnClick();  // makes the window remove the expired supply from its list
}

void AllianceSupplyItem::RefreshState() {
    // Hides everything that depends on the stage, so the methods below need only turn on what
    // applies. Without this, a button from an earlier stage or supply would stay visible.
    for (const auto& button : {btnOpen, btnHelp, btnGain}) button->Owner().SetActive(false);
    iconHead->Owner().SetActive(false);
    textTime->SetText("");
    textHelper->SetText("");
    // A supply without an owner, with `ownerId` 0, is treated as the player's own.
    dataItem->ownerId == 0 || Model<PlayerInfoModel>()->IsMe(dataItem->ownerId) ? RefreshMySupply()
                                                                                : RefreshOtherSupply();
}

void AllianceSupplyItem::ShowTime(const char* text, int64_t seconds) {
    textTime->SetText(Word(text, {OvrenUtils::GetHoursString(static_cast<int>(seconds), true)}));
}

void AllianceSupplyItem::RefreshMySupply() {
    const int64_t left = AllianceModel::GetSupplyEnd(*dataItem) - OvrenUtils::GetCurrentSeverTime();
    textBox->SetText(BoxName());
    // Not published yet: the player can ask for help if the limit allows it. The price appears
    // only if asking is possible and CheckHaveInOpen is true, and ClickSend relies on that.
    if (dataItem->publishTime < 1) {
        btnOpen->Owner().SetActive(true);
        const auto model = Model<AllianceModel>();
        UIManager::SetButtonInteractable(btnOpen, model->CanAskForSupply());
        goCost->SetActive(model->CanAskForSupply() && model->CheckHaveInOpen());
        // Here the result of GetSupplyEnd is shown as a length of time, without subtracting the
        // current time.
        return ShowTime("UI.SupplyBoxOpenTime", AllianceModel::GetSupplyEnd(*dataItem));
    }
    // Published but without a helper: the time shown is what remains until the supply disappears,
    // held at 0 so that it can't turn negative.
    if (dataItem->helpId < 1) {
        textHelper->SetText(Word("UI.SupplyWaits"));
        return ShowTime("UI.SupplyBoxDisappear", std::max<int64_t>(left, 0));
    }
    if (dataItem->ownerId == 0) return;
    // A helper has been found. With 90 seconds left, the helper's picture and the countdown show;
    // at 0 both give way to the button that collects the reward.
    iconHead->Owner().SetActive(left > 0);
    RoleModel::SetHeadImage(iconHead, dataItem->helpHeadId);
    textHelper->SetText(Word(left > 0 ? "UI.SupplyBoxHelpYou" : "UI.SupplyBoxHelpYouSupply", {dataItem->helpName}));
    btnGain->Owner().SetActive(left <= 0);
    if (left > 0) ShowTime("UI.SupplyBoxReceive", left);
}

void AllianceSupplyItem::RefreshOtherSupply() {
    const int64_t left = AllianceModel::GetSupplyEnd(*dataItem) - OvrenUtils::GetCurrentSeverTime();
    textBox->SetText(Word("UI.LeagonMemberHelpListName", {dataItem->ownerName, BoxName()}));
    if (dataItem->helpId < 1) {
        // Help is offered only while time remains, and the button can't be pressed once the
        // player's own helps are used up.
        btnHelp->Owner().SetActive(left > 0);
        UIManager::SetButtonInteractable(btnHelp, CanHelp());
        return ShowTime("UI.SupplyBoxDisappear", std::max<int64_t>(left, 0));
    }
    // Another member is already helping, so the player sees just the title. If the player is the
    // helper, the same wait applies as for the owner, and then the reward can be collected.
    if (!Model<PlayerInfoModel>()->IsMe(dataItem->helpId)) return;
    btnGain->Owner().SetActive(left <= 0);
    textHelper->SetText(Word(left > 0 ? "UI.YouHelp" : "UI.AlreadyReceiveReward"));
    if (left > 0) ShowTime("UI.SupplyBoxReceive", left);
}

// ---- Buttons of a supply ----

// Asks the other members to help with opening the supply. `send` copies the supply's data, because the cell may show
// another supply by the time the player has confirmed the price.
void AllianceSupplyItem::ClickSend() {
    const auto send = [id = dataItem->id, name = BoxName()] { SendOpenSupply(id, name); };
    const int diamonds = AllianceSupplyManager::Instance()->GetDataByID(dataItem->tempId)->GetNeedDiamonds();
    // A function rather than a number, because another supply may finish opening before the
    // purchase goes through, which makes this one free. Offer receives the price as the cell shows
    // it: 0 while `goCost` is hidden.
    const auto price = [diamonds] { return Model<AllianceModel>()->CheckHaveInOpen() ? diamonds : 0; };
    Purchase{.price = price, .buy = send}.Offer(goCost->IsActive() ? diamonds : 0);
}

void AllianceSupplyItem::SendOpenSupply(const std::string& id, const std::string& name) {
    // Checked here again, since the limit may have been reached while the player was confirming
    // the price.
    if (!Model<AllianceModel>()->CanAskForSupply()) return UIManager::ShowNoticeByLangueKey("Tips.NoneSupplyBoxTime");
    SendOrder(Msg::PublishSupply{.id = id},
              [name] { UIManager::ShowNoticeByLangueKey("Tips.AllicanceSupplyRequest", {name}); });
}

void AllianceSupplyItem::ClickHelp() {
    if (!CanHelp()) return UIManager::ShowNoticeByLangueKey("Tips.MemberHelpTime");
    SendOrder(Msg::HelpSupply{.id = dataItem->id},
              [] { UIManager::ShowNoticeByLangueKey("Tips.AllicanceSupplyHelpSuccess"); });
}

void AllianceSupplyItem::ClickGain() {
    btnGain->Owner().SetActive(false);
    // Holds on to this supply, because the cell may show another one by the time the answer
    // arrives.
    SendOrder(Msg::GetSupplyReward{.id = dataItem->id}, [supply = dataItem] {
        if (!supply->rewards.empty()) UIManager::OpenRewardsTips(RewardsOf(*supply));
        // Asks for the supplies anew, as nothing here marks this one as collected.
        AllianceModel::RefreshSupplyMessage();
    });
}
