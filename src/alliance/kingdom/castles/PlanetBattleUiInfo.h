#pragma once
#include "alliance/kingdom/PlanetBattleModel.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window with the log of a castle's battles.
class PlanetBattleUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the castle]; if empty, the king's city

private:
    BOUND(PlanetBattleUiInfo)
    void Refresh(const std::vector<Ref<Msg::CastleBattle>>& list);

    Handle<LoopScrollRect> logScroll;
};
