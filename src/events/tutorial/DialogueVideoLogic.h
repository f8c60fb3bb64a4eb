#pragma once

namespace engine {
class Text;
class VideoPlayer;
enum class VideoEvent;
}  // namespace engine
namespace Ovren::GDS {
class VideoAnimation;
}

// The film in a window: its picture, its subtitles, and after a while the button that closes it.
class DialogueVideoLogic : public Component {
public:
    Delegate<void()> onFinished;  // also when it cannot be shown; never for a film that is repeated

    void Play(const Ref<Ovren::GDS::VideoAnimation>& v, bool isLoop);
    void OpenClose();  // shows the button now
    void StopVideo();

    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(DialogueVideoLogic)
    void EventsLog(VideoEvent event, const std::string& reason);
    int SubtitleAt(double time) const;

    Handle<VideoPlayer> media;
    Handle<SceneObject> CloseObj;
    Handle<Text> desc;
    int closeTime = 5;  // seconds until the button is there
    Ref<Ovren::GDS::VideoAnimation> video;
    int curTextIndex = -1;  // the subtitle that is seen
};
