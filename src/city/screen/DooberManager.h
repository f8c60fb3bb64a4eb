#pragma once

// Icons of a reward: where they appear on the screen, and where they fly to.
struct DooberItem {
    Vector3 startPos{0}, targetPos{0};
    std::string iconName, iconPath;  // the icon's sprite and its atlas
    int count = 0;
};

// Lets the icons of rewards fly over all windows to the place where the rewards are counted.
class DooberManager {
public:
    static void CreaterDoober(const DooberItem& item);
};
