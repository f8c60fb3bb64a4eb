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
    constexpr size_t kGreeting = 22;                         // letters by which the first line counts as longer
    constexpr size_t kOneSentence = 45, kTwoSentences = 60;  // letters from which a line gets so many
    if (isFirst) letters += kGreeting;
    sentences_ = letters >= kTwoSentences ? 2 : letters >= kOneSentence ? 1 : 0;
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
    // The speaker takes a breath. A sentence ends before its sound, which also has the echo.
    constexpr double kSpoken = 0.75;
    --sentences_;
    CallAfter(kSpoken * soundLogic->Length(), &UnlockingAudioPlayer::PlaySfx);
}

void UnlockingAudioPlayer::StopPlay() {
    if (!soundLogic) return;
    // Somebody who is interrupted falls silent within a moment. Cut off in the middle of a word, they would click.
    isLoop ? soundLogic->ClearSound() : soundLogic->InLowVol();
}
