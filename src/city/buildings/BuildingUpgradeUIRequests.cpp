#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "city/buildings/BuildQueue.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/buildings/BuildingUpgradeUI.h"
#include "city/scene/CityScene.h"
#include "city/screen/LocalPopHintManager.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Button.h"
#include "gds/MainPlainExpand.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kPioneersPeace = 99;      // a buff
constexpr int kPioneersMove = 5003030;  // an item that only works while the ship is small
constexpr double kSecondThought = 1.5;  // seconds in which a tap on the other button is taken for a slip
constexpr double kSeeItBegin = 3;       // seconds

}  // namespace

// ---- The tap

void BuildingUpgradeUI::Upgrade(bool isInstant) {
    const double now = Clock::GameTime();
    if (!isInstant && now - lastInstantClick_ < kSecondThought) return;
    lastInstantClick_ = isInstant ? now : -kSecondThought;
    if (blockID == kShipBlock && !Model<BuildingInfoModel>()->CheckShipCanUpdrade())
        return UIManager::ShowNoticeByLangueKey("Warm.PlayerShipLevelIsServerLimit");
    if (isInstant) return UpgradeNow();
    switch (FindBuildQueue(nt)) {
        case BuildQueue::Free: return UpgradeBtn();
        case BuildQueue::Full: return UIManager::ShowNoticeByLangueKey(startFinishBtn->grayTipTxt);
        case BuildQueue::SecondNeverHired: return OfferSecondQueue("Tips.BuildingNumberFull");
        case BuildQueue::SecondLeavesTooEarly: return OfferSecondQueue("Tips.AdditionalQueues");
    }
}

void BuildingUpgradeUI::UpgradeNow() {
    const auto upgrade = [this] { CheckCreat(/*isInstant=*/true); };
    moneyNum > 0 ? OvrenUtils::OpenPurchaseUi(moneyNum, {this, upgrade}) : upgrade();
}

// What is missing can be paid for.
void BuildingUpgradeUI::UpgradeBtn() {
    InitConditionData();
    int price = 0;
    for (const UpgradeCost& cost : UpgradeCost::Of(*nextLevelData)) price += cost.GetPriceOfRest();
    const auto upgrade = [this] { CheckCreat(/*isInstant=*/false); };
    if (price < 1) return upgrade();
    OvrenUtils::OpenPurchaseUiNotWithPaymentTips(price, {this, upgrade},
                                                 {.Desc = LocalizationMgr::GetTextForKey("Tips.ResourseNotFull")});
}

void BuildingUpgradeUI::OfferSecondQueue(const char* question) {
    UIManager::OpenConfirmPopupUI(
        {LocalizationMgr::GetTextForKey(question), 0, LocalizationMgr::GetTextForKey("Btn.Open")},
        [] { UIManager::OpenMenuUI(UIName::UI_OpenVipBuildingQueue_win); });
}

// ---- The request

void BuildingUpgradeUI::CheckCreat(bool isInstant) {
    const int block = Model<BuildingInfoModel>()->GetDefultSameBuildId(blockID);
    if (!currentLevelData)
        return Send(RouteName::CreateBuilding,
                    Msg::CreateBuilding{.blockId = block, .buildId = buildingLevelId, .isInstant = isInstant},
                    &BuildingUpgradeUI::OnCreated);
    const auto send = [this, block, isInstant] {
        Send(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = block, .isInstant = isInstant},
             &BuildingUpgradeUI::OnUpgraded);
    };
    const char* warning = GetWarning();
    if (!warning) return send();
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey(warning)}, {this, send});
}

// What a new player loses when his main ship grows.
const char* BuildingUpgradeUI::GetWarning() const {
    if (blockID != kShipBlock) return nullptr;
    const int level = nextLevelData->GetLevel();
    const auto config = ServerConfigManager::Instance();
    if (level == config->GetUnprotect() && Model<BuffModel>()->IsBuffExist(kPioneersPeace)) return "Tips.Shieldcancel";
    const bool endsMove =
        level == config->GetNoviceWarpjumpLevel() && Model<BagModel>()->GetBagInfoForId(kPioneersMove)->count > 0;
    return endsMove ? "Tips.NoviceWarpjump" : nullptr;
}

template <class Request>
void BuildingUpgradeUI::Send(std::string_view route, const Request& request,
                             void (BuildingUpgradeUI::*answered)(bool)) {
    // A second tap would pay for a level whose price nobody has seen.
    if (std::exchange(isWaiting_, true)) return;
    const bool isShort = Model<BuildingInfoModel>()->GetFreeSpeedUpTime() >= nt;
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        route, request,
        [self = Handle(this), isInstant = request.isInstant, answered](const Msg::Result& answer) {
            if (self) self->isWaiting_ = false;
            if (answer.errorCode >= 1) return OvrenUtils::ErrorCodeShow(answer.errorCode);
            AudioManager::PlaySfx(AudioManager::WallUpgrade);
            if (self) (self.Get()->*answered)(isInstant);
        },
        /*isBlock=*/true, isShort);
}

// ---- The answer

void BuildingUpgradeUI::OnCreated(bool isInstant) {
    HidePreview();
    if (isInstant) {
        const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockID);
        if (CityScene* city = CityScene::Current(); city && row)
            city->CreateBuilding(blockID, row, CityScene::Look::JustFinished);
        return InitData();
    }
    OvrenEventManager::SendMessage(EventName::RefreshBuildTips, blockID);
    finishNowBtn->SetInteractable(false);
    startFinishBtn->SetInteractable(false);
    CallAfter(kSeeItBegin, [this] { CloseImmediate(false); });
}

void BuildingUpgradeUI::OnUpgraded(bool isInstant) {
    if (!isInstant) return CloseImmediate(false);
    const auto buildings = Model<BuildingInfoModel>();
    buildings->DoSameBuildAction(blockID,
                                 [](int block) { OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block); });
    if (const auto hints = LocalPopHintManager::Instance()) hints->ShowArmyUpgradeUI(blockID);
    if (blockID == kShipBlock) {
        buildings->ShipUpgrade();
        for (const auto& [id, land] : MainPlainExpandManager::Instance()->GetAllDataDict())
            if (land->GetIsOpen() && land->GetShipLevel() == buildings->GetShipLevel()) return CloseImmediate(false);
    }
    InitData();
}
