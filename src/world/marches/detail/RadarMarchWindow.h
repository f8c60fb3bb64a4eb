#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class CommonHeroItem;
namespace Msg {
struct MarchDetail;
struct RaderInfo;
struct RebarArmyInfo;
}  // namespace Msg
namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// Says who sends a march that the radar has seen, and from where: [Ref<Msg::RaderInfo>].
class TroopDetailUIData : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

protected:
    Handle<Text> nameText, descText, coordinateText;
    Ref<Msg::RaderInfo> raderInfo;

private:
    BOUND(TroopDetailUIData)
    Handle<Image> headImage;
    Handle<Text> levelText;
};

// What the windows have in common that also show what the march brings: they ask the server for it, count the time to
// its arrival, and close when it has left the radar.
class RadarMarchWindow : public TroopDetailUIData {
public:
    void InitUIData(const Values& parameters) override;
    void CoordinaJump();

protected:
    void Ask(const std::string& barSprite, Delegate<void(const Msg::RebarArmyInfo&)> show);
    void StartCountdown();

private:
    BOUND(RadarMarchWindow)
    void Time();
    void DeleteRaderData(const Value& marchId);

    Handle<Slider> progress;
    Handle<Image> fillImage;
    Handle<Text> timeText;
};
