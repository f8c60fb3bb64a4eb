#pragma once

namespace Msg {
struct S2CWorldGet;
}

// The last view of one level, for a camera that comes back to it within a few seconds.
class ServerNodeCache {
public:
    explicit ServerNodeCache(int level) : cacheLev(level) {}

    void SetCache(const Ref<Msg::S2CWorldGet>& answer);
    bool IsVisionCache(int x, int y) const;  // the stored view is still fresh, and covers the block of this tile

    Ref<Msg::S2CWorldGet> serverData;

private:
    std::pair<int, int> BlockOf(int x, int y) const;

    int cacheLev;
    double freshUntil_ = 0;  // real time
};
