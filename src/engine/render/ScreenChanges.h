#pragma once
#include "engine/canvas/Canvas.h"
#include "engine/render/DrawList.h"

namespace engine {

// Finds out which parts of the screen have to be drawn again. Most windows don't change, and drawing them 30 times per
// second would only use up the battery. In a new instance, everything has to be drawn.
class ScreenChanges {
public:
    // Compares the screen with what it showed at the last call; called once a frame.
    void Update();

    bool IsSceneDue() const { return isSceneDue_; }    // whether the cameras have to draw the scene again
    bool IsScreenDue() const { return isScreenDue_; }  // whether any part of the screen has to be drawn again
    bool IsShowDue() const { return isShowDue_; }  // whether the window has to show the picture, even an unchanged one
    // Returns whether the scene's picture can be reused in later frames, because nothing in the scene moves or a veil,
    // the dark layer behind a window, dims it.
    bool DoesSceneRest() const { return doesSceneRest_; }

private:
    // What a camera showed in the last frame, to notice changes.
    struct Look {
        View view;
        Color background;
        bool isEmpty;  // whether nothing is in view
        bool operator==(const Look&) const = default;
    };
    using Canvases = std::vector<Handle<Canvas>>;

    bool UpdateLooks(const Canvases& canvases);
    bool UpdateOverlays(const Canvases& canvases);

    std::vector<Look> looks_;
    std::vector<uint32_t> overlays_;  // size of the screen, and versions of the canvases and their materials
    bool isSceneDue_ = true, isScreenDue_ = true, isShowDue_ = true, doesSceneRest_ = false;
    float veil_ = 0;  // opacity of the darkest veil; 0 means none
    bool isVeiled_ = false, doesSceneMove_ = false, doTexturesMove_ = false;
    int64_t sceneFrame_ = 0;  // frame in which the scene was last drawn
    int64_t shownFrame_ = 0;  // frame in which the window last had to show the picture
};

}  // namespace engine
