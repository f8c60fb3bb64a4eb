#pragma once
#include "events/activities/centre/ActivityPanel.h"

// The panel of a gift for visiting one of the game's pages on the web.
class GetShareUI : public ActivityPanel {
public:
    void OpenUrl();

private:
    BOUND(GetShareUI)
    void ShowActivity() override;
    static void ShowReward(int id);

    Handle<Text> title, content;
    Handle<SceneObject> facebookBg, discordBg;
    Handle<SceneObject> gift;  // parent of the cells that show the gift
    OvrenUtils::Cells giftCells_;
};
