#include "OggFile.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

#include "engine/media/MediaDecoder.h"
#include "engine/media/SoundStream.h"

namespace {

constexpr float kQuality = 3;  // of Vorbis, from -1 to 10

int Check(int result) {
    if (result < 0) throw engine::MediaError("a sound cannot be packed");
    return result;
}
template <class T>
T* Check(T* object) {
    Check(object ? 0 : -1);
    return object;
}

template <class T, auto free>
struct Freed {
    void operator()(T* object) const { free(&object); }
};
template <class T, auto free>
using Owned = std::unique_ptr<T, Freed<T, free>>;

class OggWriter {
public:
    OggWriter() {
        const AVCodec* vorbis = Check(avcodec_find_encoder_by_name("libvorbis"));
        encoder_.reset(Check(avcodec_alloc_context3(vorbis)));
        encoder_->sample_rate = engine::kSoundRate;
        encoder_->sample_fmt = AV_SAMPLE_FMT_FLTP;
        encoder_->ch_layout = AV_CHANNEL_LAYOUT_STEREO;
        encoder_->time_base = {1, engine::kSoundRate};
        encoder_->flags |= AV_CODEC_FLAG_QSCALE | AV_CODEC_FLAG_BITEXACT;
        encoder_->global_quality = static_cast<int>(kQuality * FF_QP2LAMBDA);
        Check(avcodec_open2(encoder_.get(), vorbis, nullptr));

        Check(avformat_alloc_output_context2(&file_, nullptr, "ogg", nullptr));
        file_->flags |= AVFMT_FLAG_BITEXACT;
        Check(avio_open_dyn_buf(&file_->pb));
        Check(avcodec_parameters_from_context(Check(avformat_new_stream(file_, nullptr))->codecpar, encoder_.get()));
        Check(avformat_write_header(file_, nullptr));
        frame_.reset(Check(av_frame_alloc()));
        frame_->nb_samples = most_ = encoder_->frame_size > 0 ? encoder_->frame_size : 1024;
        frame_->format = encoder_->sample_fmt;
        frame_->sample_rate = encoder_->sample_rate;
        Check(av_channel_layout_copy(&frame_->ch_layout, &encoder_->ch_layout));
        Check(av_frame_get_buffer(frame_.get(), 0));
        packet_.reset(Check(av_packet_alloc()));
    }
    ~OggWriter() {
        if (!file_) return;
        if (file_->pb) TakeBytes();
        avformat_free_context(file_);
    }
    OggWriter(const OggWriter&) = delete;

    Bytes Write(std::span<const float> stereo) {
        const size_t most = 2 * static_cast<size_t>(most_);
        for (size_t done = 0; done < stereo.size(); done += most)
            WriteFrame(stereo.subspan(done, std::min(most, stereo.size() - done)), static_cast<int64_t>(done / 2));
        Check(avcodec_send_frame(encoder_.get(), nullptr));
        WritePackets();
        Check(av_write_trailer(file_));
        return TakeBytes();
    }

private:
    void WriteFrame(std::span<const float> stereo, int64_t place) {
        Check(av_frame_make_writable(frame_.get()));
        frame_->nb_samples = static_cast<int>(stereo.size() / 2);
        frame_->pts = place;
        for (int ear = 0; ear < 2; ++ear)
            for (int i = 0; i < frame_->nb_samples; ++i)
                reinterpret_cast<float*>(frame_->data[ear])[i] = stereo[2 * i + ear];
        Check(avcodec_send_frame(encoder_.get(), frame_.get()));
        WritePackets();
    }

    void WritePackets() {
        while (avcodec_receive_packet(encoder_.get(), packet_.get()) == 0) {
            av_packet_rescale_ts(packet_.get(), encoder_->time_base, file_->streams[0]->time_base);
            Check(av_write_frame(file_, packet_.get()));
            av_packet_unref(packet_.get());
        }
    }

    Bytes TakeBytes() {
        uint8_t* bytes = nullptr;
        const int size = avio_close_dyn_buf(std::exchange(file_->pb, nullptr), &bytes);
        Bytes result(bytes, bytes + size);
        av_free(bytes);
        return result;
    }

    Owned<AVCodecContext, avcodec_free_context> encoder_;
    AVFormatContext* file_ = nullptr;
    int most_ = 0;  // frames of sound that the encoder takes at a time
    Owned<AVFrame, av_frame_free> frame_;
    Owned<AVPacket, av_packet_free> packet_;
};

}  // namespace

Bytes EncodeOgg(std::span<const float> stereo) { return OggWriter().Write(stereo); }
