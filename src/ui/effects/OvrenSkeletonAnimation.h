#pragma once

namespace engine {
class ClipPlayer;
}

// Turns a model to one of its sixteen directions. Each is a clip.
class OvrenSkeletonAnimation {
public:
    explicit OvrenSkeletonAnimation(Handle<ClipPlayer> player) : animatoin(std::move(player)) {}

    void MoveToward(bool isRight, int step);
    void PlaySkeletonAnimation(int dir);

private:
    Handle<ClipPlayer> animatoin;
    int curDir = 0;
};
