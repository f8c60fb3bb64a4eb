/*
 * Fills a list cell from a StatisticeEffect: a line with a Title appears as a heading, another one
 * as a name with its value.
 */
#include "player/StatisticalInfoCell.h"

#include "core/OvrenUtils.h"
#include "player/StatisticeEffect.h"

BIND(StatisticalInfoCell, Title, TitleName, Data, Name, value_)

void StatisticalInfoCell::ChangeData(int, const Value& item) {
    const auto line = item.As<StatisticeEffect>();
    const bool isTitle = !line.Title.empty();
    Title->SetActive(isTitle);
    Data->SetActive(!isTitle);
    // The texts are set in both cases, so a reused cell keeps none from its previous line.
    TitleName->SetText(line.Title);
    Name->SetText(line.Name);
    value_->SetText(OvrenUtils::GetStrForNumber(line.Value));
}
