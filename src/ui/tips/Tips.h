#pragma once

namespace engine {
class Text;
}

// A line of advice that changes every few seconds, for those who wait.
class Tips : public Component {
public:
    void ShowTips();  // another one now, and the next in a while
    void UpdateContent();
    void RefreshContent();

    void OnStart() override;
    void OnEnable() override { ShowTips(); }

private:
    BOUND(Tips)
    Handle<Text> Label, Content;
};
