#pragma once
#include <string>

namespace engine {
class VideoPlayer;
enum class VideoEvent;
}  // namespace engine

// The film with the game's name that lies over the loading screen at first. The launch goes on behind it, and a film
// that cannot be shown leaves the screen free at once.
class LogoVideo : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;

private:
    BOUND(LogoVideo)
    void EventsLog(VideoEvent event, const std::string& reason);

    Handle<VideoPlayer> video;
    std::string path;  // in the app's package
};
