#pragma once

// The lock over a building whose type is still locked. A tap unlocks the type if the main ship's level is high enough
// and the type that must come first is unlocked.
class BuildingLockIcon : public Component {
public:
    void InitData(int blockId, Vector3 place);
    // Shows whether the player can unlock the type now. If the type is already unlocked, removes the lock.
    void InitLockIcon();
    void ClickLockIcon();
    bool IsLock() const { return isLock; }

    // Tells the player which level of the main ship the type needs. Returns false if the level is high enough.
    static bool TellWhatOpens(int buildType);

    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(BuildingLockIcon)
    bool ShowWhatComesFirst(int buildType);

    Handle<Image> icon;
    int bid = 0;
    Vector3 tarPosition{0};
    bool isLock = true;  // true: the main ship's level is too low to unlock the type
};
