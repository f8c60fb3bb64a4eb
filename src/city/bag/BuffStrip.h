#pragma once

namespace engine {
class Image;
class Text;
}  // namespace engine

// The icons of all that helps the player now, on the main screen, and the way to more of it.
class BuffStrip : public Component {
public:
    void OpenBuff();      // the list of all buffs
    void OpenBuffTips();  // what the icons mean
    void OnCreate() override;
    void OnDestroy() override;

private:
    BOUND(BuffStrip)
    void RefreshBuff();

    std::vector<Handle<Image>> buffImgs;
    Handle<SceneObject> buffBg;
    Handle<Text> buffMoreCount;  // how many have no icon
};
