#pragma once

// A notice of the server that runs across the screen.
struct MarQueesEntity {
    int32_t priority = 0;  // notices with a lower number come first
    std::string txt;
};

// The strip across which the notices run, one after the other. It opens when a notice is queued, and closes when all
// have been shown. A change of scenes stops it, and so does a window over the main screen. A notice that couldn't be
// read before the interruption runs on from the same place as soon as notices are allowed.
class MarQueesUI : public Component {
public:
    // A function that removes the next notice from the queue and returns it; nothing if the queue is empty.
    static inline Delegate<Ref<MarQueesEntity>()> GetMarQueesEntity;

    void StarShowNotice();
    void ShowAgain();
    void ShowMarQuees();

    void OnCreate() override;
    void OnStart() override;

private:
    BOUND(MarQueesUI)
    void OpenStrip();
    void FollowWindows();
    void Stop();

    Handle<Text> marQueesTxt;
    Handle<SceneObject> uiGo;          // the strip, which grows when it opens and shrinks when it closes
    Handle<SceneObject> rootGo;        // parent of the strip; inactive while no notice runs
    float beginX = 960, leftX = -960;  // horizontal positions of the strip's right and left end
    float speed = 200;                 // speed of the text, in canvas units per second
    Ref<MarQueesEntity> entity;        // the running or interrupted notice
    Tweener run_;
    double startedAt_ = 0;  // game time at which the text began to move, or went on after an interruption
    double shownFor_ = 0;   // seconds for which the notice had run before its last interruption
    bool isShowFlag = false;
};
