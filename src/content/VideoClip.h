#pragma once

// A video of the game's content, as a file that a VideoPlayer can open.
class VideoClip : public Asset {
public:
    explicit VideoClip(std::string path) : path(std::move(path)) {}
    std::string path;
};
