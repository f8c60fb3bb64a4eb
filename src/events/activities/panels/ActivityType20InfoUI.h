#pragma once
#include "events/activities/centre/ActivityPanel.h"
#include "gds/ActTask.h"
#include "gds/ActivityTitanAppearance.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class RawImage;
}  // namespace engine

// The panel about a titan's skin that the player may win by recruiting.
class ActivityType20InfoUI : public ActivityPanel {
public:
    void InitUIData(const Values& parameters) override;
    // Refreshes the panel. `obj`: the activity's newer Ref<Msg::ActivityInfo>, or any other value to keep the current
    // record.
    void UpdateDrawCardSkin(const Value& obj);
    void GoToSee();
    void GotoDraw();
    void GoToTraders();
    void OnSetMark();
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(ActivityType20InfoUI)
    void ShowActivity() override;
    void ShowAnswer() override;
    void GetActivityInfo() override;
    void ShowTitan();
    Ref<Ovren::GDS::ActTask> OfferOfTraders() const;  // nothing unless traders with this skin are there

    Handle<Text> activityName, activityDesc, activityTime, DrawCardNumber, traderPrice;
    Handle<BaseItemData> ItemInfoDataCell;
    Handle<SceneObject> markGo, HadGotten, ToSee, ToDraw, ToTraders;
    Handle<RawImage> rawImage;
    Ref<Ovren::GDS::ActivityTitanAppearance> _appearance;
    double lastTime = -1;  // real time, in seconds, of the last request for the activity's record
    bool showsTitan_ = false;
};

// Advertises the titan's skin in the window where heroes are recruited. Its value is the activity's
// Ref<Msg::ActivityInfo>.
class ActivityButtonInDrawCardCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OnClickTips(Handle<SceneObject> go);

    UIMaskManager::OvrenUiClickEvent MaskClickEvent;

private:
    BOUND(ActivityButtonInDrawCardCell)
    Handle<Image> Icon;
    Handle<Text> activityName;
    Ref<Msg::ActivityInfo> info;
};
