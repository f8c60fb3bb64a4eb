#pragma once
#include "app/VideoViewBase.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// Presents the first soldiers of a barracks over a film that runs until the player closes it.
class UnitUnlockVideoView : public VideoViewBase {
public:
    void SetCancas();  // shows the emblem of the soldiers' type

private:
    BOUND(UnitUnlockVideoView)
    void Play() override;

    Handle<Text> UnitName;
    Handle<Image> UnitIcon, UnitAttribute;
};
