#include "city/screen/QuickPuchaseResource.h"

#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(QuickPuchaseResource, title, message, missing, buyTxt, moneyTxt, resourceIcon, ClickQuickUseBtn, BuyResource)

void QuickPuchaseResource::InitUIData(const Values& parameters) {
    const auto textOr = [&](size_t index, const char* usual) {
        const std::string text = parameters[index].Or(std::string());
        return text.empty() ? LocalizationMgr::GetTextForKey(usual) : text;
    };
    needResourceNum = parameters[1].As<int64_t>();
    resourceType = parameters[2].As<int>();
    message->SetText(textOr(0, "Tips.ResourseNotFull"));
    buyTxt->SetText(textOr(3, "Btn.SupplementResources"));
    title->SetText(textOr(4, "Title.Tips"));
    resourceIcon->SetSprite(ResourceModel::GetResourceSprite(resourceType));
    missing->SetText(OvrenUtils::GetStrForNumber(Missing()));
    shownPrice_ = ResourceModel::TransforMoneyForResource(Missing());
    moneyTxt->SetText(OvrenUtils::GetStrForNumber(shownPrice_));
}

int64_t QuickPuchaseResource::Missing() const {
    return std::max<int64_t>(0, needResourceNum - Model<ResourceModel>()->GetResourceForType(resourceType));
}

void QuickPuchaseResource::ClickQuickUseBtn() {
    CloseImmediate(true);
    UIManager::OpenMenuUI(UIName::UI_QuickUseResource, {resourceType, needResourceNum});
}

void QuickPuchaseResource::BuyResource() {
    const int resource = resourceType, shown = shownPrice_;
    const int64_t need = needResourceNum;
    CloseImmediate(true);
    Buy(resource, need, shown, /*isAsked=*/true);
}

void QuickPuchaseResource::Buy(int resource, int64_t need, int shown, bool isAsked, OvrenUtils::Action bought) {
    const auto missing = [=] {
        return std::max<int64_t>(0, -Model<ResourceModel>()->GameResourcesDifferByType(resource, need));
    };
    const auto buy = [=] {
        if (missing() > 0) SendOrder(Msg::BuyResource{.type = resource, .count = missing()}, bought);
    };
    Purchase{
        .price = [=] { return ResourceModel::TransforMoneyForResource(missing()); }, .buy = buy, .isAsked = isAsked}
        .Offer(shown);
}
