#pragma once

// A few words that rise and grow, rest, and fade away.
class ScaleFlyTips : public Component {
public:
    void SetText(const std::string& text);
    void PlayAniamtion(float interval, float delay);

private:
    BOUND(ScaleFlyTips)
    Handle<Text> tipsText;
};
