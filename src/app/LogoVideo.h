#pragma once

namespace engine {
class VideoPlayer;
enum class VideoEvent;
}  // namespace engine

// The film with the game's name, which covers the loading screen at the start. The launch goes on behind it. If the
// film can't be shown, it disappears at once.
class LogoVideo : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;

private:
    BOUND(LogoVideo)
    void EventsLog(VideoEvent event, const std::string& reason);

    Handle<VideoPlayer> video;
    std::string path;  // path of the film in the app's package
};
