/*
 * Plays a film and polls its clock once a second to show the matching subtitles. CheckText fades
 * the text in or out, and EndTextShow moves on to the next subtitle once the old one has faded.
 */
#include "events/tutorial/films/DialogueVideoLogic.h"

#include "app/VideoUpdateManager.h"
#include "core/AudioManager.h"
#include "engine/media/VideoPlayer.h"
#include "gds/VideoAnimation.h"
#include "ui/text/LocalizationMgr.h"

BIND(DialogueVideoLogic, media, videoGUI, CloseObj, desc, closeTime)

void DialogueVideoLogic::Play(const Ref<Ovren::GDS::VideoAnimation>& v, bool isLoop) {
    // Calls left from an earlier film would show the close button too early or check the subtitles
    // twice.
    CancelAllCalls();
    video = v;
    Owner().SetActive(true);
    CloseObj->SetActive(isLoop);
    if (!isLoop) CallAfter(closeTime, &DialogueVideoLogic::OpenClose);
    curTextIndex = 0;
    isShow = false;
    desc->SetAlpha(0);
    CallEvery(1, &DialogueVideoLogic::CheckText);

    media->loop = isLoop;
    media->volume = AudioManager::filmVolume();
    media->Open(VideoUpdateManager::FindFilm(video->GetFileName()));
}

void DialogueVideoLogic::OpenClose() { CloseObj->SetActive(true); }

void DialogueVideoLogic::StopVideo() {
    if (media) media->Close();
}

// Shows and hides the subtitles as the film goes on, strictly in order. A subtitle that begins and ends between two
// checks is left out.
void DialogueVideoLogic::CheckText() {
    constexpr float kFadeTime = 0.2f;
    const size_t i = curTextIndex;
    // The shortest of the three lists counts, so no index goes past the end of another.
    if (i >= std::min({video->GetEndTime().size(), video->GetStartTime().size(), video->GetDialogue().size()})) {
        CancelCall(&DialogueVideoLogic::CheckText);
        Tweener::Fade(desc, 0, kFadeTime);
    } else if (media->Time() >= video->GetEndTime()[i]) {
        Tweener::Fade(desc, 0, kFadeTime).OnComplete(this, [this, i] {
            // If two fades were begun for the same subtitle, only the first moves on.
            if (i == curTextIndex) EndTextShow();
        });
    } else if (media->Time() >= video->GetStartTime()[i] && !std::exchange(isShow, true)) {
        desc->SetText(LocalizationMgr::GetTextForKey(video->GetDialogue()[i]));
        Tweener::Fade(desc, 1, kFadeTime);
    }
}

void DialogueVideoLogic::EndTextShow() {
    isShow = false;
    ++curTextIndex;
    // Checks at once, because the next subtitle may already be due.
    CheckText();
}
