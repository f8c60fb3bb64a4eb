#include "core/UnlockingAudioPlayer.h"

#include "core/AudioManager.h"

BIND(UnlockingAudioPlayer, AudioName, DelayPlay, EndTime, isLoop, music)

void UnlockingAudioPlayer::OnEnable() {
    if (!music.empty()) AudioManager::SetHigherBgm(music);
    CallAfter(DelayPlay, &UnlockingAudioPlayer::PlaySfx);
    if (EndTime > 0) CallAfter(EndTime, &UnlockingAudioPlayer::StopPlay);
}

void UnlockingAudioPlayer::PlaySfx() {
    if (isLoop) {
        if (!IsActive()) return;  // doesn't start a looping sound, because an inactive object would never stop it
        StopPlay();
    }
    soundLogic = AudioManager::PlaySfx(AudioName, isLoop);
}

void UnlockingAudioPlayer::StopPlay() {
    if (soundLogic) soundLogic->ClearSound();
}
