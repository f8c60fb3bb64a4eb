#pragma once
#include "ui/windows/BaseUI.h"

class EventTriggerListener;
class UIMaskManager;

// An overlay that points at the icon of the story's tasks. The next tap, wherever it is, opens these tasks.
class StoryTaskGuide : public BaseUI {
public:
    void InitUIData(const Values& list) override;  // `list`: [Handle<SceneObject>: the screen that contains the icon]
    void Click(Handle<SceneObject> obj);
    void CloseCurUI();
    void OnDestroy() override;

private:
    BOUND(StoryTaskGuide)
    void LeadToStory(const Handle<Button>& icon);

    Handle<UIMaskManager> maskManager;
    Handle<EventTriggerListener> trigger;
    Handle<SceneObject> uiGuideGo;
};
