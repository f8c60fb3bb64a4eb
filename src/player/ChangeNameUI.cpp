/*
 * Checks the typed name, shows what the change costs and sends the name to the server.
 * RealRefreshByteLenth stores its verdict in changename, and UpdateAcknowledge does nothing while
 * that is false. Otherwise it hands the price to Purchase, with Recharge as the buying step that
 * sends the name. Success closes the window, while a refusal leaves it open with a sign.
 */
#include "player/ChangeNameUI.h"

#include "city/bag/BagModel.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "engine/controls/InputField.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "platform/DataStatisticsManager.h"
#include "rules/NameRules.h"
#include "social/chat/BlockWordsManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

BIND(ChangeNameUI, FieldText, InputTrue, ErrorInput, LengthRule, LengthTrue, LengthFalse, ExistName, icon, Num,
     button_confirm, RealRefreshByteLenth, UpdateAcknowledge)

void ChangeNameUI::InitUIData(const Values&) {
    item_ = ServerConfigManager::Instance()->GetChangeNameItemID();
    price_ = ShopManager::Instance()->GetDataByID(item_)->GetDiscountPrice();
    FieldText->characterLimit = NameRules::kOfPlayer.most;
    LengthRule->SetText(Word("UI.NameLength", {NameRules::kOfPlayer.least, NameRules::kOfPlayer.most}));
    button_confirm->ButtonGrayHandler.Add(this, &ChangeNameUI::GrayButton);
    // Brings the signs and the button in line with the initial text, before the first edit.
    RealRefreshByteLenth();
    ShowCost();
}

bool ChangeNameUI::HasItem() const { return Model<BagModel>()->GetBagInfoForId(item_)->count > 0; }

void ChangeNameUI::ShowCost() {
    // With a price of 100, a player who has the item gets 0 here and sees "1" beside its icon; one
    // without it gets 100, in red if the money is short.
    shownPrice_ = HasItem() ? 0 : price_;
    if (HasItem()) {
        BagModel::SetItemIcon(icon, item_);
        return Num->SetText("1");
    }
    const bool isEnough = Model<ResourceModel>()->IsEnoughMoney(price_);
    Num->SetText(isEnough ? std::to_string(price_) : OvrenUtils::GetStringWithSpecialColor(price_, "#FF0000"));
}

void ChangeNameUI::RealRefreshByteLenth() {
    const std::string& name = FieldText->GetText();
    std::string tips;
    const bool isWellFormed = BlockWordsManager::Instance()->VerifyName(name, tips);
    const bool isOfGoodLength = NameRules::kOfPlayer.Fits(name);
    changename = isWellFormed && isOfGoodLength;
    InputTrue->SetActive(isWellFormed);
    ErrorInput->SetActive(!isWellFormed);
    LengthTrue->SetActive(isOfGoodLength);
    LengthFalse->SetActive(!isOfGoodLength);
    // A refusal by the server concerned the earlier text, so its sign goes away on an edit.
    ExistName->SetActive(false);
    button_confirm->SetButtonGray(!changename, AssetManager::Instance()->LoadGrayMat());
}

void ChangeNameUI::GrayButton() { UIManager::ShowNoticeByLangueKey(button_confirm->grayTipTxt); }

void ChangeNameUI::UpdateAcknowledge() {
    if (!changename) return;
    // The price is a function that looks into the bag again when called, since the items may have
    // changed after shownPrice_ was stored.
    Purchase{.price = {this, [this] { return HasItem() ? 0 : price_; }}, .buy = {this, &ChangeNameUI::Recharge}}.Offer(
        shownPrice_);
}

void ChangeNameUI::Recharge() {
    if (std::string tips; !BlockWordsManager::Instance()->VerifyName(FieldText->GetText(), tips))
        return UIManager::ShowNoticeByLangueKey(tips);
    // The window may be gone when the answer arrives. The handle and the copy of the name let the
    // event and the notice work without it.
    const auto renamed = [self = Handle(this), name = FieldText->GetText()] {
        DataStatisticsManager::ChangeNameEvent();
        UIManager::ShowNoticeByLangueKey("Tips.Renamed", {AsPlainText(name)});
        if (self) self->CloseImmediate(false);
    };
    const auto refused = [this] { ExistName->SetActive(true); };
    SendOrder(Msg::ReNameC2S{.NewName = FieldText->GetText()}, renamed, {this, refused});
}
