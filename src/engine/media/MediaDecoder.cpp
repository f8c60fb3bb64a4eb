/*
 * Opens a media file from a path or from memory with FFmpeg and hands out the decoded frames of
 * one of its streams. Both constructors end in Open, which chooses the stream and prepares its
 * codec; Next then feeds packets to the codec until a frame comes out. Without a usable codec,
 * Next returns null and Restart does nothing, but Length and Tag still answer.
 */
#include "engine/media/MediaDecoder.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

namespace engine {

namespace {

constexpr int kReadBlock = 32 << 10;
constexpr int64_t kMaxPixels = 4096 * 4096;
// The formats that are opened. Others could contain names of further files or addresses, which the library would open.
constexpr const char* kFormats = "ogg,flac,mp3,wav,mov,matroska";

// Turns a negative FFmpeg result into an exception. For a file in memory the name is empty, and
// the message is the bare reason.
void Check(int result, const std::string& name) {
    if (result >= 0) return;
    char reason[AV_ERROR_MAX_STRING_SIZE] = "";
    av_strerror(result, reason, sizeof(reason));
    throw MediaError(name.empty() ? reason : name + ": " + reason);
}

}  // namespace

// Owns all that the library allocates. It is complete before Open can throw, so its destructor
// also cleans up after a failed opening.
struct MediaDecoder::State {
    // Content of the file if it is played from memory; null if it is read from the disk.
    std::shared_ptr<const Bytes> file;
    size_t place = 0;
    AVIOContext* reader = nullptr;
    AVFormatContext* format = nullptr;
    AVCodecContext* codec = nullptr;
    AVPacket* packet = av_packet_alloc();
    AVFrame* frame = av_frame_alloc();
    int stream = -1;
    bool ended = false;  // whether the file has been read to its end; the decoder may still return frames

    ~State() {
        avcodec_free_context(&codec);
        // Closing the format doesn't free a reader that was supplied to it. The reader goes
        // afterwards, with its current buffer, which the library may have replaced.
        avformat_close_input(&format);
        if (reader) av_freep(&reader->buffer);
        avio_context_free(&reader);
        av_packet_free(&packet);
        av_frame_free(&frame);
    }

