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
    // Letters of a line from which it gets one sentence, or two.
    const size_t one = isFirst ? 25 : 55, two = isFirst ? 38 : 80;
    sentences_ = letters >= two ? 2 : letters >= one ? 1 : 0;
}

void UnlockingAudioPlayer::PlaySfx() {
    if (isLoop) {
        if (!IsActive()) return;  // doesn't start a looping sound, because an inactive object would never stop it
        StopPlay();
    }
    // In a conversation, the last line must be heard as well as the first one.
    soundLogic = AudioManager::PlayFXSound({.soundName = sentences_ > 0 ? AudioName : AudioName + "_brief",
                                            .soundPath = AssetManager::SFX_Sound_Path,
                                            .isLoop = isLoop,
                                            .wearsOff = !isLoop && !engine::SoftBackground::Exists()});
    if (sentences_ < 2 || !soundLogic) return;
    constexpr double kEcho = 0.5;  // seconds at the end of each sentence that are only its echo
    --sentences_;
    CallAfter(soundLogic->Length() - kEcho, &UnlockingAudioPlayer::PlaySfx);
}

void UnlockingAudioPlayer::StopPlay() {
    if (!soundLogic) return;
    // Somebody who is interrupted falls silent within a moment. Cut off in the middle of a word, they would click.
    isLoop ? soundLogic->ClearSound() : soundLogic->InLowVol();
}
