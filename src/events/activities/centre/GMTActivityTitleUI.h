#pragma once
#include "core/Countdown.h"
#include "core/OvrenTimeManager.h"
#include "events/activities/ActivityEntities.h"

class LoopScrollRect;

// The head of a panel whose activity the operators have set up. It also keeps the panel's list of tasks filled.
class GMTActivityTitleUI : public Component, public IOvrenTimeListener {
public:
    void InitTitle(const Ref<Msg::ActivityInfo>& activityInfo);
    void RequestActivity();
    void SetBgImage(int id);
    void OnShowTips();

    Handle<LoopScrollRect> scrollRect;  // the panel's list of tasks; nothing if the panel has none
    Delegate<void(const Ref<Msg::ActivityInfo>&)> ActivityUpdate;

    void OvrenUpdate(float delta) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(GMTActivityTitleUI)
    // If `message` contains a newer record of this panel's activity, stores the record and returns true. Otherwise
    // returns false.
    bool Take(const Value& message);
    void RefreshScroll(const Value& message);
    void ScrollInitData();
    void ShowHeadline();

    Handle<Text> nameText, timeText, descText;
    // The headline, for example the rule of an enemy who is back. While the player has to wait for new tasks, it says
    // how long. Nothing if the head has none.
    Handle<Text> shortText;
    Handle<SceneObject> tipsGo;
    Handle<Image> bgImage;
    Handle<UIMaskManager> maskManager;
    Ref<Msg::ActivityInfo> serverInfo;
    Countdown newTasks;  // until the activity's next tasks open; over while the player has something to do or claim
};
