#include "MediaWriter.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

#include "engine/media/MediaDecoder.h"
#include "engine/media/SoundStream.h"

namespace {

constexpr float kMusicQuality = 2;       // Vorbis quality of music, which is most of the package
constexpr size_t kMusic = 20;            // seconds from which on a sound counts as music
constexpr int kBitsPerSecond = 128'000;  // bit rate of the sound, for encoders that need one
constexpr const char* kPictureQuality = "23";  // x264's "crf": 0 is the best, and 6 more halve the size

int Check(int result) {
    if (result < 0) throw engine::MediaError("a sound or film cannot be packed");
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

}  // namespace

struct MediaWriter::Track {
    AVStream* stream = nullptr;
    Owned<AVCodecContext, avcodec_free_context> encoder;
    Owned<AVFrame, av_frame_free> frame;
    SwsContext* converter = nullptr;  // converts the pictures' pixel format

    ~Track() { sws_freeContext(converter); }
};

struct MediaWriter::State {
    AVFormatContext* file = nullptr;
    Owned<AVPacket, av_packet_free> packet{Check(av_packet_alloc())};
    std::unique_ptr<Track> sound, pictures;
    bool isBegun = false;

    void Begin() {
        if (!std::exchange(isBegun, true)) Check(avformat_write_header(file, nullptr));
    }
    Bytes TakeBytes() {
        uint8_t* bytes = nullptr;
        const int size = avio_close_dyn_buf(std::exchange(file->pb, nullptr), &bytes);
        Bytes result(bytes, bytes + size);
        av_free(bytes);
        return result;
    }
    ~State() {
        if (file && file->pb) TakeBytes();
        avformat_free_context(file);
    }
};

MediaWriter::MediaWriter(const char* format) : state_(std::make_unique<State>()) {
    av_log_set_level(AV_LOG_QUIET);  // errors are thrown instead
    Check(avformat_alloc_output_context2(&state_->file, nullptr, format, nullptr));
    state_->file->flags |= AVFMT_FLAG_BITEXACT;
    state_->file->max_interleave_delta = 0;  // sound and pictures may come one after the other
    Check(avio_open_dyn_buf(&state_->file->pb));
}

MediaWriter::~MediaWriter() = default;

// ---- Tracks of the film ----

MediaWriter::Track& MediaWriter::AddTrack(const char* encoder) {
    const AVCodec* codec = Check(avcodec_find_encoder_by_name(encoder));
    auto& track = codec->type == AVMEDIA_TYPE_AUDIO ? state_->sound : state_->pictures;
    track = std::make_unique<Track>();
    track->stream = Check(avformat_new_stream(state_->file, nullptr));
    track->encoder.reset(Check(avcodec_alloc_context3(codec)));
    track->encoder->flags |= AV_CODEC_FLAG_QSCALE | AV_CODEC_FLAG_BITEXACT;
    if (state_->file->oformat->flags & AVFMT_GLOBALHEADER) track->encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    track->frame.reset(Check(av_frame_alloc()));
    return *track;
}

void MediaWriter::Open(Track& track) {
    Check(avcodec_open2(track.encoder.get(), nullptr, nullptr));
    Check(avcodec_parameters_from_context(track.stream->codecpar, track.encoder.get()));
    track.stream->time_base = track.encoder->time_base;
}

void MediaWriter::AddSound(const char* encoder, float quality) {
    Track& track = AddTrack(encoder);
    AVCodecContext& codec = *track.encoder;
    codec.sample_rate = engine::kSoundRate;
    codec.sample_fmt = AV_SAMPLE_FMT_FLTP;
    codec.ch_layout = AV_CHANNEL_LAYOUT_STEREO;
    codec.time_base = {1, engine::kSoundRate};
    codec.global_quality = static_cast<int>(quality * FF_QP2LAMBDA);
    if (codec.codec_id != AV_CODEC_ID_VORBIS) {
        codec.flags &= ~AV_CODEC_FLAG_QSCALE;
        codec.bit_rate = kBitsPerSecond;
    }
    Open(track);
    track.frame->nb_samples = codec.frame_size > 0 ? codec.frame_size : 1024;
    track.frame->format = codec.sample_fmt;
    track.frame->sample_rate = codec.sample_rate;
    Check(av_channel_layout_copy(&track.frame->ch_layout, &codec.ch_layout));
    Check(av_frame_get_buffer(track.frame.get(), 0));
}

void MediaWriter::SetSoundTag(const char* name, const std::string& value) {
    Check(av_dict_set(&state_->sound->stream->metadata, name, value.c_str(), 0));
}

void MediaWriter::AddPictures(int width, int height, int perSecond) {
    Track& track = AddTrack("libx264");
    AVCodecContext& codec = *track.encoder;
    codec.width = track.frame->width = width;
    codec.height = track.frame->height = height;
    codec.pix_fmt = AV_PIX_FMT_YUV420P;
    codec.time_base = {1, perSecond};
    codec.framerate = {perSecond, 1};
    codec.gop_size = 2 * perSecond;
    codec.flags &= ~AV_CODEC_FLAG_QSCALE;
    codec.thread_count = 4;  // always the same, because the bytes depend on it
    Check(av_opt_set(codec.priv_data, "crf", kPictureQuality, 0));
    // Fewer blocks in the gradients of skies.
    Check(av_opt_set(codec.priv_data, "x264-params", "aq-mode=3:aq-strength=1:deblock=1,1", 0));
    Open(track);
    track.frame->format = codec.pix_fmt;
    track.frame->pts = -1;
    Check(av_frame_get_buffer(track.frame.get(), 0));
    track.converter = Check(sws_getContext(width, height, AV_PIX_FMT_RGBA, width, height, codec.pix_fmt,
                                           SWS_BILINEAR | SWS_BITEXACT, nullptr, nullptr, nullptr));
}

// ---- Writing ----

void MediaWriter::WriteSound(std::span<const float> stereo) {
    state_->Begin();
    Track& track = *state_->sound;
    AVFrame& frame = *track.frame;
    const size_t most = 2 * static_cast<size_t>(frame.nb_samples);
    for (size_t done = 0; done < stereo.size(); done += most) {
        const auto part = stereo.subspan(done, std::min(most, stereo.size() - done));
        Check(av_frame_make_writable(&frame));
        frame.nb_samples = static_cast<int>(part.size() / 2);
        frame.pts = static_cast<int64_t>(done / 2);
        for (int ear = 0; ear < 2; ++ear)
            for (int i = 0; i < frame.nb_samples; ++i) reinterpret_cast<float*>(frame.data[ear])[i] = part[2 * i + ear];
        Encode(track);
    }
}

void MediaWriter::WritePicture(std::span<const uint8_t> pixels) {
    state_->Begin();
    Track& track = *state_->pictures;
    AVFrame& frame = *track.frame;
    Check(av_frame_make_writable(&frame));
    ++frame.pts;
    const uint8_t* rows[] = {pixels.data()};
    const int rowSize[] = {4 * frame.width};
    sws_scale(track.converter, rows, rowSize, 0, frame.height, frame.data, frame.linesize);
    Encode(track);
}

void MediaWriter::Encode(Track& track) {
    Check(avcodec_send_frame(track.encoder.get(), track.frame.get()));
    WritePackets(track);
}

void MediaWriter::WritePackets(Track& track) {
    AVPacket* packet = state_->packet.get();
    while (avcodec_receive_packet(track.encoder.get(), packet) == 0) {
        if (track.converter) packet->duration = 1;
        packet->stream_index = track.stream->index;
        av_packet_rescale_ts(packet, track.encoder->time_base, track.stream->time_base);
        Check(av_interleaved_write_frame(state_->file, packet));
    }
}

Bytes MediaWriter::Finish() {
    for (const auto& track : {state_->sound.get(), state_->pictures.get()}) {
        if (!track) continue;
        Check(avcodec_send_frame(track->encoder.get(), nullptr));
        WritePackets(*track);
    }
    Check(av_write_trailer(state_->file));
    return state_->TakeBytes();
}

Bytes EncodeOgg(std::span<const float> stereo, float vary, bool climbs, int takes, bool isTuned) {
    MediaWriter file("ogg");
    const bool isMusic = stereo.size() / 2 > kMusic * engine::kSoundRate;
    file.AddSound("libvorbis", isMusic ? kMusicQuality : MediaWriter::kSoundQuality);
    if (vary > 0) file.SetSoundTag("vary", fmt::format("{}", vary));
    if (isTuned) file.SetSoundTag("tuned", "1");
    if (climbs) file.SetSoundTag("climb", "1");
    if (takes > 1) file.SetSoundTag("takes", fmt::format("{}", takes));
    file.WriteSound(stereo);
    return file.Finish();
}
