#pragma once

// Lets the whole number in a text count up to a new one.
class ScrollNumberTextEffect : public Component {
public:
    // Counts from the shown number to `newNum` in 1 / timeUse seconds.
    void ShowNumber(int newNum, float timeUse = 1);

private:
    BOUND(ScrollNumberTextEffect)
    int ShownNumber() const;
    void MyUpdate();

    float TimeForScroll = 1, curTime = 0;
    float starValue = 0;  // the number at which the counting begins, as a share of `allNum`, the new number
    int allNum = 0;
};
