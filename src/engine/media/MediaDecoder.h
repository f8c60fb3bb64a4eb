#pragma once
#include <stdexcept>

#include "engine/data/Bytes.h"

struct AVFrame;

namespace engine {

// Thrown when a sound or video file is damaged or of an unsupported kind.
class MediaError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Takes the sound or the picture out of a media file, frame by frame.
class MediaDecoder {
public:
    enum class Part { Sound, Picture };

    MediaDecoder(const std::string& path, Part part);
    MediaDecoder(std::shared_ptr<const Bytes> file, Part part);
    ~MediaDecoder();

    // Returns the next frame, which is valid until the next call; null at the end. Damaged frames are skipped. If the
    // device can't decode this kind of file, there are no frames.
    const AVFrame* Next();
    double TimeOf(const AVFrame& frame) const;  // time of the frame, in seconds from the beginning
    double Length() const;                      // length in seconds; 0 if the file doesn't state it
    float Tag(const char* name) const;          // number that the file gives under this name; 0 if there is none
    void Restart(double seconds = 0);           // goes on with the last frame that begins before this time

private:
    struct State;
    void Open(const std::string& name, Part part);
    std::unique_ptr<State> state_;
};

}  // namespace engine