    static int Read(void* state, uint8_t* buffer, int size) {
        auto& self = *static_cast<State*>(state);
        const size_t count = std::min(self.file->size() - self.place, static_cast<size_t>(size));
        // The library takes this code, not 0, for the end.
        if (count == 0) return AVERROR_EOF;
        std::copy_n(self.file->data() + self.place, count, buffer);
        self.place += count;
        return static_cast<int>(count);
    }
    static int64_t Seek(void* state, int64_t offset, int whence) {
        auto& self = *static_cast<State*>(state);
        const auto size = static_cast<int64_t>(self.file->size());
        if (whence & AVSEEK_SIZE) return size;
        if (whence == SEEK_CUR) offset += static_cast<int64_t>(self.place);
        if (whence == SEEK_END) offset += size;
        // The end itself is a valid place. With 1000 bytes, SEEK_END and -100 lead to 900.
        if (offset < 0 || offset > size) return AVERROR(EINVAL);
        self.place = static_cast<size_t>(offset);
        return offset;
    }
};

MediaDecoder::MediaDecoder(const std::string& path, Part part) : state_(std::make_unique<State>()) { Open(path, part); }

MediaDecoder::MediaDecoder(std::shared_ptr<const Bytes> file, Part part) : state_(std::make_unique<State>()) {
    state_->file = std::move(file);
    auto* buffer = static_cast<uint8_t*>(av_malloc(kReadBlock));
    // The callbacks keep the address of the State, which stays the same because it lives on the
    // heap.
    state_->reader = avio_alloc_context(buffer, kReadBlock, 0, state_.get(), &State::Read, nullptr, &State::Seek);
    state_->format = avformat_alloc_context();
    state_->format->pb = state_->reader;
    Open("", part);
}

MediaDecoder::~MediaDecoder() = default;

void MediaDecoder::Open(const std::string& name, Part part) {
    av_log_set_level(AV_LOG_QUIET);  // no messages of the library: failures are reported by exceptions
    State& state = *state_;
    AVDictionary* options = nullptr;
    av_dict_set(&options, "format_whitelist", kFormats, 0);
    av_dict_set(&options, "protocol_whitelist", "file", 0);
    const int opened = avformat_open_input(&state.format, name.c_str(), nullptr, &options);
    // Must come before Check, which may throw.
    av_dict_free(&options);
    Check(opened, name);
    Check(avformat_find_stream_info(state.format, nullptr), name);
    const AVMediaType kind = part == Part::Sound ? AVMEDIA_TYPE_AUDIO : AVMEDIA_TYPE_VIDEO;
    state.stream = av_find_best_stream(state.format, kind, -1, -1, nullptr, 0);
    Check(state.stream, name);
    const AVCodecParameters& parameters = *state.format->streams[state.stream]->codecpar;
    const AVCodec* codec = avcodec_find_decoder(parameters.codec_id);
    if (!codec) return;
    state.codec = avcodec_alloc_context3(codec);
    Check(avcodec_parameters_to_context(state.codec, &parameters), name);
    state.codec->max_pixels = kMaxPixels;
    // 0 lets the library decode a video with several threads; a sound needs only one.
    state.codec->thread_count = part == Part::Picture ? 0 : 1;
    // Freeing also sets the pointer to null, so a codec that fails to open is treated like a
    // missing one.
    if (avcodec_open2(state.codec, codec, nullptr) < 0) avcodec_free_context(&state.codec);
}

const AVFrame* MediaDecoder::Next() {
    State& state = *state_;
    while (state.codec) {
        const int result = avcodec_receive_frame(state.codec, state.frame);
        if (result >= 0) return state.frame;
        // Only EAGAIN asks for more packets, and after the end there are none to give.
        if (result != AVERROR(EAGAIN) || state.ended) return nullptr;
        if (av_read_frame(state.format, state.packet) < 0) {
            state.ended = true;
            // A null packet announces the end, so that the codec releases the frames it still
            // holds.
            avcodec_send_packet(state.codec, nullptr);
            continue;
        }
        // The result is ignored: a packet that the codec rejects yields no frame, and the loop
        // reads on.
        if (state.packet->stream_index == state.stream) avcodec_send_packet(state.codec, state.packet);
        av_packet_unref(state.packet);
    }
    return nullptr;
}

double MediaDecoder::TimeOf(const AVFrame& frame) const {
    const AVStream& stream = *state_->format->streams[state_->stream];
    const int64_t start = stream.start_time == AV_NOPTS_VALUE ? 0 : stream.start_time;
    // With a time base of 1/48000 and a start of 960, the timestamp 48960 is second 1.
    return static_cast<double>(frame.best_effort_timestamp - start) * av_q2d(stream.time_base);
}

double MediaDecoder::Length() const {
    const int64_t length = state_->format->duration;
    return length == AV_NOPTS_VALUE ? 0 : static_cast<double>(length) / AV_TIME_BASE;
}

float MediaDecoder::Tag(const char* name) const {
    const auto* tag = av_dict_get(state_->format->streams[state_->stream]->metadata, name, nullptr, 0);
    // Text that doesn't begin with a number also gives 0.
    return tag ? std::strtof(tag->value, nullptr) : 0;
}

void MediaDecoder::Restart(double seconds) {
    if (!state_->codec) return;
    const AVStream& stream = *state_->format->streams[state_->stream];
    const int64_t start = stream.start_time == AV_NOPTS_VALUE ? 0 : stream.start_time;
    const auto time = static_cast<int64_t>(seconds / av_q2d(stream.time_base));
    // The flag makes the library look for a place at or before the time, so the next frames may be
    // too early. DecodedSound drops that surplus itself.
    av_seek_frame(state_->format, state_->stream, start + time, AVSEEK_FLAG_BACKWARD);
    // Forgets frames from before the jump and ends the draining that the null packet began;
    // otherwise the codec would take no more packets after the end.
    avcodec_flush_buffers(state_->codec);
    state_->ended = false;
}

}  // namespace engine
