#pragma once

// A badge with a number, such as that of new messages. It hides if the number is 0.
class RedTipShow : public Component {
public:
    void ShowTips(int count);

private:
    BOUND(RedTipShow)
    Handle<Text> tipText;
};
