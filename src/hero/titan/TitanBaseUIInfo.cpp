/*
 * Runs the titan's window, which switches between his equipment and attributes and a page of
 * skins. InitUIData subscribes to the titan's events and fills the window from TitanModel; the
 * event handlers later refresh the parts concerned. ShowSkin switches between the two pages in
 * both directions. While the skins are open, the window may hold the top bar's back button, which
 * FreeBackButton returns. OfferSkin and SeeSkin lead from an item to the page with its skin.
 */
#include "hero/titan/TitanBaseUIInfo.h"

#include "city/screen/TopBar.h"
#include "core/AppState.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/motion/TweenAnimation.h"
#include "gds/BuildingType.h"
#include "gds/ItemNew.h"
#include "hero/titan/EnergyHelp.h"
#include "hero/titan/TitanAttributeRows.h"
#include "hero/titan/TitanModel.h"
#include "hero/titan/equipment/TitanEquipmentCell.h"
#include "hero/titan/skins/TitanSkinUIBase.h"
#include "net/ModelManager.h"
#include "rules/BuildType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

BIND(TitanBaseUIInfo, energy, nameText, powerText, equipment, trans, uiBase, baseUI, animations, autoPlayAnimations,
     OnShowSkinUI, OnShowLevUp, OnOpenAttrDetail)

static void PlayEntrance(const std::vector<Handle<TweenAnimation>>& tweens, bool restart) {
    // Played backwards, the parts leave the way they came in.
    for (const auto& tween : tweens) restart ? tween->Restart() : tween->PlayBackwards();
}

void TitanBaseUIInfo::InitUIData(const Values&) {
    AddEventHandler(EventName::UpdateTitanEquipment, &TitanBaseUIInfo::InitEquipment);
    AddEventHandler(EventName::UpdataTitanEquipList, &TitanBaseUIInfo::InitEquipment);
    AddEventHandler(EventName::UpdateTitanExp, &TitanBaseUIInfo::UpdateTitanExp);
    AddEventHandler(EventName::UpdataTitanPower, &TitanBaseUIInfo::ShowPower);
    PlayEntrance(autoPlayAnimations, true);
    TitanModel::ShowModel();
    // The handlers are registered before this check, so a window opened without titan data still
    // receives later events.
    if (!Model<TitanModel>()->TitanData()) return;
    InitEquipment();
    InitData();
    ShowSkin(false);
}

// Turns the titan to the player again, because his model has turned on while another window covered this one.
void TitanBaseUIInfo::OnResume() {
    BaseUI::OnResume();
    const auto viewer = UIManager::GetDisplayModel();
    const auto titan = viewer ? viewer->GetModelObject() : nullptr;
    if (!titan) return;
    titan->SetLocalAngles({0, 180, 0});
    viewer->StartRatotion();
}

void TitanBaseUIInfo::InitEquipment() {
    const auto titan = Model<TitanModel>();
    for (int part = 1; part <= TitanModel::kParts; ++part) {
        // Parts count from 1 but cells from 0, so part 1 is in cell 0. `equipment` needs at least
        // kParts cells, or at() throws.
        TitanEquipmentCell& cell = *equipment.at(part - 1);
        cell.handlerItemData = {this, &TitanBaseUIInfo::OnClickItem};
        const auto& piece = titan->titanPutEquipment[part];
        piece ? cell.SetItem(part, piece) : cell.ShowDefault(part);
        cell.SetHasHighGo(titan->IsEquipPartNew(part));
    }
}

void TitanBaseUIInfo::InitData() {
    const auto titan = Model<TitanModel>();
    // Without a row for the titan's level, the attribute rows stay as they are, but energy and
    // power are still updated.
    if (titan->GetLevelRow()) ShowTitanAttributes(trans, titan->GetLevelLines());
    // The pips must exist before UpdateEnergy, which lights only those already created.
    energy->InitEnergy(titan->MaxEnergy());
    energy->UpdateEnergy(titan->GetTitanCurEnergy());
    ShowPower();
}

void TitanBaseUIInfo::ShowPower() {
    powerText->SetText(OvrenUtils::GetStrForNumber(Model<TitanModel>()->GetTitanPower()));
}

void TitanBaseUIInfo::UpdateTitanExp(const Value& isNewLevel) {
    // Gaining experience without a new level changes nothing here. A new level refreshes the
    // attributes, the energy and the power.
    if (isNewLevel.As<bool>()) InitData();
}

