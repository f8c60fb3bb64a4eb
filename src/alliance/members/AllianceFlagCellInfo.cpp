/*
 * Draws the cells from which a flag is put together: shapes come from the alliance atlas, colours
 * from hex values in a table. Each cell keeps its table row, so that the flag window can read the
 * id of what was tapped.
 */
#include "alliance/members/AllianceFlagCellInfo.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueColorManager.h"
#include "gds/LeagueFlag.h"

BIND(AllianceFlagCellInfo, Icon, Bg)
BIND(AllianceFlagButtonInfo, ImageColor)

void AllianceFlagCellInfo::ChangeData(int index, const Value& item) {
    imageLeagueFlag = item.As<Ref<Ovren::GDS::LeagueFlag>>();
    // Sets the picture but no tint. A reused cell can still have its former colours, so its owner
    // has to apply the current ones.
    Icon->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(imageLeagueFlag->GetValue(), AssetManager::Atlas_Alliance));
    BaseItemDataCanSelect::ChangeData(index, item);
}

void AllianceFlagCellInfo::ChangeBeforeColor(const Ovren::GDS::LeagueColorManager& colour) {
    Icon->SetColor(OvrenUtils::HexToColor(colour.GetValue()));
}

void AllianceFlagCellInfo::ChangeBgColor(const Ovren::GDS::LeagueColorManager& colour) {
    Bg->SetColor(OvrenUtils::HexToColor(colour.GetValue()));
}

void AllianceFlagButtonInfo::ChangeData(int index, const Value& item) {
    color = item.As<Ref<Ovren::GDS::LeagueColorManager>>();
    ImageColor->SetColor(OvrenUtils::HexToColor(color->GetValue()));
    BaseItemDataCanSelect::ChangeData(index, item);
}
