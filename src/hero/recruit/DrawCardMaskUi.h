#pragma once
#include "events/tutorial/pointer/TaskMaskUI.h"

// The mask behind the results of a recruitment, if there are at most five. It reports which result has been tapped.
class DrawCardMaskUi : public TaskMaskUI {
public:
    void OnClick(Handle<SceneObject> go) override;
    const Handle<UIMaskManager>& GetMaskManager() const { return maskManager; }

private:
    BOUND(DrawCardMaskUi)
};
