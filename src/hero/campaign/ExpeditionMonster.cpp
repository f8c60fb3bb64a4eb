#include "hero/campaign/ExpeditionMonster.h"

#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "hero/campaign/Enemies.h"

BIND(ExpeditionMonster, icon, name, count)

void ExpeditionMonster::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto enemy = item.As<UnitCellData>();
    icon->SetSprite(Enemies::PictureOf(enemy.id));
    name->SetText(Enemies::NameOf(enemy.id));
    count->SetText(std::to_string(enemy.count));
}
