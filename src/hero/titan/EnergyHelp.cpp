/*
 * Builds a row of pips by cloning the first one and lights as many as there is energy.
 */
#include "hero/titan/EnergyHelp.h"

BIND(EnergyHelp, cell, parent)

void EnergyHelp::InitEnergy(int total) {
    if (total < 2 || cell->Children().empty()) return;
    if (energyGos.empty()) energyGos.push_back(cell->Children().front());
    while (std::ssize(energyGos) < total) energyGos.push_back(cell->Clone(parent)->Children().front());
    Layout::Rebuild(*parent);
}

void EnergyHelp::UpdateEnergy(int cur) {
    // `cur` drops by one per pip: with 5 pips and an energy of 3, the first three light up.
    for (const auto& light : energyGos) light->SetActive(cur-- > 0);
}
