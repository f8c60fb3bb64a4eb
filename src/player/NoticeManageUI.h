#pragma once
#include "ui/windows/BaseUI.h"

struct NoticeInGame;

// The window of the notices from the game's makers: their titles, and the text of the selected notice.
class NoticeManageUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClosedByPlayer() override;
    void SelectItem(const Ref<NoticeInGame>& item);
    void OnClickCollect();  // closes the window, and collects what the mines have produced and what came with mails

private:
    BOUND(NoticeManageUI)
    Handle<SceneObject> list_content;  // parent of the notices' titles
    Handle<Text> content;
    Handle<SceneObject> collectBtn;
    bool hasRedItem = false;  // whether a notice had a red dot when the window opened
};
