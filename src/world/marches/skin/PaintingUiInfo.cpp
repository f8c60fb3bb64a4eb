#include "world/marches/skin/PaintingUiInfo.h"

#include "app/AppConfig.h"
#include "content/AssetManager.h"
#include "events/shop/ShopModel.h"
#include "gds/ResourceGroupConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/DataBaseService.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "world/marches/skin/PaintingItemCell.h"

BIND(PaintingUiInfo, skinScroll, nameText, desText, timeText, changeText, changeBtn, OnChangeSkin)

namespace {

constexpr int kPreviewSize = 2;
constexpr Vector3 kEngine{2, 0.4f, -3.4f};  // where the trail begins on the preview's craft
constexpr int kSubscriptionActivity = 42;

int64_t SubscriptionLeft() { return Model<ShopModel>()->GetSubscribeExpire() - OvrenUtils::GetCurrentSeverTime(); }

}  // namespace

void PaintingUiInfo::InitUIData(const Values&) {
    // Refreshes the window when the player's record arrives. It contains the chosen trail, and may arrive after the
    // response to the request.
    Model<PlayerInfoModel>()->RegisterDataNotify({this, &PaintingUiInfo::OnSkinChanged});
    InitShipModel();
    InitScroll();
}

void PaintingUiInfo::OnDestroy() {
    DestoryEffect();
    BaseUI::OnDestroy();
    UIManager::DestroyWorldModel();
}

// ---- The preview ----

void PaintingUiInfo::InitShipModel() {
    UIManager::ShowWorldModel("Fleet_mod_Vorrigal", AssetManager::Art_ShipModel_Path, kPreviewSize);
    shipGo = UIManager::GetWorldModelObject();
    if (!shipGo) return;
    shipGo->SetLocalPosition({0, 20, 10});
    shipGo->SetLocalAngles({35, 0, 0});
    shipGo->SetLocalScale(Vector3(1.25f));
    UIManager::ResetModelCamera(0, 20, -48, 20);
}

void PaintingUiInfo::OnShowEffect(const Skin& row) {
    DestoryEffect();
    const auto trail =
        AssetManager::Instance()->LoadPrefab(row->GetResourceGroup(), AssetManager::Art_ModelEffect_Path);
    if (!shipGo || !trail) return;
    effectGo = trail->Instantiate(shipGo);  // on the layer of the preview, which its camera shows
    effectGo->SetLocalPosition(kEngine);
    effectGo->SetLocalAngles({0, -180, 0});
    effectGo->SetLocalScale(Vector3(1));
}

void PaintingUiInfo::DestoryEffect() {
    if (effectGo) effectGo->Destroy();
    effectGo = nullptr;
}

// ---- The list ----

void PaintingUiInfo::InitScroll() {
    std::vector<Skin> skins;
    for (const auto& [id, row] : ResourceGroupConfigManager::Instance()->GetAllDataDict()) skins.push_back(row);
    RemoveSub(skins);
    const auto current = std::ranges::find(skins, Model<PlayerInfoModel>()->GetPlayerInfo()->marchFire,
                                           [](const Skin& skin) { return skin->GetId(); });
    skinScroll->RegisterHandler({this, &PaintingUiInfo::OnClickItem});
    skinScroll->SetCurrentSelectIndex(current == skins.end() ? 0 : static_cast<int>(current - skins.begin()));
    FillCells(skinScroll, skins);
}

void PaintingUiInfo::RemoveSub(std::vector<Skin>& rows) {
    if (AppConfig::Instance()->OpenSub) return;
    std::erase_if(rows, [](const Skin& skin) { return skin->GetId() == PaintingItemCell::kSubscriptionSkin; });
}

void PaintingUiInfo::OnClickItem(Handle<BaseItemData> cell) {
    if (preItem && preItem->IsSelected) preItem->CancleSelectItem();
    preItem = cell->Owner().GetComponent<PaintingItemCell>();
    OnShowEffect(preItem->config);
    ShowDes(preItem->config);
    UpdateChangeButtonState();
    preItem->SelectItem();
}

void PaintingUiInfo::ShowDes(const Skin& row) {
    nameText->SetText(row->GetName() == "na" ? "" : LocalizationMgr::GetTextForKey(row->GetName()));
    desText->SetText(LocalizationMgr::GetTextForKey(
        row->GetId() == PaintingItemCell::kDefaultSkin ? "UI.HeadDefaultUnlock" : "UI.HandSubscribeGet"));
}

// ---- Changing ----

void PaintingUiInfo::UpdateChangeButtonState() {
    OvrenTimeManager::Instance()->RemoveListener(this);
    timeText->SetText("");
    const bool isLocked = preItem->IsLocked(), isUsable = isLocked || !preItem->IsCurrent();
    changeText->SetText(LocalizationMgr::GetTextForKey(isLocked ? "Btn.GoSubscribe" : "Btn.Change"));
    changeBtn->SetInteractable(isUsable);
    UIManager::SetButtonInteractable(changeBtn, isUsable);
    if (!isLocked && preItem->config->GetId() == PaintingItemCell::kSubscriptionSkin)
        OvrenTimeManager::Instance()->AddListener(this);
}

void PaintingUiInfo::OvrenUpdate(float) {
    const int64_t left = SubscriptionLeft();
    if (left < 0) OvrenTimeManager::Instance()->RemoveListener(this);
    timeText->SetText(left < 0 ? "" : LocalizationMgr::GetTextForKey("UI.ExpiryDate", {left}));
}

void PaintingUiInfo::OnChangeSkin() {
    if (!preItem) return;
    const int id = preItem->config->GetId();
    if (id == PaintingItemCell::kSubscriptionSkin && SubscriptionLeft() < 0) {
        UIManager::CloseAllUi();
        UIManager::OpenMenuUI(UIName::UI_Activity, {ActivityOpenType::weal, kSubscriptionActivity});
        return;
    }
    SendOrder(Msg::ChangeMarchFire{.id = id}, {this, &PaintingUiInfo::OnSkinChanged});
}

void PaintingUiInfo::OnSkinChanged() {
    OvrenEventManager::SendMessage(EventName::RefreshPainting);
    if (preItem) UpdateChangeButtonState();
}
