#pragma once
#include "engine/render/Texture.h"

namespace engine {

class RawImage;
class VideoPicture;
class Voice;

// Events of a video player, in the order in which they usually come. If the file can't be opened, Error comes instead
// of the first two.
enum class VideoEvent { MetadataReady, ReadyToPlay, Started, FirstFrameReady, Finished, Closing, Error };

// Plays a video file on a RawImage. A video that doesn't loop always ends with the event Finished, even if its picture
// can't be decoded. If the file can't be opened, Started and Finished follow after Error as soon as the video should
// play.
class VideoPlayer : public Component {
public:
    Handle<RawImage> screen;  // shows the video; hidden until the first frame is there
    bool loop = false;
    float volume = 1;

    Signal<VideoEvent, const std::string&> onEvent;  // the text is the reason of an error; empty for other events

    enum class Start { AtOnce, Later };
    void Open(const std::string& path, Start start = Start::AtOnce);
    void Play();
    void Pause();
    void Close();

    bool IsOpen() const { return isOpen_; }
    bool IsPlaying() const { return isPlaying_; }
    double Time() const { return time_; }  // position in the video in seconds
    double Length() const { return length_; }
    Ref<Texture> Picture() const { return texture_; }  // texture with the current frame; nothing before the first one

    VideoPlayer();
    ~VideoPlayer() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    BOUND(VideoPlayer)
    // Calls the listeners of `onEvent`. Returns false if a listener has closed, reopened or destroyed the player.
    bool Tell(VideoEvent event, const std::string& reason = "");
    bool Announce();
    void StartSound();
    bool ShowPicture();
    void Repeat();
    void Finish();

    std::string path_, failure_;
    std::unique_ptr<VideoPicture> video_;
    std::shared_ptr<Voice> sound_;
    Ref<Texture> texture_;
    double time_ = 0, length_ = 0;
    int64_t resumedIn_ = -1;  // number of the frame in which `Play` was called last
    int opening_ = 0;         // increases with each `Open` and `Close`, so that `Tell` notices them
    bool isOpen_ = false, isPlaying_ = false, isAnnounced_ = false, isStarted_ = false;
};

}  // namespace engine
