#pragma once
#include "ui/windows/BaseUI.h"

class InfoUiBase;
namespace engine {
class Toggle;
}

// In the order of their tabs.
struct AlliancePage {
    enum : int { Home = 0, Wars = 1, Territory = 2, Shop = 3, Tasks = 4 };
};

// The player's own alliance. Its pages stand in the template, each with a tab.
class AllianceUiController : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [AlliancePage, …]; the page gets them when there are several
    void OnResume() override;
    void OnExit() override;
    void OpenTheToggle(int page);  // it is filled anew, also when it is shown already

    void ChangeAllianceToggle(bool on);
    void ChangeWarToggle(bool on);
    void ChangeTerritoryToggle(bool on);
    void ChangeShopToggle(bool on);
    void ChangeTaskToggle(bool on);

private:
    BOUND(AllianceUiController)
    void ChangePage(int page, bool on);
    void ShowBaseData(int page);
    void RefreshRedTips();

    std::vector<Handle<InfoUiBase>> TypesBaseUis;
    std::vector<Handle<Toggle>> toggls;
    std::vector<Handle<SceneObject>> RedTips;        // on the tabs
    Handle<SceneObject> AllianceScore, PlayerScore;  // its funds and his honour, on the pages where they are spent
    int type = AlliancePage::Home;                   // the page that is shown
    Values childList;
};
