/*
 * Lists the deposits found in AllianceModel's building data, or shows a placeholder if there are
 * none. Each cell takes the name, level and icon from the table row of its deposit, and keeps the
 * deposit so that a later tap can find its tile.
 */
#include "alliance/territory/windows/AllianceTerritoryResourceInfo.h"

#include "alliance/members/AllianceModel.h"
#include "alliance/territory/windows/TerritoryScreens.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/CollectPoint.h"
#include "net/ModelManager.h"
#include "ui/text/InlineText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceTerritoryResourceInfo, LoopScroll, Noitem)
BIND(AllianceTerritoryResourceInfoItem, Icon, CountIcon, NameText, LevelText, CountText, PointText, CountObj)

void AllianceTerritoryResourceInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto& deposits = Model<AllianceModel>()->GetBuildingInfo().resources;
    Noitem->SetActive(deposits.empty());
    FillCells(LoopScroll, deposits);
}

void AllianceTerritoryResourceInfoItem::ChangeData(int, const Value& item) {
    resource = item.As<Ref<Msg::AllianceResource>>();
    const auto row = CollectPointManager::Instance()->GetDataByID(resource->id);
    NameText->SetText(row ? Word(row->GetName()) : "");
    LevelText->SetText(row ? Word("UI.InBrackets", {Word("UI.Level", {row->GetLevel()})}) : "");
    // Without a table row, the null tile clears the coordinate just as the name and level are
    // cleared, so nothing remains of a deposit that the cell showed before.
    TerritoryScreens::ShowCoordinate(PointText, row ? resource->point : nullptr);
    CountObj->SetActive(row && resource->LeftCount >= 1);
    CountText->SetText(OvrenUtils::GetStrForNumber(resource->LeftCount));
    Icon->Owner().SetActive(bool(row));
    // The sprite needs the row's icon id. By now the icon and the count are already hidden if the
    // row is missing.
    if (!row) return;
    const auto sprite = AssetManager::Instance()->LoadSpriteFromAtlas(row->GetIconId(), AssetManager::Atlas_UI);
    Icon->SetSprite(sprite);
    CountIcon->SetSprite(sprite);
}

void AllianceTerritoryResourceInfoItem::OnClick() {
    // A tap on a deposit without a tile does nothing.
    if (resource->point) AllianceModel::CheckPointNow(*resource->point);
}
