#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace Msg {
struct PlayerBaseInfo;
}
namespace engine {
class Image;
class Text;
}  // namespace engine

// A player from AreaInfoModel. A tap opens a menu for this player.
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

// The players around the city.
class SkyScanUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(SkyScanUI)
    void ShowPlayers();

    Handle<LoopScrollRect> players;
    Handle<SceneObject> nobody;
};
