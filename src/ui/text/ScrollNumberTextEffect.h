#pragma once

namespace engine {
class Text;
}

// Lets a text with a whole number count up to a new one.
class ScrollNumberTextEffect : public Component {
public:
    // The whole way takes 1 / timeUse seconds.
    void ShowNumber(int newNum, float timeUse = 1);

private:
    BOUND(ScrollNumberTextEffect)
    int ShownNumber() const;
    void MyUpdate();

    float TimeForScroll = 1, curTime = 0;
    float starValue = 0;  // where it began, as a part of the number
    int allNum = 0;
};
