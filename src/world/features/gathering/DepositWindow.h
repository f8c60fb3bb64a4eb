#pragma once
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/motion/TweenAnimation.h"
#include "engine/text/Text.h"
#include "msg/all.h"
#include "ui/widgets/LoopScrollRect.h"
#include "world/features/NodeDetailWindow.h"

// What the windows of both kinds of deposits have in common: the facts of the place, and what has been gathered by now,
// reckoned from the server's last answer.
class DepositWindow : public NodeDetailWindow {
public:
    static int64_t GatheredIn(double seconds, int speedPerHour);
    static int64_t LeftIn(const Msg::S2CWorldGetDetail& detail);  // by now, whoever gathers there

protected:
    void ShowTitle();
    void ShowFacts(const Msg::S2CWorldGetDetail& detail);
    void ShowItemList();                                // what the alliance's territory may add
    int64_t ShowGathered(int64_t gathered);             // no more than there was, which it returns
    void ProcessSlider(int64_t carried, int64_t load);  // amount and time take turns
    void InitOwnerBuff();
    void HideOwnProgress();
    void UpdateBuffTime();
    static void OfferGatheringBuff();

    double CollectTime() const;  // seconds since the time that the detail's amounts are of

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
