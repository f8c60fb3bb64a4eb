#include "world/marches/detail/TroopSupportInfoUI.h"

BIND(RadarSupportInfo, amount)
BIND(TroopSupportInfoUI, resources)

void RadarSupportInfo::InitData(int count) { amount->SetText(std::to_string(count)); }

void TroopSupportInfoUI::InitUIData(const Values& parameters) {
    RadarMarchWindow::InitUIData(parameters);
    Ask("Main_prs_Blue", {this, &TroopSupportInfoUI::RedarSupportDetails});
}

void TroopSupportInfoUI::RedarSupportDetails(const Msg::RebarArmyInfo& answer) {
    const auto& amounts = answer.army->rss;
    for (size_t type = 0; type < std::min(amounts.size(), resources.size()); ++type) {
        if (amounts[type] <= 0) continue;
        resources[type]->Owner().SetActive(true);
        resources[type]->InitData(amounts[type]);
    }
    StartCountdown();
}
