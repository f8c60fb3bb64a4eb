#pragma once
#include "engine/media/VideoPlayer.h"

class InitDialog;

// The film of the opening battle. It runs unseen behind the battle until the first conversation is over, and its end
// leads to the city.
class RTSVideoManager : public Component {
public:
    void PauseGame();
    void NormalSpeedGame();  // and is seen from now on
    void Hold(bool isHeld);  // it waits for the player, who learns to cast a skill

    void ClickMask();  // the second tap offers to skip it
    void SkipVideo();
    bool IsSkipped() const { return isSkipped_; }
    void OnDialogShown();
    void OnDialogComplete() { clickCount = 0; }
    void ExitVideoDialog();  // all has been said
    void CallBack();         // to the city, once

    void OnEnable() override;

private:
    BOUND(RTSVideoManager)
    void OnVideoEvent(VideoEvent event, const std::string& reason);
    void ShowFilm(bool isShown);

    Handle<VideoPlayer> video;
    Handle<SceneObject> videoGUI, skip;
    Handle<InitDialog> Text;
    int clickCount = 0;
    bool hasBegun_ = false, isBroken_ = false, isSkipped_ = false, inChangeing = false;
};

// The conversations of the opening battle, each some time after the one before.
class InitDialog : public Component {
public:
    void StartText();
    void Skip();  // to the last one

private:
    BOUND(InitDialog)
    void StartInvoke();
    void ShowDialog();
    void CompleteDialog();

    std::vector<float> delayTime;  // seconds
    std::vector<int> ids;
    size_t index = 0;  // the next one
    Handle<RTSVideoManager> video;
};
