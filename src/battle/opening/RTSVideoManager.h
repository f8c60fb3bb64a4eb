#pragma once
#include "engine/media/VideoPlayer.h"

class InitDialog;

// The film of the opening battle. It runs unseen behind the battle until the first conversation is over, and its end
// leads to the city.
class RTSVideoManager : public Component {
public:
    void PauseGame();
    void NormalSpeedGame();  // shows the film and lets it run, unless it was skipped or is broken
    void Hold(bool isHeld);  // pauses the film while the player learns to cast a skill, or lets it run on

    void ClickMask();  // handles a tap on the film; the second one shows the button to skip it
    void SkipVideo();
    bool IsSkipped() const { return isSkipped_; }
    bool EndFight();  // lets the player win, before the first conversation; returns false if that has happened
    void OnDialogShown();
    void OnDialogComplete() { clickCount = 0; }
    // Handles the end of the last conversation: loads the city. But if the player has opened the button to skip the
    // film and not used it, the film first plays to its end.
    void ExitVideoDialog();
    void CallBack();  // loads the city; only the first call counts

    void OnEnable() override;

private:
    BOUND(RTSVideoManager)
    void OnVideoEvent(VideoEvent event, const std::string& reason);
    void ShowFilm(bool isShown);
    static void PlayMusicOfCity();

    Handle<VideoPlayer> video;
    Handle<SceneObject> videoGUI, skip;
    Handle<InitDialog> Text;
    int clickCount = 0;
    bool hasBegun_ = false, isWon_ = false, isBroken_ = false, isSkipped_ = false, inChangeing = false;
};

// The conversations of the opening battle. Each one begins some time after the previous one.
class InitDialog : public Component {
public:
    void StartText();
    void Skip();  // jumps to the last conversation
    // Returns whether a conversation is still to come.
    bool IsDue() const { return index < ids.size(); }

private:
    BOUND(InitDialog)
    void StartInvoke();
    void ShowDialog();
    void CompleteDialog();

    std::vector<float> delayTime;  // seconds until each conversation begins, counted from the end of the previous one
    std::vector<int> ids;
    size_t index = 0;  // index of the next conversation
    Handle<RTSVideoManager> video;
};
