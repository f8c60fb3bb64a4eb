/*
 * Fills one cell of a list of enemies and, for troops, adds pictures of the two armies that their
 * table row names. ChangeData has to run before the two tips methods, because it stores the ids
 * that they hand to the detail window.
 */
#include "campaign/ExpeditionTroopItem.h"

#include "campaign/Enemies.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/Army.h"
#include "gds/HeroNew.h"
#include "troops/TroopPicture.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

BIND(ExpeditionTroopItem, enemyIcon, greenIcon, redIcon, enemyName, enemyDesc, counters, ShowGreenTips, ShowRedTips)
TEMPLATES(ExpeditionTroopItem, "UnitRestrain_cell")

static void ShowTroops(const Handle<Image>& picture, int id) {
    const auto troops = ArmyManager::Instance()->GetDataByID(id);
    // An id without a row clears the picture, so the cell does not go on showing the previous
    // army.
    picture->SetSprite(troops ? TroopPicture(*troops) : nullptr);
}

void ExpeditionTroopItem::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto enemy = item.As<UnitCellData>();
    enemyIcon->SetSprite(Enemies::PictureOf(enemy.id));
    enemyName->SetText(fmt::format("{} ×{}", Enemies::NameOf(enemy.id), enemy.count));

    const auto troops = ArmyManager::Instance()->GetDataByID(enemy.id);
    const auto boss = HeroNewManager::Instance()->GetDataByID(enemy.id);
    // The id is looked up in both tables. Troops come first, then a boss; with neither, the text
    // is empty.
    enemyDesc->SetText(troops ? LocalizationMgr::GetTextForKey(troops->GetUnitDesShort())
                       : boss ? LocalizationMgr::GetTextForKey(boss->GetDesc())
                              : "");
    counters->SetActive(bool(troops));
    // For a boss, greenArmy and redArmy keep their old values.
    if (!troops) return;
    greenArmy = troops->GetSufferLosses();
    redArmy = troops->GetAdvantage();
    ShowTroops(greenIcon, greenArmy);
    ShowTroops(redIcon, redArmy);
}

void ExpeditionTroopItem::ShowGreenTips() { UIManager::OpenMenuUI(UIName::UI_TroopDetail, {greenArmy}); }
void ExpeditionTroopItem::ShowRedTips() { UIManager::OpenMenuUI(UIName::UI_TroopDetail, {redArmy}); }
