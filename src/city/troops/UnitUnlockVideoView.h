#pragma once
#include "app/VideoViewBase.h"

// The window that presents the first soldiers of a barracks over a film. The film runs until the player closes the
// window.
class UnitUnlockVideoView : public VideoViewBase {
public:
    void SetCancas();  // shows the emblem of the soldiers' type

private:
    BOUND(UnitUnlockVideoView)
    void Play() override;

    Handle<Text> UnitName;
    Handle<Image> UnitIcon, UnitAttribute;
};
