#include "core/SoundPlayLogic.h"

#include "core/OvrenObjectPool.h"
#include "engine/media/AudioSource.h"

BIND(SoundPlayLogic)
BIND(PooledSound)

void PooledSound::ReleaseObject() { GetComponent<AudioSource>()->Stop(); }

void SoundPlayLogic::Play(std::string name, bool isSilent) {
    name_ = std::move(name);
    source_ = GetComponent<AudioSource>();
    originVol_ = source_->volume;
    if (isSilent) source_->volume = 0;
    Owner().SetActive(true);
    source_->Play();
}

double SoundPlayLogic::Length() const { return source_->clip->Length(); }
float SoundPlayLogic::GetVolume() const { return source_->volume; }
void SoundPlayLogic::SetVolume(float volume) { source_->volume = volume; }
void SoundPlayLogic::IsPlayVolume(bool isPlay) { source_->mute = !isPlay; }

void SoundPlayLogic::PauseSound() { source_->Pause(); }
void SoundPlayLogic::ResumeSound() { source_->Play(); }
void SoundPlayLogic::InHighVol() {
    if (!isEnding_) targetVol_ = originVol_;
}
void SoundPlayLogic::ChangeHighVol(float volume) {
    const bool isLow = isEnding_ || (targetVol_ && *targetVol_ < originVol_);
    originVol_ = volume;
    if (isLow) return;
    if (targetVol_) targetVol_ = volume;
    SetVolume(volume);
}
void SoundPlayLogic::FadeTo(float volume) {
    originVol_ = volume;
    InHighVol();
}
void SoundPlayLogic::InLowVol() { targetVol_ = 0; }
bool SoundPlayLogic::CheckMoveInPlay() const { return GetVolume() < originVol_; }

void SoundPlayLogic::OnFrame() {
    if (!source_->loop && !source_->IsPlaying()) return End();
    if (!targetVol_) return;
    SetVolume(MoveTowards(GetVolume(), *targetVol_, Clock::DeltaTime()));
    if (isEnding_ && GetVolume() <= 0) End();
}

void SoundPlayLogic::RecycleSound() {
    if (!source_->loop) return End();
    isEnding_ = true;
    InLowVol();
}

bool SoundPlayLogic::RingsOut() const { return !source_->loop && source_->spatial <= 0; }

void SoundPlayLogic::ClearSound() { source_->loop ? RecycleSound() : StopNow(); }

void SoundPlayLogic::End() {
    const auto tell = callBack;
    StopNow();
    tell();
}

void SoundPlayLogic::StopNow() {
    source_->Stop();
    source_->clip = nullptr;
    OvrenObjectPool::Recycle(source_);
    DestroyNow();
}
