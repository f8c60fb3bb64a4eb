#pragma once

namespace WaitForFrame {

// co_await WaitForFrame::Frames(3);
inline Routine Frames(int frameCount) {
    for (int i = 0; i < frameCount; ++i) co_await NextFrame();
}

}  // namespace WaitForFrame
