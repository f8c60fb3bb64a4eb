#pragma once
#include "ui/BaseUI.h"

class InfoUiBase;
namespace engine {
class Toggle;
}

// The player's own alliance. Its pages stand in the template, each with a tab as soon as there are several.
class AllianceUiController : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [number of the page, what that page gets ...]
    void OnResume() override;
    void OnDestroy() override;
    void OpenTheToggle(int page);

private:
    BOUND(AllianceUiController)
    void ChangePage(int page, bool isOn);
    void RefreshRedTips();
    void ShowPage();

    std::vector<Handle<InfoUiBase>> TypesBaseUis;
    std::vector<Handle<Toggle>> toggls;
    std::vector<Handle<SceneObject>> RedTips;  // on the tabs
    int type = 0;                              // the page that is shown
    Values childList;
};
