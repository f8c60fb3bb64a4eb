#include "world/marches/dispatch/MarchDefaultTips.h"

#include "gds/Army.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "world/model/WorldItemModel.h"

BIND(MarchDefaultTips, rowTemplate)

static std::string DescribeShortfall(const Value& item) {
    if (item.IsNumber()) {
        const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(item.As<int>());
        return hero && hero->teamStatus != TeamStatus_Idle ? hero->GetHeroName() : "";
    }
    const auto troop = item.As<Ref<Msg::Troop>>();
    const auto kind = ArmyManager::Instance()->GetDataByID(troop->troopId);
    if (!kind || troop->count < Model<WorldItemModel>()->GetSoldiersAtHome(troop->troopId)) return "";
    return Word("March.UnitAndCount", {Word(kind->GetUnitName()), troop->count});
}

void MarchDefaultTips::InitUIData(const Values& items) {
    InfoUiBase::InitUIData(items);
    HideRows();
    for (size_t index = 0; index < items.size(); ++index) {
        if (index == rows_.size()) rows_.push_back(rowTemplate->Owner().Clone(&Owner())->GetComponent<Text>());
        const std::string text = DescribeShortfall(items[index]);
        rows_[index]->SetText(text);
        rows_[index]->Owner().SetActive(!text.empty());
    }
}

void MarchDefaultTips::OnDisable() { HideRows(); }

void MarchDefaultTips::HideRows() {
    for (const auto& row : rows_)
        if (row) row->Owner().SetActive(false);
}
