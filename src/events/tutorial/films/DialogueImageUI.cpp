/*
 * Fades a curtain in over the game, starts the film behind it, and closes the window when the
 * player reports the end.
 */
#include "events/tutorial/films/DialogueImageUI.h"

#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/media/VideoPlayer.h"
#include "events/tutorial/films/DialogueVideoLogic.h"

BIND(DialogueImageUI, BackImage)

void DialogueImageUI::Play() {
    constexpr float kClosing = 0.7f, kClosed = 0.2f, kOpening = 0.3f, kFilmWaits = 0.3f;
    VideoLogic->media->onEvent.Add(this, &DialogueImageUI::EventsLog);
    BackImage->SetEnabled(true);
    BackImage->SetAlpha(0);
    // Closing takes 0.7 seconds. The curtain stays shut until 0.9 and is gone at 1.2, while the
    // film starts at 1.0, so its first moments already run behind the opening curtain.
    Tweener::Fade(BackImage, 1, kClosing).OnComplete(this, [this] {
        Tweener::Fade(BackImage, 0, kOpening).SetDelay(kClosed).OnComplete(this, [this] {
            BackImage->SetEnabled(false);
        });
        CallAfter(kFilmWaits, &DialogueImageUI::StartFilm);
    });
}

void DialogueImageUI::StartFilm() {
    VideoViewBase::Play();
    OvrenUtils::VideoFitter(*Owner().Rect(), *VideoLogic->videoGUI);
}

void DialogueImageUI::EventsLog(VideoEvent event, const std::string& error) {
    OvrenDebug::Log(fmt::format("film event {}", static_cast<int>(event)));
    if (event == VideoEvent::Error) OvrenDebug::LogError("the film cannot be shown: " + error);
    if (event == VideoEvent::Finished) CloseUI();
}
