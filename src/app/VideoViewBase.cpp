#include "app/VideoViewBase.h"

#include "core/AudioManager.h"
#include "events/tutorial/films/DialogueVideoLogic.h"
#include "gds/VideoAnimation.h"

BIND(VideoViewBase, VideoLogic, ClickMask)

void VideoViewBase::InitUIData(const Values& parameters) {
    entity = parameters[0].As<Ref<VideoViewEntity>>();
    AudioManager::SilenceMusic(isMusicSilent_ = true);
    if (IsCanPlay()) Play();
}

void VideoViewBase::Play() { VideoLogic->Play(entity->Video, /*isLoop=*/false); }

void VideoViewBase::ClickMask() {
    if (++clickCount > 1) VideoLogic->OpenClose();
}

void VideoViewBase::CloseUI() {
    CloseImmediate(false);
    std::exchange(DialogFinishHandler, {})();
}

void VideoViewBase::OnExit() {
    VideoLogic->StopVideo();
    BaseUI::OnExit();
    GiveMusicBack();
}

void VideoViewBase::OnDestroy() {
    GiveMusicBack();  // in case the scene has ended without a call of OnExit
    BaseUI::OnDestroy();
}

// Turns the music on again, unless this window has done so before: the next film may have begun and needs silence.
void VideoViewBase::GiveMusicBack() {
    if (std::exchange(isMusicSilent_, false)) AudioManager::SilenceMusic(false);
}
