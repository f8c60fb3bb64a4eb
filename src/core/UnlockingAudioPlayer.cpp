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

void UnlockingAudioPlayer::SpeakLine(size_t letters) {
    constexpr size_t kWord = 30,
                     kLongLine = 60;  // letters of a line below which a word is enough, and from which it is long
    saysWord_ = letters < kWord || letters >= kLongLine;
    saysSentence_ = letters >= kWord;
}

void UnlockingAudioPlayer::PlaySfx() {
    if (isLoop) {
        if (!IsActive()) return;  // doesn't start a looping sound, because an inactive object would never stop it
        StopPlay();
    }
    constexpr double kEcho = 0.55;  // seconds at the end of a word in which only its echo is heard
    const bool isWord = std::exchange(saysWord_, false);
    // In a conversation, the last line must be heard as well as the first one.
    soundLogic = AudioManager::PlayFXSound({.soundName = isWord ? AudioName + "_brief" : AudioName,
                                            .soundPath = AssetManager::SFX_Sound_Path,
                                            .isLoop = isLoop,
                                            .wearsOff = !isLoop && !engine::SoftBackground::Exists()});
    if (isWord && saysSentence_ && soundLogic) CallAfter(soundLogic->Length() - kEcho, &UnlockingAudioPlayer::PlaySfx);
}

void UnlockingAudioPlayer::StopPlay() {
    if (!soundLogic) return;
    // Somebody who is interrupted falls silent within a moment. Cut off in the middle of a word, they would click.
    isLoop ? soundLogic->ClearSound() : soundLogic->InLowVol();
}
