#pragma once
#include "engine/canvas/Canvas.h"
#include "engine/render/DrawList.h"

namespace engine {

// Finds out which parts of the screen have to be drawn again. Most windows stand still: drawing them 30 times a second
// would only warm the phone. In a new object everything is due.
class ScreenChanges {
public:
    // Compares the screen with what it showed at the last call; called once a frame.
    void Update();

    bool IsSceneDue() const { return isSceneDue_; }    // the cameras' part of the screen
    bool IsScreenDue() const { return isScreenDue_; }  // anything at all
    // The scene's picture is needed again in later frames, because nothing in it moves or a veil dims it.
    bool DoesSceneRest() const { return doesSceneRest_; }

private:
    // How a camera looks at the scene.
    struct Look {
        View view;
        Color background;
        bool isEmpty;  // nothing is in view
        bool operator==(const Look&) const = default;
    };
    using Canvases = std::vector<Handle<Canvas>>;

    bool UpdateLooks(const Canvases& canvases);
    bool UpdateOverlays(const Canvases& canvases);

    std::vector<Look> looks_;
    std::vector<uint32_t> overlays_;  // versions of the canvases and their materials
    bool isSceneDue_ = true, isScreenDue_ = true, doesSceneRest_ = false;
    float veil_ = 0;  // opacity of the darkest veil; 0 means none
    bool isVeiled_ = false, doesSceneMove_ = false, doTexturesMove_ = false;
    int64_t sceneFrame_ = 0;  // in which the scene was due last
};

}  // namespace engine
