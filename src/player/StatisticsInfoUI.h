#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
struct StatisticeEffect;
namespace engine {
class Toggle;
}

// The player's bonuses, and on the second page where his power comes from and how his battles went.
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
    Ref<Msg::PlayerTgS2C> statistics_;  // nothing until the server has answered
};
