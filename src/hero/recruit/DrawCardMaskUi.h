#pragma once
#include "events/tutorial/pointer/TaskMaskUI.h"

// Lies behind what a small call has brought, and tells which of it has been tapped.
class DrawCardMaskUi : public TaskMaskUI {
public:
    void OnClick(Handle<SceneObject> go) override;
    const Handle<UIMaskManager>& GetMaskManager() const { return maskManager; }

private:
    BOUND(DrawCardMaskUi)
};
