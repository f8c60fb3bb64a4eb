#include "city/bag/GameItemTips.h"

#include "city/bag/BagModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(GameItemTips, name, count, desc, icon, qulity, label)

void GameItemTips::InitData(int itemId, int num) {
    const auto row = BagModel::FindRow(itemId);
    if (!row) return;
    name->SetText(Word(row->GetName()));
    // Some things are never in the bag, such as diamonds. For these, the tip doesn't show how many the player has.
    row->GetIsShow() ? ShowItemTips(num) : count->SetText("");
    if (qulity) BagModel::SetItemFrame(qulity, *row);
    if (icon) {
        count->SetText(std::to_string(num));
        BagModel::SetItemIcon(icon, *row);
    }
    if (label) label->SetText(BagModel::GetItemLabel(*row));
    if (desc) desc->SetText(BagModel::GetItemTipsDesc(itemId));
}

void GameItemTips::ShowItemTips(int num) { count->SetText(Word("UI.HaveCount", {num})); }
