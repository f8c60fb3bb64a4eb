#pragma once

namespace engine {
class VideoPlayer;
enum class VideoEvent;
}  // namespace engine

// Shows the two films of the story, with subtitles. The player may skip the first one.
class VideoManager : public Component {
public:
    struct Subtitle {
        std::string key;
        float start = 0, duration = 0;  // seconds; `start` counts from the first picture
        BOUND_RECORD(Subtitle)
    };

    // Sets the function that is called once, when the film has ended or was skipped.
    void SetCallBack(Delegate<void()> callback) { cb = std::move(callback); }
    void InitOpeningCG();
    void InitTransformCG();

    void VideoCallBack(int type);  // ends the film; 0: the player has skipped it
    void ClickMask();  // called at a tap on the film; in the first film, the second tap shows the button for skipping
    void ShowSkip();

    void OnCreate() override;

private:
    BOUND(VideoManager)
    enum class VideoType { opening, transfrom, none };

    void Play(VideoType type, const char* name, const std::vector<Subtitle>& subtitles);
    Routine Fit();
    void SetSkipShown(bool isShown);
    void OnVideo(VideoEvent event, const std::string& reason);
    void RingOn();
    void ShowNextSubtitle();
    void HideSubtitle();

    Handle<VideoPlayer> video;
    Handle<UIRect> videoGUI;           // picture of the film, which is fitted to the screen; may be missing
    Handle<SceneObject> skip, skipbg;  // button for skipping the film, and its background, which may be missing
    Handle<Text> subTitle;
    std::vector<Subtitle> openingTitles, transformTitles;

    VideoType currentType = VideoType::none;
    std::vector<Subtitle> currentTitles;
    size_t index = 0;  // index of the next subtitle
    int clickCount = 0;
    Delegate<void()> cb;
};
