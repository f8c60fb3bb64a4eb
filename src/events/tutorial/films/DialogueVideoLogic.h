#pragma once

namespace engine {
class VideoPlayer;
}  // namespace engine
namespace Ovren::GDS {
class VideoAnimation;
}

// The film in a window: its picture, its subtitles, and after a while the button that closes it.
class DialogueVideoLogic : public Component {
public:
    void Play(const Ref<Ovren::GDS::VideoAnimation>& v, bool isLoop);
    void OpenClose();  // shows the close button at once
    void StopVideo();

    Handle<VideoPlayer> media;
    Handle<UIRect> videoGUI;  // the film's picture

private:
    BOUND(DialogueVideoLogic)
    void CheckText();
    void EndTextShow();

    Handle<SceneObject> CloseObj;
    Handle<Text> desc;
    int closeTime = 5;  // seconds until the close button appears; with a film that repeats, it is there at once

    Ref<Ovren::GDS::VideoAnimation> video;
    size_t curTextIndex = 0;  // index of the shown subtitle, or of the next one
    bool isShow = false;
};
