#include "app/VideoViewBase.h"

#include "core/AudioManager.h"
#include "events/tutorial/films/DialogueVideoLogic.h"
#include "gds/VideoAnimation.h"

BIND(VideoViewBase, VideoLogic, ClickMask)

void VideoViewBase::InitUIData(const Values& parameters) {
    entity = parameters[0].As<Ref<VideoViewEntity>>();
    AudioManager::SilenceMusic(true);
    if (IsCanPlay()) Play();
}

void VideoViewBase::Play() { VideoLogic->Play(entity->Video, /*isLoop=*/false); }

void VideoViewBase::ClickMask() {
    if (++clickCount > 1) VideoLogic->OpenClose();
}

void VideoViewBase::CloseUI() {
    if (IsLeaving()) return;
    VideoLogic->StopVideo();
    CloseImmediate(false);
    AudioManager::SilenceMusic(false);
    std::exchange(DialogFinishHandler, {})();
}

void VideoViewBase::OnDestroy() {
    if (!IsLeaving()) AudioManager::SilenceMusic(false);  // the scene has gone, and the window with it
    BaseUI::OnDestroy();
}
