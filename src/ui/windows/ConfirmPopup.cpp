/*
 * Fills a popup from a parameter list and reports its end through one of two callbacks. Refresh
 * chooses between the plain and the priced button, then ShowTexts writes default texts first and
 * the given ones over them. Follow runs ShowTexts again on new parameters every second, without
 * choosing the button again. Confirming calls confirmCallback; a close by the player or a question
 * that has become needless goes through EndUnanswered.
 */
#include "ui/windows/ConfirmPopup.h"

#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/data/WholeNumber.h"
#include "ui/text/LocalizationMgr.h"

BIND(ConfirmPopup, TitleText, content, normalGroup, costGroup, ConfirmNormalText, ConfirmCostText, CostText,
     ResourceImage, paymentTipsToggle, closeBtn, ClickConfirmBtn, OnToggleChange)

namespace {

void SetUnlessEmpty(const Handle<Text>& text, const Value& value) {
    if (const std::string given = value.ToText(); !given.empty()) text->SetText(given);
}

}  // namespace

// Keeps the template's icon, because an item's icon may replace it and a later price in money
// needs it back.
void ConfirmPopup::OnCreate() { moneyIcon_ = ResourceImage->GetSprite(); }

void ConfirmPopup::InitUIData(const Values& parameters) { Refresh(parameters); }

void ConfirmPopup::Refresh(const Values& parameters) {
    // Stops following the previous question, which would otherwise write its texts over the new
    // ones.
    CancelCall(&ConfirmPopup::FollowNow);
    closeBtn->SetActive(true);
    HidePaymentTipsToggle();
    const auto type = parameters[1].Or(ButtonType::Plain);
    const bool hasPrice = type == ButtonType::Money || type == ButtonType::Item;
    normalGroup->SetActive(!hasPrice);
    costGroup->SetActive(hasPrice);
    ShowTexts(parameters);
    if (!hasPrice) return;
    // The setting is true when the player has switched the question off: OnToggleChange stores the
    // switch as it stands, and true hides the switch here.
    const bool isSilenced = PlayerPreferenceData::IsOpenPaymentTips.Get();
    paymentTipsToggle->SetOn(isSilenced);
    paymentTipsToggle->Owner().SetActive(!isSilenced);
}

void ConfirmPopup::ShowTexts(const Values& parameters) {
    TitleText->SetText(LocalizationMgr::GetTextForKey("Title.Tips"));
    content->SetText(parameters[0].ToText());
    for (const auto& label : {ConfirmNormalText, ConfirmCostText})
        label->SetText(LocalizationMgr::GetTextForKey("Btn.Confirm"));
    if (parameters.size() < 2) return;
    buttonType = parameters[1].As<ButtonType>();
    if (buttonType == ButtonType::Plain) {
        if (parameters.size() > 2) ConfirmNormalText->SetText(parameters[2].ToText());
        if (parameters.size() > 3) TitleText->SetText(parameters[3].ToText());
    } else if (buttonType == ButtonType::Money || buttonType == ButtonType::Item) {
        ShowPrice(parameters);
        // With a price, an empty label or title keeps the default; the plain button takes a given
        // text even if it is empty.
        SetUnlessEmpty(ConfirmCostText, parameters[4]);
        SetUnlessEmpty(TitleText, parameters[5]);
    }
}

void ConfirmPopup::ShowPrice(const Values& parameters) {
    const Value& price = parameters[2];
    const auto number = ParseWhole(price.ToText());
    if (buttonType == ButtonType::Money) {
        // Money needs a whole number. The price of an item may be any text, which is then shown
        // unformatted.
        if (!number) throw std::invalid_argument("\"" + price.ToText() + "\" is no price");
        ResourceImage->SetSprite(moneyIcon_);
    } else if (parameters[3].Is<Ref<Sprite>>()) {
        ResourceImage->SetSprite(parameters[3].As<Ref<Sprite>>());
    }
    CostText->SetText(number ? OvrenUtils::GetStrForNumber(int64_t{*number}) : price.ToText());
    // ShowTexts has already set the message, so an empty content means that none was given.
    if (content->GetText().empty()) content->SetText(LocalizationMgr::GetTextForKey("Tips.ConfirmCostMoney", {price}));
}

void ConfirmPopup::Follow(std::function<Values()> question) {
    question_ = std::move(question);
    CallEvery(1, &ConfirmPopup::FollowNow, 1);
}

void ConfirmPopup::FollowNow() {
    if (const Values now = question_(); !now.empty()) return ShowTexts(now);
    CloseImmediate(false);
    EndUnanswered();
}

// Empties the field before the call, so that a callback which stores a new one for the next
// question doesn't lose it.
void ConfirmPopup::EndUnanswered() { std::exchange(cancleCallback, nullptr)(); }

// Call this after Refresh, which shows the close button again but leaves canClose as it is.
// Passing true doesn't bring the button back.
void ConfirmPopup::ChangeCloseType(bool canBeClosed) {
    canClose = canBeClosed;
    if (!canClose) HideCloseBtn();
}

void ConfirmPopup::HideCloseBtn() { closeBtn->SetActive(false); }

// For a question with a price, this too must follow Refresh, which may show the switch again.
void ConfirmPopup::HidePaymentTipsToggle() { paymentTipsToggle->Owner().SetActive(false); }

void ConfirmPopup::OnToggleChange(bool isCheck) { PlayerPreferenceData::IsOpenPaymentTips.Set(isCheck); }

void ConfirmPopup::ClickConfirmBtn() {
    canClose = true;  // allows the popup to close, even if it had to be answered: the player has just done that
    CloseOnlyInCode();
    confirmCallback();
}

void ConfirmPopup::CloseUI() {
    if (canClose) BaseUI::CloseUI();
}
