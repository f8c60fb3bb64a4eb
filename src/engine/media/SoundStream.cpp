/*
 * Delivers sounds as stereo samples, left and right in turn, at one common rate. DecodedSound
 * passes the decoder's frames through a converter into a buffer, from which Read copies; the
 * converter is made at the first frame and again after each Restart. SampledSound instead walks
 * through shared samples at its own speed.
 */
#include "engine/media/SoundStream.h"

extern "C" {
#include <libavutil/channel_layout.h>
#include <libavutil/frame.h>
#include <libswresample/swresample.h>
}

namespace engine {

namespace {

// Creates a converter from the format of this frame to stereo with kSoundRate.
SwrContext* MakeConverter(const AVFrame& frame, double speed) {
    AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO, source = frame.ch_layout;
    SwrContext* converter = nullptr;
    // The speed is reached by overstating the source's rate: at speed 2, 44100 is given as 88200,
    // so half as many frames come out, an octave higher.
    swr_alloc_set_opts2(&converter, &stereo, AV_SAMPLE_FMT_FLT, kSoundRate, &source,
                        static_cast<AVSampleFormat>(frame.format),
                        static_cast<int>(std::lround(frame.sample_rate * speed)), 0, nullptr);
    // A single channel goes to both ears as it is; the library would make it softer.
    const double both[] = {1, 1};
    // The matrix must be set before swr_init, which would otherwise choose its own.
    if (converter && frame.ch_layout.nb_channels == 1) swr_set_matrix(converter, both, 1);
    if (converter && swr_init(converter) < 0) swr_free(&converter);
    return converter;
}

}  // namespace

DecodedSound::~DecodedSound() { swr_free(&converter_); }

size_t DecodedSound::Read(std::span<float> stereo) {
    size_t done = 0;
    // More is decoded only once the buffer is used up, because DecodeMore overwrites it.
    while (done < stereo.size() && (taken_ < ready_.size() || DecodeMore())) {
        const size_t count = std::min(stereo.size() - done, ready_.size() - taken_);
        std::copy_n(ready_.begin() + static_cast<ptrdiff_t>(taken_), count,
                    stereo.begin() + static_cast<ptrdiff_t>(done));
        taken_ += count;
        done += count;
    }
    return done / 2;
}

bool DecodedSound::DecodeMore() {
    taken_ = 0;
    ready_.clear();
    // A frame may yield nothing, while the converter holds samples back or drops the early ones.
    while (ready_.empty()) {
        const AVFrame* frame = decoder_.Next();
        if (!frame && !converter_) return false;
        if (!converter_) {
            converter_ = MakeConverter(*frame, speed_);
            if (!converter_) return false;
            // The decoder begins a little too early, because it can't begin within one of the file's packets.
            const double early = std::max(0.0, begins_ - decoder_.TimeOf(*frame));
            // If 10 s are wanted and the frame begins at 9.98 s, 960 output frames are dropped at
            // speed 1, and 480 at speed 2.
            swr_drop_output(converter_, static_cast<int>(std::lround(early * kSoundRate / speed_)));
        }
        // This is an upper limit, so the buffer is cut to the real count after the conversion.
        const int expected = swr_get_out_samples(converter_, frame ? frame->nb_samples : 0);
        ready_.resize(2 * static_cast<size_t>(std::max(expected, 0)));
        auto* output = reinterpret_cast<uint8_t*>(ready_.data());
        const auto** input = frame ? const_cast<const uint8_t**>(frame->extended_data) : nullptr;
        // At the end of the sound there is no `frame`, and the converter returns what it has held back.
        const int count = swr_convert(converter_, &output, expected, input, frame ? frame->nb_samples : 0);
        ready_.resize(2 * static_cast<size_t>(std::max(count, 0)));
        if (!frame && ready_.empty()) return false;
    }
    return true;
}

void DecodedSound::Restart(int64_t frame) {
    // `frame` counts what is heard, not what the file holds: at speed 2, frame 48000 is second 2
    // of the file.
    begins_ = speed_ * static_cast<double>(frame) / kSoundRate;
    decoder_.Restart(begins_);
    // Without a converter, DecodeMore makes a new one and works out afresh how much to drop.
    swr_free(&converter_);
    ready_.clear();
    taken_ = 0;
}

size_t SampledSound::Read(std::span<float> stereo) {
    const Samples& samples = *samples_;
    const size_t length = samples.size() / 2, wanted = stereo.size() / 2;
    size_t count = 0;
    for (; count < wanted && place_ < static_cast<double>(length); ++count, place_ += speed_) {
        // The last frame is its own successor, so nothing beyond the end is read.
        const auto before = static_cast<size_t>(place_), after = std::min(before + 1, length - 1);
        const auto part = static_cast<float>(place_ - static_cast<double>(before));
        for (const size_t ear : {0, 1}) {
            const auto first = static_cast<float>(samples[2 * before + ear]);
            const auto second = static_cast<float>(samples[2 * after + ear]);
            // Interpolates between neighbours: at place 2.25, samples of 100 and 200 give 125
            // before the volume.
            const float sample = (first + (second - first) * part) * volume_ / 32768;
            // Moves from the last output towards the sample by the share `clearness_`; 1 reaches
            // it fully. The state outlasts the call, so blocks join without a jump.
            stereo[2 * count + ear] = softened_[ear] += clearness_ * (sample - softened_[ear]);
        }
    }
    return count;
}

}  // namespace engine
