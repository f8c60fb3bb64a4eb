#include "hero/titan/skins/TitanSkinUIBase.h"

#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenTimeManager.h"
#include "core/OvrenUtils.h"
#include "hero/titan/TitanModel.h"
#include "hero/titan/TitanSkin.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/InfoUiBase.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

BIND(TitanSkinCell, nameText, bgImage, chooseGo, isNewGo)
BIND(TitanSkinUIBase, nameText, timeText, getText, usingGo, useGo, activeGo, getGo, loopScrollRect, skinUI, OnUse,
     OnActive)

void TitanSkinCell::OnCreate() {
    BaseItemDataCanSelect::OnCreate();
    OvrenEventManager::RegisterMessage(EventName::TitanSkin_Change, this, &TitanSkinCell::UpdateState);
    OvrenEventManager::RegisterMessage(EventName::TitanSkin_Active, this, &TitanSkinCell::UpdateState);
}

void TitanSkinCell::ChangeData(int index, const Value& item) {
    TitanSkinData = item.As<Ref<TitanSkin>>();
    BaseItemDataCanSelect::ChangeData(index, item);
    nameText->SetText(Word(TitanSkinData->Appearance->GetName()));
    bgImage->SetSprite(
        AssetManager::Instance()->LoadSprite(TitanSkinData->Appearance->GetIcon(), AssetManager::UISprite_Path_Avatar));
    UpdateState();
}

void TitanSkinCell::UpdateState() {
    if (!TitanSkinData) return;
    if (chooseGo) chooseGo->SetActive(TitanSkinData->State == TitanSkin::Worn);
    if (isNewGo) isNewGo->SetActive(TitanSkinData->State == TitanSkin::Activatable);
}

void TitanSkinUIBase::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::TitanSkin_Change, this, &TitanSkinUIBase::InitButtonState);
    OvrenEventManager::RegisterMessage(EventName::TitanSkin_Active, this, &TitanSkinUIBase::OnTitanSkinActive);
}

void TitanSkinUIBase::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    Model<TitanModel>()->UpdateAllTitanSkins();
    std::vector<Ref<TitanSkin>> skins;
    for (const auto& [id, skin] : Model<TitanModel>()->TitanSkins) skins.push_back(skin);
    std::ranges::stable_sort(skins, {}, [](const auto& skin) { return skin->State; });
    loopScrollRect->RegisterHandler({this, &TitanSkinUIBase::ItemHandler});
    loopScrollRect->ClearCells();
    // Usually that is the first skin, which the titan wears. TitanBaseUIInfo::SeeSkin can choose another one.
    const auto shown = std::ranges::find(skins, Model<TitanModel>()->GetDisplayTitanSkinData(), &TitanSkin::Appearance);
    const auto place = shown == skins.end() ? 0 : static_cast<int>(shown - skins.begin());
    loopScrollRect->SetCurrentSelectIndex(place);
    FillCells(loopScrollRect, skins);
    loopScrollRect->ScrollToShowIndex(place);
    for (const auto& part : skinUI) part->SetActive(true);
}

void TitanSkinUIBase::Hide() {
    const auto titan = Model<TitanModel>();
    const int tried = std::exchange(titan->SetDisplayTitanSkinID, TitanModel::kNoSkin);
    if (tried != TitanModel::kNoSkin && tried != titan->GetCurTitanSkin()) TitanModel::ShowModel();
    InfoUiBase::Hide();
    for (const auto& part : skinUI) part->SetActive(false);
}

void TitanSkinUIBase::ItemHandler(Handle<BaseItemData> cell) {
    const auto tapped = Cast<TitanSkinCell>(cell);
    if (!tapped) return;
    if (curTitanSkinCell) curTitanSkinCell->CancleSelectItem();
    curTitanSkinCell = tapped;
    tapped->SelectItem();
    chosen_ = tapped->TitanSkinData;
    InitButtonState();
    InitText();

    const auto titan = Model<TitanModel>();
    const auto shown = titan->GetDisplayTitanSkinData();
    titan->SetDisplayTitanSkinID = chosen_->Appearance->GetId();
    if (shown != chosen_->Appearance) TitanModel::ShowModel();
}

void TitanSkinUIBase::InitButtonState() {
    if (!chosen_) return;
    usingGo->SetActive(chosen_->State == TitanSkin::Worn);
    useGo->SetActive(chosen_->State == TitanSkin::Activated);
    activeGo->SetActive(chosen_->State == TitanSkin::Activatable);
    getGo->SetActive(chosen_->State == TitanSkin::Locked);
}

void TitanSkinUIBase::InitText() {
    nameText->SetText(Word(chosen_->Appearance->GetName()));
    getText->SetText(Word(chosen_->Appearance->GetGetWay()));
    totalTime = Model<TitanModel>()->GetActiveTime(chosen_->Appearance->GetId());
    OvrenTimeManager::Instance()->RemoveListener(this);
    if (totalTime == TitanSkin::kNever) return timeText->SetText(Word("UI.UnActivate"));
    if (totalTime == TitanSkin::kForGood) return timeText->SetText(Word("PermanentTitanSkin01"));
    OvrenTimeManager::Instance()->AddListener(this);
}

void TitanSkinUIBase::OvrenUpdate(float) {
    const int64_t left = totalTime - OvrenUtils::GetCurrentSeverTime();
    if (left >= 0) return timeText->SetText(Word("UI.TitanSkinActivateTime", {left}));
    timeText->SetText(Word("UI.UnActivate"));
    OvrenTimeManager::Instance()->RemoveListener(this);
    chosen_->UpdateState();
    if (curTitanSkinCell) curTitanSkinCell->UpdateState();
}

void TitanSkinUIBase::OnTitanSkinActive() {
    if (!chosen_) return;
    InitButtonState();
    InitText();
    if (const auto viewer = UIManager::GetDisplayModel())
        viewer->PlayEffectOnModel(
            AssetManager::Instance()->LoadPrefab("ef_Mod_LevelUp", AssetManager::Art_ModelEffect_Path), /*fit=*/false);
}

void TitanSkinUIBase::OnUse() { Model<TitanModel>()->OnChangeTitanSkin(chosen_->Appearance->GetId()); }

void TitanSkinUIBase::OnActive() {
    if (chosen_) UIManager::OpenMenuUI(UIName::UI_TitanSkinActive, {chosen_});
}
