#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
struct StatisticeEffect;

// The window of the player's bonuses. Its second page shows the parts of the power and the results of the battles.
class StatisticsInfoUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void StrengthenBtn(bool on);
    void OpenStatisticalBtn(bool on);

private:
    BOUND(StatisticsInfoUI)
    static std::vector<StatisticeEffect> ListEffects();
    void GetPlayerTgS2C(const Ref<Msg::PlayerTgS2C>& answer);

    Handle<Toggle> Tog1, Tog2;
    Handle<LoopScrollRect> UnitScrollView;
    Ref<Msg::PlayerTgS2C> statistics_;  // the player's statistics; nothing until the server has answered
};
