/*
 * Fills a tip with rows made from prefabs and keeps those rows for later requests. ShowRows hides
 * the existing rows, then takes one row for each entry from the pool of the right template. After
 * ten entries of one template, a request with three shows three rows again and leaves seven
 * hidden.
 */
#include "city/bag/ShowItemInfoTips.h"

#include "city/bag/GameItemTips.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/troops/ArmyDescTips.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "ui/windows/UIName.h"

BIND(ShowItemInfoTips, title, itemParent)

static std::string RowTemplateOf(const ShowItemTipsEntity& request) {
    if (request.ShowType == ShowType::ShowItemIcon) return "ShowItemIcon_TipsCell";
    // Only the first entry decides for the whole list, so equipment and other items shouldn't be
    // mixed. `front()` needs an entry, which the loop in ShowRows guarantees.
    const bool isWorn = OvrenUtils::GetGameDataTypeById(request.dataList.front()->id) == GameDataType::Equipment;
    return isWorn ? "Equip_TipsCell" : "NoItemIcon_TipsCell";
}

void ShowItemInfoTips::Show(const Ref<ShowItemTipsEntity>& request) { TipsBubble::Show(UIName::UI_ShowItem, request); }

void ShowItemInfoTips::ShowRows(const ShowItemTipsEntity& request) {
    ShowTitle(request);
    // Hides the rows of the other templates too, because the same window can show soldiers first
    // and items next.
    for (const auto& [name, rows] : rows_)
        for (const auto& row : rows) row->SetActive(false);
    for (size_t index = 0; const auto& entry : request.dataList) {
        if (request.tipsType == TipsType::ArmyDesc)
            Row("ArmyTips", index++)->GetComponent<ArmyDescTips>()->InitData(entry->id);
        else if (request.tipsType == TipsType::Item)
            Row(RowTemplateOf(request), index++)->GetComponent<GameItemTips>()->InitData(entry->id, entry->count);
    }
}

void ShowItemInfoTips::ShowTitle(const ShowItemTipsEntity& request) {
    title->Owner().SetActive(!request.titleTxt.empty() && request.titleTxt != "none");
    title->SetText(request.titleTxt);
    if (request.titleSize > 0) title->SetFontSize(request.titleSize);
}

Handle<SceneObject> ShowItemInfoTips::Row(const std::string& templateName, size_t index) {
    auto& rows = rows_[templateName];
    // ShowRows asks for 0, 1, 2 and so on, so the index is at most one past the last row, and
    // adding a single row is enough.
    if (index == rows.size())
        rows.push_back(AssetManager::Instance()->LoadPrefab(templateName)->Instantiate(itemParent));
    rows[index]->SetActive(true);
    return rows[index];
}
