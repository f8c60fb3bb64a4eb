#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/WindowTopBar.h"

// The bar at the top of the city and of the world map, with the back button and the player's resources. Each of the two
// scenes opens its own. The windows above it choose which parts are visible.
class TopBar : public BaseUI, public IWindowTopBar {
public:
    static Handle<TopBar> Current() { return current_; }
    // Returns the level of the player's main ship, which decides what the bar shows. Set by BuildingInfoModel.
    static inline Delegate<int()> GetShipLevel;

    void ShowBackButton() override { SetActive(backBtn, true); }
    void HideBackButton() override { SetActive(backBtn, false); }
    void SetBackBtnClick(bool isClick);  // sets whether the back button can be used
    // Replaces the back button's action, for a window that has pages of its own.
    void SetBackAction(Delegate<void()> action);
    void RestoreBackAction();  // makes the back button close the top window again
    // Returns whether collected resources are flying into the bar. No popup should cover that.
    bool IsReceiving() const { return Clock::GameTime() < receivesUntil_; }
    Handle<Button> BackBtn() const { return backBtn; }

    void ShowResources() override;
    void HideResources() override;

    void UseResitem(const Values& parameters);
    void OnClickResource();
    void OpenShopInfo();
    void ToggleR1();
    void ToggleR2();
    void ToggleR3();
    void ToggleR4();

    void InitUIData(const Values& parameters) override;
    void CloseUI() override { UIManager::CloseUI(); }  // closes the top window; called by the back button
    void OnCreate() override;
    void OnEnable() override { CallAfter(0, &TopBar::InitTopPosition); }
    void InitTopPosition();  // stores the positions of the icons, to which rewards fly

private:
    BOUND(TopBar)
    static void SetActive(const Handle<Button>& button, bool isActive);
    void IsShow();  // shows the resources that the player has unlocked
    void ShowAmounts();
    void ChangeLanguage();
    void StartPlayResIcon(const Value& flight);

    static inline Handle<TopBar> current_;

    Handle<Button> backBtn;
    Handle<SceneObject> resourcesGo;           // parent of the icons and amounts of all resources
    std::vector<Handle<Image>> resourcesIcon;  // icons of diamonds, metal, energy, adamantium and psychic
    std::vector<Handle<Text>> resourcesText;   // amounts, in the order of resourcesIcon
    Handle<SceneObject> R3, R4;                // adamantium and psychic, which the main ship unlocks later
    double receivesUntil_ = 0;                 // game time
};