void TitanBaseUIInfo::OnShowLevUp() { UIManager::OpenMenuUI(UIName::UI_TitanLev); }
void TitanBaseUIInfo::OnOpenAttrDetail() { UIManager::OpenMenuUI(UIName::UI_TitanDetail); }

void TitanBaseUIInfo::OnClickItem(Handle<BaseItemData> cell) {
    if (Cast<TitanEquipmentCell>(cell)) UIManager::OpenMenuUI(UIName::UI_TitanEquipment, {cell->GetMyIndex()});
}

void TitanBaseUIInfo::OnShowSkinUI() {
    const GameMode mode = AppState::GetGameMode();
    // The bar is taken over only in the city and the world. There may be no current bar even then,
    // so the next line checks for it.
    if (mode == GameMode::City || mode == GameMode::World) borrowedBar_ = TopBar::Current();
    if (borrowedBar_) borrowedBar_->SetBackAction({this, &TitanBaseUIInfo::OnBack});
    ShowSkin(true);
}

void TitanBaseUIInfo::OfferSkin(int item) {
    // While the titan is not open yet, there is nothing to confirm: SeeSkin tells the player which
    // level is needed.
    if (!Model<TitanModel>()->TitanIsOpen()) return SeeSkin(item);
    const std::string name = Word(ItemNewManager::Instance()->GetDataByID(item)->GetName());
    UIManager::OpenConfirmPopupUI({Word("Tips.GetTitanSkin", {name}), 0, Word("Btn.go")}, [item] { SeeSkin(item); });
}

void TitanBaseUIInfo::SeeSkin(int item) {
    const auto titan = Model<TitanModel>();
    if (!titan->TitanIsOpen()) {
        const std::string name = Word(ItemNewManager::Instance()->GetDataByID(item)->GetName());
        const int level = BuildingTypeManager::Instance()->GetDataByID(BuildType::Assembly)->GetUnlockLV();
        return UIManager::OpenConfirmPopupUI({Word("Tips.GetTitanSkinNotOpen", {name, level}), 0});
    }
    UIManager::CloseWithOutTime(true);
    const auto window = Cast<TitanBaseUIInfo>(UIManager::OpenMenuUI(UIName::UI_TitanInfo));
    if (!window) return;
    // The skin is set after the other windows have been closed, because OnDestroy of a titan
    // window sets it back to kNoSkin. ShowModel then has to run once more for the new skin.
    titan->SetDisplayTitanSkinID = TitanModel::SkinOfItem(item);
    TitanModel::ShowModel();
    window->OnShowSkinUI();
}

void TitanBaseUIInfo::OnBack() {
    FreeBackButton();
    ShowSkin(false);
}

void TitanBaseUIInfo::FreeBackButton() {
    // The exchange empties borrowedBar_ first, so the usual action is restored only once, even if
    // OnBack is followed by OnDestroy.
    if (const auto bar = std::exchange(borrowedBar_, nullptr)) bar->RestoreBackAction();
}

void TitanBaseUIInfo::ShowSkin(bool isShow) {
    // The two groups of tweens run in opposite directions: when the skins appear, the info page's
    // tweens play backwards and those of the skin page restart.
    PlayEntrance(autoPlayAnimations, !isShow);
    PlayEntrance(animations, isShow);
    // Without a uiBase there is no page of skins to show, so the title doesn't change to that of
    // the skins and the parts in baseUI stay as they are.
    if (uiBase || !isShow) nameText->SetText(Word(isShow ? "Title.TitanSkin" : "Title.TitanInfo"));
    if (!uiBase) return;
    isShow ? uiBase->InitUIData({}) : uiBase->Hide();
    for (const auto& part : baseUI) part->SetActive(!isShow);
}

// Gives the top bar's back button its usual action again. The page of skins has changed that action, and may still be
// open when the window closes.
void TitanBaseUIInfo::OnDestroy() {
    BaseUI::OnDestroy();
    FreeBackButton();
    if (const auto titan = Model<TitanModel>()) {
        titan->ClearAllEquipPart();
        // Drops the skin that SeeSkin chose for display, so that it doesn't carry over to the next
        // time the window opens.
        titan->SetDisplayTitanSkinID = TitanModel::kNoSkin;
    }
    OvrenEventManager::SendMessage(EventName::Destory_Model);
}
