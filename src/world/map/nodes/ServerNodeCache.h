#pragma once

// The nodes that the server sent last for one view level. They are shown at once if the camera returns to the level
// within a few seconds.
class ServerNodeCache {
public:
    explicit ServerNodeCache(int level) : cacheLev(level) {}

    void SetCache(const Ref<Msg::S2CWorldGet>& answer);
    // Returns whether the stored nodes are still fresh, and are those around this tile.
    bool IsVisionCache(int x, int y) const;

    Ref<Msg::S2CWorldGet> serverData;

private:
    std::pair<int, int> BlockOf(int x, int y) const;

    int cacheLev;
    double freshUntil_ = 0;  // real time until which the stored nodes may be shown
};
