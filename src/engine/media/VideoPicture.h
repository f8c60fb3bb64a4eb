#pragma once
#include "engine/media/MediaDecoder.h"
#include "engine/render/Texture.h"

struct SwsContext;

namespace engine {

// The picture of a video file, drawn into a texture.
class VideoPicture {
public:
    explicit VideoPicture(const std::string& path);  // opens a video file; throws if that fails
    ~VideoPicture();

    double Length() const { return decoder_.Length(); }
    // Draws the frame for this time. Returns false if that frame has been drawn before. The time must not go back,
    // except after `Restart`.
    bool DrawAt(double time, Ref<Texture>& texture);
    void Restart();

private:
    void Draw(Ref<Texture>& texture);

    MediaDecoder decoder_;
    const AVFrame* next_ = nullptr;
    AVFrame* due_ = nullptr;
    SwsContext* scaler_ = nullptr;
};

}  // namespace engine
