/*
 * Decodes a video one frame ahead and converts the latest frame whose time has come to RGBA pixels
 * in a texture. `next_` is only lent by the decoder, while `due_` holds a reference of its own.
 */
#include "engine/media/VideoPicture.h"

extern "C" {
#include <libavutil/frame.h>
#include <libswscale/swscale.h>
}

namespace engine {

VideoPicture::VideoPicture(const std::string& path)
    : decoder_(path, MediaDecoder::Part::Picture), next_(decoder_.Next()), due_(av_frame_alloc()) {}

VideoPicture::~VideoPicture() {
    av_frame_free(&due_);
    sws_freeContext(scaler_);
}

bool VideoPicture::DrawAt(double time, Ref<Texture>& texture) {
    bool isNew = false;
    // Passes over late frames without converting them: with frames at 0, 0.04 and 0.08 and the
    // time 0.05, 0.04 ends up in `due_` and 0.08 waits in `next_`.
    for (; next_ && decoder_.TimeOf(*next_) <= time; next_ = decoder_.Next()) {
        // Keeps the frame in `due_`, because the decoder will overwrite `next_` with the following one.
        av_frame_unref(due_);
        isNew = av_frame_ref(due_, next_) == 0;
    }
    if (isNew) Draw(texture);
    return isNew;
}

void VideoPicture::Draw(Ref<Texture>& texture) {
    const int width = due_->width, height = due_->height;
    // Reuses the old context as long as size and format stay the same, and otherwise replaces it.
    scaler_ = sws_getCachedContext(scaler_, width, height, static_cast<AVPixelFormat>(due_->format), width, height,
                                   AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!scaler_) return;
    if (!texture || texture->Width() != width || texture->Height() != height) texture = MakeRef<Texture>(width, height);
    uint8_t* rows[] = {texture->Edit().data()};
    const int rowSize[] = {4 * width};
    sws_scale(scaler_, due_->data, due_->linesize, 0, height, rows, rowSize);
    texture->Apply();
}

void VideoPicture::Restart() {
    decoder_.Restart();
    next_ = decoder_.Next();
}

}  // namespace engine
