#pragma once

// The sounds that the buttons of windows and panels make. A template has its buttons call them:
// click="OnClickBuy; PlayMoneyBtnSFX".
class UISounds : public Component {
public:
    void PlayNormalBtnSFX();
    void PlayMoneyBtnSFX();  // sound of a tap that spends money or resources
    void PlayRewardsSFX();   // sound of a tap that collects rewards
    void PlayWarningBtnSFX();
    void PlayCloseBtnSFX();
    void PlayBackBtnSFX();
    void PlayClickToggleSFX(bool isOn);  // sound of a toggle that is switched on; silent if it is switched off
    void PlayBtnSFXByName(std::string name);

private:
    BOUND(UISounds)
};
