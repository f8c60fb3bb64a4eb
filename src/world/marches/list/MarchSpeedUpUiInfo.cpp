#include "world/marches/list/MarchSpeedUpUiInfo.h"

#include "city/bag/BagModel.h"
#include "city/screen/Purchase.h"
#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"
#include "engine/input/TapJudge.h"
#include "engine/render/Camera.h"
#include "gds/ItemQuickUse.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/QuickItemCell.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/roads/MarchingQueue.h"

BIND(MarchSpeedUpUiInfo, titleText, timeText, numSlider, backGo, item1, item2)

static const MarchSpeedUpData& ShownMarch() { return WorldDataManager::Instance()->MarchSpeed; }

void MarchSpeedUpUiInfo::InitUIData(const Values& parameters) {
    for (const auto& cell : {item1, item2}) {
        cell->handlerItemData = {this, &MarchSpeedUpUiInfo::OnItemUse};
        cell->IsNotCheckMoney = true;
    }
    ShowItem(parameters[0].As<MarchSpeed_Item>());
    UpdateTroopData();
    UpdateTitle();
    AddEventHandler(EventName::Refresh_QuickUse, &MarchSpeedUpUiInfo::RefreshUIData);
    AddEventHandler(EventName::MarchTroop_Update, &MarchSpeedUpUiInfo::RefreshRecord);
    OvrenTimeManager::Instance()->AddListener(this);
    CameraTowards();
}

void MarchSpeedUpUiInfo::OnDestroy() {
    BaseUI::OnDestroy();
    OvrenEventManager::SendMessage(EventName::WorldCameraMoveHelp, Vector3(0));
}

void MarchSpeedUpUiInfo::ShowItem(MarchSpeed_Item quickId) {
    quickItemId = quickId;
    const auto offer = ItemQuickUseManager::Instance()->GetDataByID(quickId);
    for (size_t index = 0; const auto& cell : {item1, item2}) {
        const bool isUsed = offer && index < offer->GetQuickBuyItem().size();
        cell->Owner().SetActive(isUsed);
        if (isUsed) cell->ChangeData(offer->GetQuickBuyItem()[index++]);
    }
}

void MarchSpeedUpUiInfo::UpdateTitle() {
    const auto show = [this](std::string_view key) {
        titleText->SetText(LocalizationMgr::GetTextForKey(key));
        backGo->SetActive(quickItemId == MarchSpeed_Item_Retreat);
    };
    switch (quickItemId) {
        case MarchSpeed_Item_Marching: return show("Title.MarchSpeedUp");
        case MarchSpeed_Item_Retreat: return show("Title.MarchBack");
        case MarchSpeed_Item_Disband: return show("Btn.DisRally");
    }
}

void MarchSpeedUpUiInfo::RefreshUIData() {
    for (const auto& cell : {item1, item2})
        if (cell->Owner().IsActive()) cell->UpdateItemCount();
}

// ---- Following the march ----

void MarchSpeedUpUiInfo::RefreshRecord() {
    if (!ShownMarch().IsBackState()) return UpdateTroopData();
    Leave();
    OvrenEventManager::SendMessage(EventName::BackItem_UseSuc);
}

bool MarchSpeedUpUiInfo::ShowTime() const {
    return WorldDataManager::Instance()->IsMarchSpeedEnable() && ShownMarch().marchState != Msg::MarchState::Occupy;
}

void MarchSpeedUpUiInfo::UpdateTroopData() {
    maxTime = static_cast<float>(ShownMarch().GetMarchTime());
    OvrenUpdate(0);
}

void MarchSpeedUpUiInfo::OvrenUpdate(float) {
    startTime = static_cast<float>(ShownMarch().GetStartMarchTime());
    UpdateProcess();
}

void MarchSpeedUpUiInfo::UpdateProcess() {
    if (!ShowTime()) return Leave();
    // Calculated from ShownMarch(), whose times are whole numbers. If the planned end is unknown, the floats maxTime
    // and startTime are so large that their difference would be wrong.
    const int left = static_cast<int>(ShownMarch().GetMarchTime() - ShownMarch().GetStartMarchTime());
    numSlider->SetValue(maxTime != 0 ? startTime / maxTime : 1);
    timeText->SetText(OvrenUtils::GetHoursString(std::max(left, 0)));
    const auto& group = GetPrefabUiInfo().canvasGroup;
    if (left <= 0 && group && group->Alpha() >= 1) Leave();
}

void MarchSpeedUpUiInfo::Leave() { CloseImmediate(false); }

// Shifts the camera so that the march that it follows appears a little to the left of the middle, because this window
// stands on the right.
void MarchSpeedUpUiInfo::CameraTowards() {
    const auto& view = WorldCameraController::Instance();
    if (!view || !view->IsFollowTarget()) return;
    const auto followed = view->GetFollowTarget()->GetComponent<MarchingQueue>();
    if (!followed || followed->Road->marchId != ShownMarch().marchId) return;
    const auto camera = Camera::Main();
    const Vector3 troop = view->GetFollowTarget()->Position();
    const Vector3 onScreen = camera->WorldToScreen(troop);
    const Vector2 wanted = Screen::Size() / 2.f - Vector2(Screen::Width() / 10, 0);
    if (onScreen.x <= wanted.x) return;
    Vector3 offset = troop - camera->ScreenToWorld({wanted, onScreen.z});
    offset.y = 0;
    OvrenEventManager::SendMessage(EventName::WorldCameraMoveHelp, offset);
}

// ---- Using an item ----

bool MarchSpeedUpUiInfo::CheckWithShowTips(bool show) const {
    const int64_t left = ShownMarch().endTime - OvrenUtils::GetCurrentSeverTime();
    if (quickItemId == MarchSpeed_Item_Marching && left < ServerConfigManager::Instance()->GetMarchingReserveTime()) {
        if (show) UIManager::ShowNoticeByLangueKey("Tips.MarchingTimeMaxSpeed");
        return false;
    }
    return left > 0;
}

void MarchSpeedUpUiInfo::OnItemUse(Handle<BaseItemData> baseItem) {
    if (!CheckWithShowTips(true)) return;
    const auto cell = baseItem->Owner().GetComponent<QuickItemCell>();
    const int item = cell->GetMyIndex();
    Purchase{.price = [item] { return Model<BagModel>()->PriceToUse(item); },
             .buy = {this, [this, item] { Use(item); }}}
        .Offer(cell->IsQuickBuy ? cell->costPrice : 0);
}

void MarchSpeedUpUiInfo::Use(int item) {
    if (!CheckWithShowTips(false)) return;
    const bool isBuy = Model<BagModel>()->PriceToUse(item) > 0;
    Model<BagModel>()->SendUseItemData(Msg::QuickUseItems{
        .quickUseId = quickItemId, .items = {{item, 1}}, .targetId = ShownMarch().marchId, .IsBuy = isBuy});
    if (!isBuy) TapJudge::Current().AllowRepeat();
}
