#pragma once
#include "core/OvrenUtils.h"
#include "events/activities/centre/ActivityPanel.h"
#include "events/activities/centre/GMTActivityTitleUI.h"
#include "ui/widgets/BaseItemData.h"

// The panel that lists places where more items drop than usual.
class ActivityType17InfoUI : public ActivityPanel {
public:
    // Returns a text that says what the player has to do for the drop with this index, for example gather metal.
    std::string ConditionOf(int drop) const;

private:
    BOUND(ActivityType17InfoUI)
    void ShowActivity() override;
    void RequestDropList(int id);

    Handle<GMTActivityTitleUI> title;
    Handle<LoopScrollRect> scroll;
};

// A list cell that shows a place where items drop. Its value is a Ref<Msg::ActDropData>.
class ActivityType17InfoCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OpenGoBtn();

private:
    BOUND(ActivityType17InfoCell)
    Handle<Image> icon;
    Handle<Text> titleText, desText;
    Handle<SceneObject> items;  // parent of the items that drop
    OvrenUtils::Cells itemCells_;
    Ref<Msg::ActDropData> dropData;
};
