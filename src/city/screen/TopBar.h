#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/WindowTopBar.h"

namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// The strip at the top of the city and of the world map: the way back, and what the player owns. Each scene opens
// one; the windows over it say what they want to see of it.
class TopBar : public BaseUI, public IWindowTopBar {
public:
    static Handle<TopBar> Current() { return current_; }
    // The level of the player's main ship, which decides what is shown. The model that knows it sets this.
    static inline Delegate<int()> GetShipLevel;

    void ShowBackButton() override { SetActive(backBtn, true); }
    void HideBackButton() override { SetActive(backBtn, false); }
    void SetBackBtnClick(bool isClick);  // whether it can be used
    // A window that has pages of its own takes the button over.
    void SetBackAction(Delegate<void()> action);
    void RestoreBackAction();  // it closes the top window again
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
    void CloseUI() override { UIManager::CloseUI(); }  // the back button
    void OnCreate() override;
    void OnEnable() override { CallAfter(0, &TopBar::InitTopPosition); }
    void InitTopPosition();  // tells where its icons are

private:
    BOUND(TopBar)
    static void SetActive(const Handle<Button>& button, bool isActive);
    void IsShow();  // what the player has met by now
    void ShowAmounts();
    void ChangeLanguage();
    void StartPlayResIcon(const Value& flight);

    static inline Handle<TopBar> current_;

    Handle<Button> backBtn;
    Handle<SceneObject> resourcesGo;           // all of them
    std::vector<Handle<Image>> resourcesIcon;  // money, metal, energy, adamantium, psychic
    std::vector<Handle<Text>> resourcesText;   // the same
    Handle<SceneObject> R3, R4;                // those that the player meets later
};
