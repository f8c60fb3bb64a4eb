#pragma once

// The kingdom's map: a square of tiles, whose size depends on the server.
class MapGridManager {
public:
    static int GetMapSize() { return mapSize_; }  // tiles on each side: 500, 800 or 1200
    static void SetMapSizeByServer(int size) {
        if (size == 500 || size == 800 || size == 1200) mapSize_ = size;
    }

private:
    static inline int mapSize_ = 1200;
};
