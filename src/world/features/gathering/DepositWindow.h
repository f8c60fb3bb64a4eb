#pragma once
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/motion/TweenAnimation.h"
#include "engine/text/Text.h"
#include "msg/all.h"
#include "ui/widgets/LoopScrollRect.h"
#include "world/features/NodeDetailWindow.h"

// Base of the windows of both kinds of deposits: the facts of the place, and the amount gathered so far, calculated
// from the server's last response.
class DepositWindow : public NodeDetailWindow {
public:
    static int64_t GatheredIn(double seconds, int speedPerHour);
    static int64_t LeftIn(const Msg::S2CWorldGetDetail& detail);  // the amount left now, whichever march gathers there

protected:
    void ShowTitle();
    void ShowFacts(const Msg::S2CWorldGetDetail& detail);
    void ShowItemList();                                // lists the items that the alliance's territory may add
    int64_t ShowGathered(int64_t gathered);             // limits the amount to the deposit's content, and returns it
    void ProcessSlider(int64_t carried, int64_t load);  // shows the amount and the time by turns
    void InitOwnerBuff();
    void HideOwnProgress();
    void UpdateBuffTime();
    static void OfferGatheringBuff();

    double CollectTime() const;  // seconds since the time of the amounts in the details

    Ref<Msg::MarchRecord> record;  // the player's march at this deposit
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
    bool IsProcessChange = false;  // the time is shown at the moment
};
