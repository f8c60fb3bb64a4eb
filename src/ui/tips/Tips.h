#pragma once

// A line of advice that changes every few seconds, for loading screens.
class Tips : public Component {
public:
    void ShowTips();  // shows another tip now, and a new one every six seconds
    void UpdateContent();
    void RefreshContent();

    void OnCreate() override;
    void OnEnable() override { ShowTips(); }

private:
    BOUND(Tips)
    Handle<Text> Label, Content;
    float fadesTo = 1;  // opacity at which a tip is replaced by the next one; 1: the text changes without fading
};
