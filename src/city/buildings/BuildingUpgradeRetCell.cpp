#include "city/buildings/BuildingUpgradeRetCell.h"

#include "city/buildings/UpgradeResults.h"
#include "core/OvrenUtils.h"
#include "engine/data/WholeNumber.h"
#include "ui/text/LocalizationMgr.h"

BIND(BuildingUpgradeRetCell, ResultName, ResultValue, ResultValueBuff)

namespace {

// Adds separators and the sign to a whole number. Other texts are already complete.
std::string Grouped(const std::string& text, const char* sign) {
    const auto number = ParseWhole(std::string_view(text).substr(text.starts_with('+')));
    return number ? sign + OvrenUtils::GetStrForNumber(int64_t{*number}) : text;
}

}  // namespace

void BuildingUpgradeRetCell::ChangeData(int, const Value& item) {
    const auto result = item.As<UpgradeResultEntity>();
    ResultName->SetText(LocalizationMgr::GetTextForKey(result.effectName));
    ResultValue->SetText(result.currentVal == "0" ? "" : Grouped(result.currentVal, ""));
    ResultValueBuff->SetText(Grouped(result.upgradeVal, "+"));
}
