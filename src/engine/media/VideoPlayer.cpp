/*
 * Plays a video in real time: `OnFrame` announces the file once, starts the sound, moves `time_`
 * on and has the picture for that time drawn, then repeats or finishes. Events go out through
 * `Tell`, and `OnFrame` stops when it returns false, because a listener may have closed or
 * reopened the player.
 */
#include "engine/media/VideoPlayer.h"

#include "engine/canvas/RawImage.h"
#include "engine/device/Files.h"
#include "engine/media/Audio.h"
#include "engine/media/VideoPicture.h"

namespace engine {

BIND(VideoPlayer, screen, loop, volume, Play, Pause, Close)

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::Open(const std::string& path, Start start) {
    Close();
    ++opening_;
    path_ = Files::Resolve(path);
    isOpen_ = true;
    isPlaying_ = start == Start::AtOnce;
    isAnnounced_ = isStarted_ = false;
    time_ = length_ = 0;
    texture_ = nullptr;
    if (screen) screen->SetEnabled(false);
    // A failure isn't thrown to the caller. `Announce` reports it in the next frame, and as
    // `length_` stays 0, the video finishes in its first playing frame.
    try {
        video_ = std::make_unique<VideoPicture>(path_);
        length_ = video_->Length();
    } catch (const MediaError& error) {
        failure_ = error.what();
    }
}

void VideoPlayer::Play() {
    if (!isOpen_ || isPlaying_) return;
    isPlaying_ = true;
    resumedIn_ = Clock::FrameCount();
    // After `Finish`, `sound_` may still hold the voice of the last run. That one isn't resumed,
    // since `OnFrame` will start a new one.
    if (isStarted_ && sound_) sound_->SetPaused(false);
    if (isStarted_ || !video_) return;
    // The video hasn't begun yet or has finished, so it starts from its beginning.
    time_ = 0;
    video_->Restart();
}

void VideoPlayer::Pause() {
    isPlaying_ = false;
    if (sound_) sound_->SetPaused(true);
}

void VideoPlayer::Close() {
    if (!isOpen_) return;
    Pause();
    ++opening_;
    isOpen_ = false;
    sound_ = nullptr;
    video_ = nullptr;
    failure_.clear();
    Tell(VideoEvent::Closing);
}

void VideoPlayer::OnEnable() {
    if (sound_ && isPlaying_) sound_->SetPaused(false);
}

void VideoPlayer::OnDisable() {
    if (sound_) sound_->SetPaused(true);
}

void VideoPlayer::OnFrame() {
    // Announces the file even if it isn't playing, so that a video opened with `Start::Later`
    // still tells when it is ready.
    if (!isOpen_ || !Announce() || !isPlaying_) return;
    if (isStarted_) {
        // If the video has been resumed in this frame, the time since the last frame belongs to the pause.
        if (resumedIn_ != Clock::FrameCount()) time_ += Clock::RealDeltaTime();
    } else {
        isStarted_ = true;
        StartSound();
        if (!Tell(VideoEvent::Started)) return;
    }
    if (sound_) sound_->SetVolume(volume, volume);
    if (!ShowPicture() || time_ < length_) return;
    // A length of 0 can't repeat: `std::fmod` would give no number.
    if (loop && length_ > 0)
        Repeat();
    else
        Finish();
}

bool VideoPlayer::Announce() {
    if (std::exchange(isAnnounced_, true)) return true;
    if (!video_) {
        LogWarning("the video {}", failure_);
        return Tell(VideoEvent::Error, failure_);
    }
    return Tell(VideoEvent::MetadataReady) && Tell(VideoEvent::ReadyToPlay);
}

void VideoPlayer::StartSound() {
    try {
        sound_ = Audio::Current().Play(std::make_unique<DecodedSound>(path_), volume, volume, false);
    } catch (const MediaError&) {
        // A video without sound is no error.
    }
}

bool VideoPlayer::ShowPicture() {
    // `DrawAt` creates the texture, so a missing one marks the first frame.
    const bool isFirst = !texture_;
    if (!video_ || !video_->DrawAt(std::min(time_, length_), texture_) || !isFirst) return true;
    if (screen) {
        screen->SetTexture(texture_);
        screen->SetEnabled(true);
    }
    return Tell(VideoEvent::FirstFrameReady);
}

void VideoPlayer::Repeat() {
    // Keeps what ran over the end: with a length of 10, the time 10.02 becomes 0.02.
    time_ = std::fmod(time_, length_);
    video_->Restart();
    if (sound_) sound_->SetPaused(true);
    StartSound();
}

void VideoPlayer::Finish() {
    time_ = length_;
    isPlaying_ = isStarted_ = false;
    Tell(VideoEvent::Finished);
}

bool VideoPlayer::Tell(VideoEvent event, const std::string& reason) {
    const int opening = opening_;
    onEvent(event, reason);
    return opening == opening_ && IsAlive();
}

}  // namespace engine
