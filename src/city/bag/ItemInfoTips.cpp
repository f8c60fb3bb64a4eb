/*
 * Explains one item, unit or piece of equipment in a tip beside the tapped element. Show either
 * opens the window or updates the one on top; both ways end in RefreshDatas, which picks the table
 * by the kind of id. It also records the element's position, by which UpdateUIDatas recognises a
 * second tap.
 */
#include "city/bag/ItemInfoTips.h"

#include "city/bag/BagModel.h"
#include "gds/Army.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"
#include "ui/windows/UIManager.h"

BIND(ItemInfoTips, NameText, DescText, LimitLevelText, content)

void ItemInfoTips::Show(int id, const Handle<UIRect>& anchor, Holes holes) {
    if (UIManager::GetCurrentUIName() == UIName::UI_ItemTips)
        Cast<ItemInfoTips>(UIManager::GetCurrentUI())->UpdateUIDatas(id, anchor);
    else
        UIManager::OpenMenuUI(UIName::UI_ItemTips, {id, anchor, holes});
}

void ItemInfoTips::InitUIData(const Values& parameters) {
    clickEvent = parameters[2].Or(Holes());
    RefreshDatas(parameters[0].As<int>(), parameters[1].As<Handle<UIRect>>());
}

void ItemInfoTips::UpdateUIDatas(int id, const Handle<UIRect>& anchor) {
    // Compares positions, not ids: a tap on the same place closes the tip even if the id differs.
    anchor->Owner().Position() == clickPosition ? CloseImmediate(true) : RefreshDatas(id, anchor);
}

void ItemInfoTips::OnPointerUp(const PointerEvent& event) {
    // A tap that goes through to an element below leaves the tip open, so that the element can
    // update it through Show.
    if (!ClickThrough(event.position)) CloseImmediate(true);
}

void ItemInfoTips::RefreshDatas(int itemId, const Handle<UIRect>& anchor) {
    clickPosition = anchor->Owner().Position();
    const GameDataType kind = OvrenUtils::GetGameDataTypeById(itemId);
    if (kind == GameDataType::Equipment) {
        ShowEquipment(itemId);
    } else if (kind == GameDataType::Army_Unit) {
        if (const auto unit = ArmyManager::Instance()->GetDataByID(itemId))
            ShowTexts(unit->GetUnitName(), Word(unit->GetUnitDesShort()));
    } else if (kind == GameDataType::Item) {
        if (const auto item = BagModel::FindRow(itemId)) ShowTexts(item->GetName(), BagModel::GetItemTipsDesc(itemId));
    }
    PointAt(anchor);
}

// Takes a language key for the name but finished text for the description. It hides the parts that
// only equipment has, since the tip may have shown equipment before.
void ItemInfoTips::ShowTexts(const std::string& nameKey, const std::string& description) {
    NameText->SetText(Word(nameKey));
    DescText->SetText(description);
    LimitLevelText->Owner().SetActive(false);
    content->SetActive(false);
}

void ItemInfoTips::ShowEquipment(int itemId) {
    const auto piece = HeroColourItemManager::Instance()->GetDataByID(OvrenUtils::GetHeroColorItemIdForItemId(itemId));
    if (!piece) return;
    // Must come before the lines below, because ShowTexts hides the level and the effects that
    // they turn on again.
    ShowTexts(piece->GetName(), Word(piece->GetShortDes()));
    LimitLevelText->Owner().SetActive(true);
    LimitLevelText->SetText(Word("UI.LevelLimits", {piece->GetNeedHeroLevel()}));
    content->SetActive(!piece->GetEffect().empty());
    OvrenUtils::AddItems(piece->GetEffect(), content, _itemManagers, CellName::EQcomposeEffectCell);
}
