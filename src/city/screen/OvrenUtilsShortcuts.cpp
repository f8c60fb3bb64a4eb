#include "app/VideoViewBase.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "gds/VideoAnimation.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/ConfirmPopup.h"
#include "ui/windows/UIManager.h"

namespace {

enum ButtonType { kPlain = 0, kMoney = 1 };  // of a confirm pop-up

void HidePaymentTips() {
    if (const auto popup = Cast<ConfirmPopup>(UIManager::GetCurrentUI())) popup->HidePaymentTipsToggle();
}

void LeadToShop(const std::string& title, const OvrenUtils::Action& cancle) {
    Values parameters = {LocalizationMgr::GetTextForKey("Tips.NoMoneyPleaseRecharge"), kPlain,
                         LocalizationMgr::GetTextForKey("Btn.go")};
    if (!title.empty()) parameters.push_back(title);
    const auto go = [cancle] {
        cancle();
        UIManager::CloseAllUi(UIType::TypeWindow);
        UIManager::OpenMenuUI(UIName::UI_Shop);
    };
    UIManager::OpenConfirmPopupUI(parameters, go, cancle);
}

void Ask(int money, OvrenUtils::Action action, const OvrenUtils::PurchaseTexts& texts, OvrenUtils::Action cancle) {
    if (!Model<ResourceModel>()->IsEnoughMoney(money)) return LeadToShop(texts.title, cancle);
    UIManager::OpenConfirmPopupUI({texts.Desc, kMoney, money, "", texts.confirmName, texts.title}, std::move(action),
                                  std::move(cancle));
}

}  // namespace

void OvrenUtils::OpenPurchaseUi(int money, Action action, const PurchaseTexts& texts, Action cancle) {
    const bool isSettled =
        PlayerPreferenceData::IsOpenPaymentTips.Get() && Model<ResourceModel>()->IsEnoughMoney(money);
    isSettled ? action() : Ask(money, std::move(action), texts, std::move(cancle));
}

void OvrenUtils::OpenPurchaseUiNotWithPaymentTips(int money, Action action, const PurchaseTexts& texts, Action cancle) {
    Ask(money, std::move(action), texts, std::move(cancle));
    HidePaymentTips();
}

void OvrenUtils::OpenSureToUseItemUi(const Values& parameters, Action callback, Action cancle) {
    UIManager::OpenConfirmPopupUI(parameters, std::move(callback), std::move(cancle));
    HidePaymentTips();
}

void OvrenUtils::OpenQuickBuyResourceUi(int needCount, int resourceType, const PurchaseTexts& texts) {
    UIManager::OpenPopupByName(UIName::UI_QuickPuchaseResource,
                               {texts.Desc, needCount, resourceType, texts.confirmName, texts.title});
}

void OvrenUtils::OpenVipUpgrade() { UIManager::OpenPopupByName(UIName::UI_VIP); }

bool OvrenUtils::OpenVideo(int videoId, Action action, int armyid) {
    const auto video = videoId < 1 ? nullptr : VideoAnimationManager::Instance()->GetDataByID(videoId);
    if (videoId < 1) OvrenDebug::LogError(fmt::format("没有视频,直接下一步,videoId ={}", videoId));
    if (videoId >= 1 && !video) OvrenDebug::LogError(fmt::format("{}is not in VideoAnimation", videoId));
    const auto entity = MakeRef<VideoViewEntity>();
    entity->TypeId = armyid;
    entity->Video = video;
    const auto window =
        video ? Cast<VideoViewBase>(UIManager::OpenMenuUI(video->GetType(), {entity})) : Handle<VideoViewBase>();
    if (!window) {
        action();
        return false;
    }
    OvrenDebug::Log(fmt::format("播放视频,视频结束然后下一步,videoId ={}", videoId));
    window->DialogFinishHandler = std::move(action);
    return true;
}
