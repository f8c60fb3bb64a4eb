#pragma once
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/motion/TweenAnimation.h"
#include "engine/text/Text.h"
#include "msg/all.h"
#include "ui/widgets/LoopScrollRect.h"
#include "world/features/NodeDetailWindow.h"

// What the windows of both kinds of deposits have in common: the facts of the place, and counters that run on between
// two answers of the server.
class DepositWindow : public NodeDetailWindow {
public:
    static int64_t GatheredIn(float seconds, int speedPerHour);

protected:
    void ShowTitle();
    void ShowFacts(const Msg::S2CWorldGetDetail& detail);
    void ShowItemList();                                // what the alliance's territory may add
    bool ShowGathered(int64_t gathered);                // false, and nothing changes, when there was not so much
    void ProcessSlider(int64_t carried, int64_t load);  // amount and time take turns
    void InitOwnerBuff();
    void HideOwnProgress();
    void UpdateBuffTime();
    static void OfferGatheringBuff();

    float collectTime = 0;         // seconds since the time that the detail's amounts are of
    Ref<Msg::MarchRecord> record;  // of the player's march there
    Handle<Text> ownNameText, taxText;
    Handle<Button> gatherButton;
    Handle<LoopScrollRect> itemScroll;
    Handle<Slider> gatherProcessSlider;

private:
    BOUND(DepositWindow)
    void ShowTimeLeft();
    void ChangeTween();

    Handle<Text> nameText, positonText, gatherSpeed, gatherStorage, gatherCount, gatherCountText, timerText,
        gatherSpeedTimeText;
    Handle<Image> gatherIcon;
    Handle<SceneObject> gatherSpeedTimeGo;
    Handle<TweenAnimation> timerTween, countTween;  // each fades its text out
    Ref<Msg::Buff> ownerBuff;
    bool IsProcessChange = false;  // it is the time's turn
};
