#pragma once
#include "ui/windows/BaseUI.h"

class InfoUiBase;
namespace engine {
class Toggle;
}

// In the order of their tabs.
enum class AlliancePage : int32_t { Home = 0, Shop = 1, Tasks = 2, Wars = 3 };

// The player's own alliance. Its pages stand in the template, each with a tab.
class AllianceUiController : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [number of the page, what that page gets ...]
    void OnResume() override;
    void OnDestroy() override;
    void OpenTheToggle(AlliancePage page);

private:
    BOUND(AllianceUiController)
    void ChangePage(size_t page, bool isOn);
    void RefreshRedTips();
    void ShowPage();

    std::vector<Handle<InfoUiBase>> TypesBaseUis;
    std::vector<Handle<Toggle>> toggls;
    std::vector<Handle<SceneObject>> RedTips;  // on the tabs
    size_t type = 0;                           // the page that is shown
    Values childList;
};
