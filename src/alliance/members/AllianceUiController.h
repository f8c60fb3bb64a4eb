#pragma once
#include "ui/windows/BaseUI.h"

class InfoUiBase;

// The pages of the alliance's window, in the order of their tabs.
struct AlliancePage {
    enum : int { Home = 0, Wars = 1, Territory = 2, Shop = 3, Tasks = 4 };
};

// The window of the player's own alliance. The XML file of this window contains its pages, and a tab for each of them.
class AllianceUiController : public BaseUI {
public:
    // `parameters`: [AlliancePage: the page to open, …]. If there are more parameters than the first, the page gets the
    // whole list.
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void OnExit() override;
    void OpenTheToggle(int page);  // opens the page and fills it, even if it is already shown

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
    // Red dots on the tabs, in the order of AlliancePage; those of Territory and Shop stay hidden.
    std::vector<Handle<SceneObject>> RedTips;
    // The displays of the alliance's funds and of the player's honour, shown only on the pages where they are spent.
    Handle<SceneObject> AllianceScore, PlayerScore;
    int type = AlliancePage::Home;  // the page that is shown
    Values childList;
};
