#include "core/UnlockingAudioPlayer.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/media/Audio.h"

BIND(UnlockingAudioPlayer, AudioName, DelayPlay, EndTime, isLoop, music)

void UnlockingAudioPlayer::OnEnable() {
    if (!music.empty()) AudioManager::SetHigherBgm(music);
    CallAfter(DelayPlay, &UnlockingAudioPlayer::PlaySfx);
    if (EndTime > 0) CallAfter(EndTime, &UnlockingAudioPlayer::StopPlay);
}

void UnlockingAudioPlayer::SpeakLine(size_t letters, bool isFirst) {
    constexpr size_t kLongLine = 65, kLongGreeting = 25;  // letters of a line from which it gets a sentence
    saysWord_ = letters < (isFirst ? kLongGreeting : kLongLine);
}

void UnlockingAudioPlayer::PlaySfx() {
    if (isLoop) {
        if (!IsActive()) return;  // doesn't start a looping sound, because an inactive object would never stop it
        StopPlay();
    }
    // In a conversation, the last line must be heard as well as the first one.
    soundLogic = AudioManager::PlayFXSound({.soundName = saysWord_ ? AudioName + "_brief" : AudioName,
                                            .soundPath = AssetManager::SFX_Sound_Path,
                                            .isLoop = isLoop,
                                            .wearsOff = !isLoop && !engine::SoftBackground::Exists()});
}

void UnlockingAudioPlayer::StopPlay() {
    if (!soundLogic) return;
    // Somebody who is interrupted falls silent within a moment. Cut off in the middle of a word, they would click.
    isLoop ? soundLogic->ClearSound() : soundLogic->InLowVol();
}
