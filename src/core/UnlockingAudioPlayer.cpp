#include "core/UnlockingAudioPlayer.h"

#include "core/AudioManager.h"

BIND(UnlockingAudioPlayer, AudioName, DelayPlay, EndTime, isLoop)

void UnlockingAudioPlayer::OnEnable() {
    CallAfter(DelayPlay, &UnlockingAudioPlayer::PlaySfx);
    if (EndTime > 0) CallAfter(EndTime, &UnlockingAudioPlayer::StopPlay);
}

void UnlockingAudioPlayer::PlaySfx() {
    if (isLoop) {
        if (!IsActive()) return;  // an inactive object would never stop the sound
        StopPlay();
    }
    soundLogic = AudioManager::PlaySfx(AudioName, isLoop);
}

void UnlockingAudioPlayer::StopPlay() {
    if (soundLogic) soundLogic->ClearSound();
}
