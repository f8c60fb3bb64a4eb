/*
 * Plays a film and keeps its subtitle and close button in step with it. Play resets the state and
 * opens the file; from then on OnFrame compares the player's time with the film's table of
 * subtitles, while EventsLog passes the end of the film on to onFinished.
 */
#include "events/tutorial/DialogueVideoLogic.h"

#include "app/VideoUpdateManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "engine/media/VideoPlayer.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "gds/VideoAnimation.h"
#include "ui/text/LocalizationMgr.h"

BIND(DialogueVideoLogic, media, CloseObj, desc, closeTime)

static constexpr float kFadeTime = 0.2f;

void DialogueVideoLogic::OnCreate() { media->onEvent.Add(this, &DialogueVideoLogic::EventsLog); }

void DialogueVideoLogic::Play(const Ref<Ovren::GDS::VideoAnimation>& v, bool isLoop) {
    video = v;
    curTextIndex = -1;
    desc->SetAlpha(0);
    CloseObj->SetActive(isLoop);
    // A repeated film has its button at once, since it has no end to wait for.
    if (!isLoop) CallAfter(closeTime, &DialogueVideoLogic::OpenClose);
    media->loop = isLoop;
    media->volume = AudioManager::isPlayMusicVolume() ? 1 : 0;
    media->Open(VideoUpdateManager::FindFilm(video->GetFileName()));
}

void DialogueVideoLogic::OpenClose() { CloseObj->SetActive(true); }
void DialogueVideoLogic::StopVideo() { media->Close(); }

void DialogueVideoLogic::EventsLog(VideoEvent event, const std::string& reason) {
    if (event == VideoEvent::Error) OvrenDebug::LogError("the film cannot be shown: " + reason);
    if (event == VideoEvent::Finished) onFinished();
}

// ---- Subtitles ----

int DialogueVideoLogic::SubtitleAt(double time) const {
    const auto &starts = video->GetStartTime(), &ends = video->GetEndTime();
    // The shortest list sets the limit, so a row with missing entries is never read past its end.
    const size_t count = std::min({starts.size(), ends.size(), video->GetDialogue().size()});
    // The end time is exclusive: if one subtitle ends at 3 and the next starts at 3, time 3
    // belongs to the next.
    for (size_t i = 0; i < count; ++i)
        if (time >= starts[i] && time < ends[i]) return static_cast<int>(i);
    return -1;
}

void DialogueVideoLogic::OnFrame() {
    const int subtitle = video && media->IsPlaying() ? SubtitleAt(media->Time()) : -1;
    // Text and fade are touched only when the subtitle changes; otherwise the fade would restart
    // in each frame.
    if (std::exchange(curTextIndex, subtitle) == subtitle) return;
    if (subtitle >= 0) desc->SetText(LocalizationMgr::GetTextForKey(video->GetDialogue()[subtitle]));
    Tweener::Fade(desc, subtitle >= 0 ? 1 : 0, kFadeTime);
}
