#pragma once
#include "app/VideoViewBase.h"

namespace engine {
class Image;
enum class VideoEvent;
}  // namespace engine

// A film of the story, from behind a curtain that closes over the game and opens again.
class DialogueImageUI : public VideoViewBase {
protected:
    void Play() override;

private:
    BOUND(DialogueImageUI)
    void StartFilm();
    void EventsLog(VideoEvent event, const std::string& error);

    Handle<Image> BackImage;
};
