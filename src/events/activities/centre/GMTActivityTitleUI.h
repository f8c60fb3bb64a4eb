#pragma once
#include "core/OvrenTimeManager.h"
#include "events/activities/ActivityEntities.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class LoopScrollRect;

// The head of a panel whose activity the operators have set up. It also keeps the panel's list of tasks filled.
class GMTActivityTitleUI : public Component, public IOvrenTimeListener {
public:
    void InitTitle(const Ref<Msg::ActivityInfo>& activityInfo);
    void RequestActivity();
    void SetBgImage(int id);
    void OnShowTips();

    Handle<LoopScrollRect> scrollRect;  // the panel's list of tasks; may be empty
    Delegate<void(const Ref<Msg::ActivityInfo>&)> ActivityUpdate;

    void OvrenUpdate(float delta) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(GMTActivityTitleUI)
    // Takes the record in `message` if it belongs to this activity, and returns whether it does.
    bool Take(const Value& message);
    void RefreshScroll(const Value& message);
    void ScrollInitData();

    Handle<Text> nameText, timeText, descText;
    Handle<SceneObject> tipsGo;
    Handle<Image> bgImage;
    Handle<UIMaskManager> maskManager;
    Ref<Msg::ActivityInfo> serverInfo;
};
