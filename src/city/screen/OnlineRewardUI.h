#pragma once
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;
class OnlineRewardModel;

// The window of the current timed gift: what is in it, the time left, and the button that takes it.
class OnlineRewardUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClickGain();

private:
    BOUND(OnlineRewardUI)
    void Refresh();
    void RefreshTime();

    std::vector<Handle<ItemInfoDataCell>> li_item;
    Handle<Text> timeLeft;
    Handle<SceneObject> button_close, button_get;
    Ref<OnlineRewardModel> model;
};
