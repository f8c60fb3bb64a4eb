#pragma once
#include "app/VideoViewBase.h"

namespace engine {
enum class VideoEvent;
}  // namespace engine

// The window with a film of the story. A curtain closes over the game, then opens and reveals the film.
class DialogueImageUI : public VideoViewBase {
protected:
    void Play() override;

private:
    BOUND(DialogueImageUI)
    void StartFilm();
    void EventsLog(VideoEvent event, const std::string& error);

    Handle<Image> BackImage;
};
