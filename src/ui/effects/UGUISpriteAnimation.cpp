#include "ui/effects/UGUISpriteAnimation.h"

BIND(UGUISpriteAnimation, FPS, SpriteFrames, ImageSource, AutoPlay, Loop, Foward)

void UGUISpriteAnimation::OnCreate() {
    if (!ImageSource) ImageSource = GetComponent<Image>();
    if (AutoPlay) Play(false);
}

void UGUISpriteAnimation::Begin(bool isForward, bool isLoop) {
    Foward = isForward;
    Loop = isLoop;
    IsPlaying = true;
    due_ = Clock::GameTime();
    if (Owner().IsActiveInScene()) OnFrame();
}

void UGUISpriteAnimation::Play(bool isLoop) { Begin(true, isLoop); }
void UGUISpriteAnimation::PlayReverse(bool isLoop) { Begin(false, isLoop); }

void UGUISpriteAnimation::Stop() {
    IsPlaying = false;
    SetSprite(0);
}

void UGUISpriteAnimation::Rewind() {
    SetSprite(0);
    Play(false);
}

void UGUISpriteAnimation::SetSprite(int idx) {
    mCurFrame = idx;
    if (idx >= 0 && idx < FrameCount()) ImageSource->SetSprite(SpriteFrames[idx]);
}

void UGUISpriteAnimation::OnFrame() {
    if (!due_ || Clock::GameTime() < *due_) return;
    const int next = mCurFrame + (Foward ? 1 : -1);
    if (!Loop && (next < 0 || next >= FrameCount())) IsPlaying = false;
    if (!IsPlaying || FrameCount() == 0) return due_.reset();
    SetSprite((next + FrameCount()) % FrameCount());
    due_ = std::max(*due_ + 1 / FPS, Clock::GameTime());
}
