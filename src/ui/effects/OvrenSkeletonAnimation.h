#pragma once

namespace engine {
class Figure;
}

// Turns a flat figure to one of its sixteen directions.
class OvrenSkeletonAnimation {
public:
    explicit OvrenSkeletonAnimation(Handle<Figure> figure) : animatoin(std::move(figure)) {}

    void MoveToward(bool isRight, int step);
    void PlaySkeletonAnimation(int dir);

private:
    Handle<Figure> animatoin;
    int curDir = 0;
};
