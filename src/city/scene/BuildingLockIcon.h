#pragma once

namespace engine {
class Image;
}

// The lock over a building whose type is not open yet. Once the main ship is large enough, a tap opens it.
class BuildingLockIcon : public Component {
public:
    void InitData(int blockId, Vector3 place);
    void InitLockIcon();  // looks again at whether it can be opened
    void ClickLockIcon();
    bool IsLock() const { return isLock; }

    // Tells the player which level of the main ship opens the type. False: it is large enough.
    static bool TellWhatOpens(int buildType);

    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(BuildingLockIcon)
    bool ShowWhatComesFirst(int buildType);

    Handle<Image> icon;
    int bid = 0;
    Vector3 tarPosition{0};
    bool isLock = true;  // the main ship is too small
};
