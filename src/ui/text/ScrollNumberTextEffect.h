#pragma once

namespace engine {
class Text;
}

// Counts a text with a whole number up to a new number.
class ScrollNumberTextEffect : public Component {
public:
    // Counts from the shown number to `newNum` in 1 / timeUse seconds.
    void ShowNumber(int newNum, float timeUse = 1);

private:
    BOUND(ScrollNumberTextEffect)
    int ShownNumber() const;
    void MyUpdate();

    float TimeForScroll = 1, curTime = 0;
    float starValue = 0;  // the number at which the counting begins, divided by the new number
    int allNum = 0;
};
