#pragma once
#include "ui/windows/UISounds.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// The main screen's way to the thanks for buying: first those for the first purchase, then those for all together.
class FirstRechargeButton : public UISounds {
public:
    void OnCreate() override;
    void OnStart() override { UpdateRechargeState(); }
    void UpdateRechargeState();
    void OnClick();

private:
    BOUND(FirstRechargeButton)
    enum class Offer { None = -1, First = 0, Cumulative = 1 };
    void Show(Offer offer, bool isWaiting);
    void ShowLook(const std::string& title, const std::string& picture);

    std::string defaultTextKey, defaultBg;  // for the first purchase
    int fromShip = 1;                       // the level of the main ship with which it comes
    Handle<Text> titleText;
    Handle<Image> bgImage;
    Handle<SceneObject> tipsGo;
    Offer showType = Offer::None;
};
