#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// A list row with a player from AreaInfoModel. A tap opens the player's profile.
class SkyScanItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void ShowSocialHud();

private:
    BOUND(SkyScanItem)
    Handle<Image> icon;
    Handle<Text> level, playerName;
    Ref<Msg::PlayerBaseInfo> baseInfo;
};

// The window that lists the other players whose cities stand near the player's own city.
class SkyScanUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(SkyScanUI)
    void ShowPlayers();

    Handle<LoopScrollRect> players;
    Handle<SceneObject> nobody;
};
