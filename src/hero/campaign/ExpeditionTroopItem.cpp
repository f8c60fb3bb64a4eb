#include "hero/campaign/ExpeditionTroopItem.h"

#include "city/bag/ItemInfoTips.h"
#include "city/troops/TroopPortrait.h"
#include "gds/Army.h"
#include "gds/HeroNew.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/Enemies.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(ExpeditionTroopItem, enemyIcon, greenIcon, redIcon, enemyName, enemyDesc, enemyCount, counters, ShowGreenTips,
     ShowRedTips)

void ExpeditionTroopItem::ChangeData(int, const Value& item) {
    const auto enemy = item.As<UnitCellData>();
    InitData(enemy.id);
    enemyCount->SetText(std::to_string(enemy.count));
}

void ExpeditionTroopItem::InitData(int armyId) {
    enemyIcon->SetSprite(Enemies::PictureOf(armyId));
    enemyName->SetText(Enemies::NameOf(armyId));
    const auto troops = ArmyManager::Instance()->GetDataByID(armyId);
    const auto boss = HeroNewManager::Instance()->GetDataByID(armyId);
    enemyDesc->SetText(troops ? LocalizationMgr::GetTextForKey(troops->GetUnitDesShort())
                       : boss ? LocalizationMgr::GetTextForKey(boss->GetDesc())
                              : "");
    // Before the first victory, the player has no troops to choose yet.
    constexpr int kFirstMission = 101;
    counters->SetActive(troops && Model<ChapterModel>()->GetCurrentExpeditionId() > kFirstMission);
    if (!troops) return;
    greenArmy = troops->GetSufferLosses();
    redArmy = troops->GetAdvantage();
    greenIcon->Show(ArmyManager::Instance()->GetDataByID(greenArmy));
    redIcon->Show(ArmyManager::Instance()->GetDataByID(redArmy));
}

void ExpeditionTroopItem::ShowGreenTips() { ItemInfoTips::Show(greenArmy, greenIcon->Owner().Rect()); }
void ExpeditionTroopItem::ShowRedTips() { ItemInfoTips::Show(redArmy, redIcon->Owner().Rect()); }
