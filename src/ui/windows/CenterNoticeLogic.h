#pragma once
#include "ui/windows/BaseUI.h"

// The panel with short notices in the middle of the screen: the latest ones, as many as it has lines. All of them
// disappear together, a while after the latest one.
class CenterNoticeLogic : public BaseUI {
public:
    void ShowUiNotice(const Values& pars);
    void InitUIData(const Values& parameters) override;  // `parameters`: [text]
    void HideAll();

    void OnCreate() override { ShowLines(); }

private:
    BOUND(CenterNoticeLogic)
    void PlaceLines();
    void ShowLines();
    Routine HideLater();

    Handle<UIRect> lines;
    std::vector<Handle<Text>> m_News;
    std::vector<Handle<SceneObject>> m_NewsObject;  // each contains one of the texts; active while it is used
    std::vector<std::string> NoticeList;            // the shown texts, the oldest first
    int hiding_ = 0;
};
