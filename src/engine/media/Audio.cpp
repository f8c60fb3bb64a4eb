#include "engine/media/Audio.h"

#include <SDL.h>

namespace engine {

namespace {

constexpr int kBlock = 1024;         // sound frames that the loudspeaker requests at a time
constexpr float kFade = 1.0f / 240;  // largest change of a voice's volume per sound frame
// Music or a loop that stops rings out: in each sound frame, it loses this share of its volume, until that is
// `kNearlySilent`. So it is hardly heard after half a second, when other music has taken its place.
constexpr float kFarewell = 4.0f / kSoundRate, kNearlySilent = 0.01f;
constexpr float kRecovery = 2.0f / kSoundRate;  // growth of the limiter's volume per sound frame
// The background gets softer while short sounds are louder than `kRoom`, down to `kSoftest` of its volume. It follows
// them within some hundredths of a second. It comes back so slowly that the shots of a fight don't let it pump.
constexpr float kRoom = 0.17f, kSoftest = 0.55f;
constexpr float kYield = 50.0f / kSoundRate, kReturn = 1.5f / kSoundRate;
// The bass of the background yields more, and to the bass of short sounds alone: otherwise, music would cover the body
// of each blow. `kBass`: part by which a filter follows a sound at each sample; it passes what is below 600 Hz.
constexpr float kBass = 0.075f, kRoomOfBass = 0.05f, kSoftestBass = 0.4f;
// Volume of the background during a conversation: below a speaker, and while the player only reads. `kVoice`: loudness
// of short sounds from which on somebody speaks. The others are the largest changes of the volume per sound frame on
// the way down and up.
constexpr float kBelowWords = 0.42f, kWhileReading = 0.55f, kVoice = 0.05f;
constexpr float kSoftening = 3.0f / kSoundRate, kLouder = 0.4f / kSoundRate;
// The loudest sample. The wave between two samples can be a decibel higher, and a loudspeaker would cut it off.
constexpr float kCeiling = 0.8f;
// Length from which on a sound belongs to the background. The fanfare of a victory is shorter.
constexpr int64_t kLongest = 20 * kSoundRate;
// Length from which on a short sound can't be a sentence, and the volume of such a fanfare in a conversation: otherwise
// it would cover the first words.
constexpr auto kFanfare = static_cast<int64_t>(2.7 * kSoundRate);
constexpr float kFanfareBelowWords = 0.3f;
// Growth of that volume per sound frame when the conversation ends. A fanfare often begins in this moment, and its
// first note must be heard.
constexpr float kFanfareReturns = 50.0f / kSoundRate;

// Protects the voices, because the loudspeaker requests sound on its own thread.
std::mutex mixing;

float Approach(float now, float wanted, float fade) { return now + std::clamp(wanted - now, -fade, fade); }

}  // namespace

// ---- One voice ----

Voice::Voice(std::unique_ptr<SoundStream> stream) : stream_(std::move(stream)) {}

void Voice::SetVolume(float left, float right, float clearness) {
    const std::lock_guard lock(mixing);
    left_ = left;
    right_ = right;
    clearness_ = clearness;
}
void Voice::SetLoop(bool loop) {
    const std::lock_guard lock(mixing);
    loop_ = loop;
}
void Voice::SetPaused(bool paused) {
    const std::lock_guard lock(mixing);
    paused_ = paused;
}
bool Voice::IsPlaying() const {
    const std::lock_guard lock(mixing);
    return !ended_ && !paused_;
}
bool Voice::HasEnded() const {
    const std::lock_guard lock(mixing);
    return ended_;
}

bool Voice::IsBackground() const { return loop_ || stream_->Length() > kLongest; }
bool Voice::IsFanfare() const { return !IsBackground() && stream_->Length() > kFanfare; }

void Voice::Skip(int64_t frames) {
    position_ += frames;
    const int64_t length = stream_->Length();
    if (position_ < length) return;
    if (loop_ && length > 0)
        position_ %= length;
    else
        ended_ = true;
}

void Voice::CatchUp() {
    if (read_ != position_) stream_->Restart(position_);
    read_ = position_;
}

void Voice::MixInto(std::span<float> stereo) {
    CatchUp();
    if (nowLeft_ < 0) {
        nowLeft_ = left_;
        nowRight_ = right_;
    }
    const bool ringsOut = paused_ && IsBackground();
    const auto fadeFrom = [&](float now) { return ringsOut ? kFarewell * std::max(now, kNearlySilent) : kFade; };
    const float loudest = std::max(nowLeft_, nowRight_);
    const float frames =
        ringsOut ? (1 + std::log(std::max(loudest / kNearlySilent, 1.0f))) / kFarewell : loudest / kFade;
    if (paused_) stereo = stereo.first(std::min(stereo.size(), 2 * static_cast<size_t>(std::ceil(frames))));
    const float left = paused_ ? 0 : left_, right = paused_ ? 0 : right_;
    std::array<float, 2 * kBlock> block;
    bool restarted = false;
    while (!stereo.empty() && !ended_) {
        const size_t count = stream_->Read(std::span(block).first(std::min(block.size(), stereo.size())));
        for (size_t i = 0; i < count; ++i) {
            nowLeft_ = Approach(nowLeft_, left, fadeFrom(nowLeft_));
            nowRight_ = Approach(nowRight_, right, fadeFrom(nowRight_));
            softLeft_ += clearness_ * (block[2 * i] - softLeft_);
            softRight_ += clearness_ * (block[2 * i + 1] - softRight_);
            stereo[2 * i] += nowLeft_ * softLeft_;
            stereo[2 * i + 1] += nowRight_ * softRight_;
        }
        position_ = read_ += static_cast<int64_t>(count);
        stereo = stereo.subspan(2 * count);
        if (count > 0) {
            restarted = false;
        } else if (loop_ && !restarted) {
            stream_->Restart();
            position_ = read_ = 0;
            restarted = true;  // if the stream is still empty after this restart, the sound has ended
        } else {
            ended_ = true;
        }
    }
}

// ---- All voices ----

Audio::~Audio() {
    if (loudspeaker_) SDL_CloseAudioDevice(loudspeaker_);
}

bool Audio::OpenLoudspeaker() {
    SDL_AudioSpec wanted{};
    wanted.freq = kSoundRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = kBlock;
    wanted.userdata = this;
    wanted.callback = [](void* self, uint8_t* bytes, int size) {
        static_cast<Audio*>(self)->Mix({reinterpret_cast<float*>(bytes), static_cast<size_t>(size) / sizeof(float)});
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) loudspeaker_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (!loudspeaker_) {
        LogInfo("There is no sound: {}", SDL_GetError());
        return false;
    }
    SDL_PauseAudioDevice(loudspeaker_, 0);
    return true;
}

std::shared_ptr<Voice> Audio::Play(std::unique_ptr<SoundStream> sound, float left, float right, bool loop,
                                   double from) {
    auto voice = std::make_shared<Voice>(std::move(sound));
    voice->left_ = left;
    voice->right_ = right;
    voice->loop_ = loop;
    voice->Skip(std::lround(from * kSoundRate));
    const std::lock_guard lock(mixing);
    voices_.push_back(voice);
    return voice;
}

void Audio::OnPhase(Phase phase) {
    if (phase != Phase::Input) return;
    // Removes voices that have ended. Also removes paused voices that only this list refers to, because nothing can
    // resume them.
    {
        const std::lock_guard lock(mixing);
        std::erase_if(voices_,
                      [](const auto& voice) { return voice->ended_ || (!voice->IsHeard() && voice.use_count() == 1); });
    }
    if (loudspeaker_) return;
    unmixed_ += Clock::RealDeltaTime() * kSoundRate;
    const auto frames = static_cast<int64_t>(unmixed_);
    unmixed_ -= static_cast<double>(frames);
    if (isRecording_) {
        const size_t before = recording_.size();
        recording_.resize(before + 2 * static_cast<size_t>(frames));
        return Mix(std::span(recording_).subspan(before));
    }
    for (const auto& voice : voices_)
        if (!voice->paused_) voice->Skip(frames);
}

void Audio::OnPause(bool paused) {
    if (loudspeaker_) SDL_PauseAudioDevice(loudspeaker_, paused);
}

float Audio::VolumeFor(float& loudness, float sample, float room, float softest) {
    const float louder = std::abs(sample) - loudness;
    loudness += louder * (louder > 0 ? kYield : kReturn);
    return std::clamp(room / std::max(loudness, room), softest, 1.0f);
}

void Audio::Mix(std::span<float> stereo) {
    std::fill(stereo.begin(), stereo.end(), 0.0f);
    background_.assign(stereo.size(), 0.0f);
    fanfares_.assign(stereo.size(), 0.0f);
    const std::lock_guard lock(mixing);
    for (const auto& voice : voices_)
        if (voice->IsHeard())
            voice->MixInto(voice->IsBackground() ? std::span(background_)
                           : voice->IsFanfare()  ? std::span(fanfares_)
                                                 : stereo);
    const bool isConversation = SoftBackground::Exists();
    for (size_t i = 0; i + 1 < stereo.size(); i += 2) {
        fanfareVolume_ = isConversation ? Approach(fanfareVolume_, kFanfareBelowWords, kSoftening)
                                        : Approach(fanfareVolume_, 1, kFanfareReturns);
        for (const size_t ear : {0, 1}) stereo[i + ear] += fanfareVolume_ * fanfares_[i + ear];
        const float left = stereo[i], right = stereo[i + 1];
        bassOfForeground_ += kBass * (left + right - bassOfForeground_);
        const float louder = std::max(std::abs(left), std::abs(right));
        const float bassVolume = VolumeFor(foregroundBass_, bassOfForeground_, kRoomOfBass, kSoftestBass);
        const float wanted = !isConversation ? 1 : foreground_ > kVoice ? kBelowWords : kWhileReading;
        belowWords_ = Approach(belowWords_, wanted, wanted < belowWords_ ? kSoftening : kLouder);
        const float volume = std::min(VolumeFor(foreground_, louder, kRoom, kSoftest), belowWords_);
        for (const size_t ear : {0, 1}) {
            const float sample = background_[i + ear];
            bass_[ear] += kBass * (sample - bass_[ear]);
            stereo[i + ear] += volume * (sample - bass_[ear]) + std::min(volume, bassVolume) * bass_[ear];
        }
    }
    Limit(stereo);
}

// Where the voices together are too loud, all get softer for a moment. Cutting them off would distort them. So would a
// sudden change of the volume: it falls while the loud moment is still on its way.
void Audio::Limit(std::span<float> stereo) {
    // Leaves a margin because the volume recovers while the sound is on its way.
    constexpr float kMargin = kCeiling - kDelay * kRecovery;
    delayed_.insert(delayed_.end(), stereo.begin(), stereo.end());
    for (size_t i = 0; i + 1 < stereo.size(); i += 2) {
        const float* coming = &delayed_[i + 2 * kDelay];
        const float loudest = kGain * std::max(std::abs(coming[0]), std::abs(coming[1]));
        limitAhead_ = std::min({limitAhead_ * (1 + kRecovery), 1.0f, kMargin / loudest});
        limit_ = std::max(limit_ - 1.0f / kDelay, limitAhead_);
        stereo[i] = kGain * limit_ * delayed_[i];
        stereo[i + 1] = kGain * limit_ * delayed_[i + 1];
    }
    delayed_.erase(delayed_.begin(), delayed_.begin() + std::ssize(stereo));
}

}  // namespace engine
