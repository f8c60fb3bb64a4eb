#pragma once
#include <string>

// The sounds that the buttons of windows and panels make. A template has its buttons call them:
// click="OnClickBuy; PlayMoneyBtnSFX".
class UISounds : public Component {
public:
    void PlayNormalBtnSFX();
    void PlayMoneyBtnSFX();  // a tap that spends
    void PlayRewardsSFX();   // a tap that collects rewards
    void PlayWarningBtnSFX();
    void PlayCloseBtnSFX();
    void PlayBackBtnSFX();
    void PlayClickToggleSFX(bool isOn);  // silent when it goes off
    void PlayBtnSFXByName(std::string name);

private:
    BOUND(UISounds)
};
