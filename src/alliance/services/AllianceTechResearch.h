#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

class OnButtonPressed;

// The window of one of the alliance's technologies, in which the player donates for it.
class AllianceTechResearch : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [the technology's row of LeagueTech]
    void OnResume() override;
    void DonateUseMoney();
    void DonateUseResource();
    void ShowTips();  // shows the effects of all levels of the technology

private:
    BOUND(AllianceTechResearch)
    void Refresh();
    void ShowProgress(const Msg::AllianceTech& state);
    void ShowEffect(int level);
    void ShowDonations(int level);
    void ShowResourceCost();
    void ShowCd();        // shows the time until the player may donate resources again
    void ShowDonateCd();  // enables the button for donating diamonds as soon as the player may do so
    static bool IsCanUseMoney();
    int GetPrice() const;  // price of a donation in diamonds; -1 at the technology's highest level
    void Donate(AllianceModel::Donation kind);

    // The gain of one donation: the alliance's funds, the player's own honour, and the technology's progress.
    struct Reward {
        int alliance = 0, self = 0, exp = 0;
    };
    Reward GetReward() const;

    Handle<Image> TechImage;
    Handle<Text> NameText, DescText, EffectNameText, EffectText, TechCurrentLevelText, TechNewLevelText;
    Handle<Text> ExpText;
    Handle<Slider> ExpSlider;
    Handle<SceneObject> notFull, NoBuild;
    Handle<Text> MaxLevelText, NoBuildDesc;
    // After a donation, copies of RewardImageExp fly to RewardImageExpPos.
    Handle<SceneObject> RewardImageExp, RewardImageExpPos;
    Handle<Text> RewardText0, RewardText1, RewardTextExp;
    Handle<Text> CostMoneyText, CostResourceText, MoneyTimesTxt, ResourceTimeText, CdText;
    Handle<Image> CostResource;
    Handle<Button> UseMoneybj;
    Handle<OnButtonPressed> UseResource;
    int shownLevel_ = 0;  // the technology's level that the window shows
    AllianceModel::Tech tech;
    // Price of a donation when the player last opened this window or returned to it: other members may complete levels
    // meanwhile.
    int readPrice_ = 0;
    // Share and goal that the progress bar shows. The first ones are shown at once, later ones are animated.
    std::optional<std::pair<float, int>> shownProgress_;
};
