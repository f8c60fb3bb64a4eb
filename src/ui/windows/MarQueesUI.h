#pragma once
#include <string>

#include "engine/motion/Tweener.h"

namespace engine {
class Text;
}

// A notice of the server that runs across the screen.
struct MarQueesEntity {
    int32_t priority = 0;  // lower ones come first
    std::string txt;
};

// The strip across which the notices run, one after the other. It wakes when one is queued, and closes when all
// have been shown. A change of scenes stops it; what it has cut short runs again where notices are welcome.
class MarQueesUI : public Component {
public:
    // Takes the next notice out of the queue; nothing when that is empty.
    static inline Delegate<Ref<MarQueesEntity>()> GetMarQueesEntity;

    void StarShowNotice();
    void ShowAgain();
    void ShowMarQuees();

    void OnCreate() override;
    void OnStart() override;

private:
    BOUND(MarQueesUI)
    void OpenStrip();
    void Stop();

    Handle<Text> marQueesTxt;
    Handle<SceneObject> uiGo;          // the strip
    Handle<SceneObject> rootGo;        // all of it
    float beginX = 960, leftX = -960;  // the strip's ends
    float speed = 200;                 // units a second
    Ref<MarQueesEntity> entity;        // that runs, or has been stopped
    Tweener run_;
    bool isShowFlag = false;
};
