#pragma once
#include "city/bag/ItemCell.h"

// An item in a box of the season's pass, either on the free side or on the card's side.
struct WarPassRewardItem {
    enum Side { Free = 0, Card = 1 };
    int BoxId = 0;
    bool Got = false;
    int ItemId = 0, ItemCount = 0;
    int NeedScore = 0;
    Side Type = Free;
};

// The cell of an item in a box. If the rewards on this side of the box can be taken, a tap takes them; otherwise it
// shows the item's tip.
class WarPassRewardItemUI : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a Ref<WarPassRewardItem>
    void Init(const WarPassRewardItem& record);
    void OnClickGet();

private:
    BOUND(WarPassRewardItemUI)
    bool IsLocked() const;

    Handle<SceneObject> iconLock, iconComp, eff;
    WarPassRewardItem box;
};

// A box on the track, with the progress bar from the previous box.
class WarPassRewardUI : public Component {
public:
    void Init(const Ref<Msg::WarPassScoreBox>& box, int frontScore);
    void RefreshBar();  // shows the player's progress without an animation
    // Called for each moment of the bar's animation: fills the bar up to `value`, from 0 to 1, but not beyond the
    // player's progress. When the bar is full, calls `onFull` with `index` + 1, the index of the next box, whose bar
    // then begins to fill.
    void SetBar(float value, int index, const std::function<void(int next)>& onFull);
    void StopBarEff();
    int GetScore() const { return rewardData->Score; }

private:
    BOUND(WarPassRewardUI)
    void ShowItems();

    // Parents of the box's free items, and of the items for which the player needs the pass card.
    Handle<SceneObject> normal, high;
    Handle<WarPassRewardItemUI> itemNormal, itemHigh1, itemHigh2;
    Handle<Image> bg, defaultBar, defaultBarEff;
    Handle<Text> score;
    Handle<SceneObject> effectItem;

    Ref<Msg::WarPassScoreBox> rewardData;
    int frontScore = 0;
    float curTargetAmount = 0;
    bool isFirst = true;
};
