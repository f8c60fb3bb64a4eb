#pragma once
#include "engine/motion/TweenAnimation.h"
#include "ui/widgets/LoopScrollRect.h"
#include "world/features/NodeDetailWindow.h"

// Base class of the windows for both kinds of deposits. It shows the facts of the deposit, and the amount gathered so
// far, calculated from the server's last response.
class DepositWindow : public NodeDetailWindow {
public:
    static int64_t GatheredIn(double seconds, int speedPerHour);
    static int64_t LeftIn(const Msg::S2CWorldGetDetail& detail);  // returns the amount that hasn't been gathered yet

protected:
    void ShowTitle();
    void ShowFacts(const Msg::S2CWorldGetDetail& detail);
    // Lists the extra items that gatherers can find. They depend on the size of the territory of the player's alliance.
    void ShowItemList();
    // Shows how much has been gathered and how much is left. Returns the gathered amount, limited to the deposit's
    // content.
    int64_t ShowGathered(int64_t gathered);
    // Shows the carried amount and the remaining time alternately. `load`: how much the march can carry.
    void ProcessSlider(int64_t carried, int64_t load);
    void InitOwnerBuff();
    void HideOwnProgress();
    void UpdateBuffTime();
    static void OfferGatheringBuff();

    double CollectTime() const;  // returns the seconds since the server calculated the amounts in Detail()

    Ref<Msg::MarchRecord> record;  // the player's march at this deposit; nothing if there is none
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
    // `timerTween` fades the text of the remaining time, `countTween` the text of the amount.
    Handle<TweenAnimation> timerTween, countTween;
    Ref<Msg::Buff> ownerBuff;
    bool IsProcessChange = false;  // whether the remaining time is shown instead of the carried amount
};
