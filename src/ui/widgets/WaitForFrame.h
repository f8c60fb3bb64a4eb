#pragma once

namespace WaitForFrame {

// Waits for this number of frames: co_await WaitForFrame::Frames(3);
inline Routine Frames(int frameCount) {
    for (int i = 0; i < frameCount; ++i) co_await NextFrame();
}

}  // namespace WaitForFrame
