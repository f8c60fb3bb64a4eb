#pragma once
#include "engine/canvas/CanvasDrawing.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"

namespace engine {

class RectMask;

// The drawing of one canvas: its graphics from back to front, with their meshes joined into batches. An update
// processes only what has changed since the previous one.
class CanvasPicture {
public:
    explicit CanvasPicture(Canvas& canvas) : canvas_(canvas) {}

    void ContentChanged() { isCollected_ = false; }
    void Update();
    const CanvasOutput& Output() const { return output_; }
    // Adds to `found` the graphics that a touch at this point of the screen hits, the topmost first.
    void FindAt(Vector2 screenPoint, std::vector<Handle<Graphic>>& found);

private:
    static constexpr int kNone = -1;

    struct Group {
        const CanvasGroup* group;
        int parent;
        float alpha;
    };
    // The rectangle of a mask. Graphics below the mask's object are not drawn outside of it, nor outside the rectangles
    // of masks further up.
    struct Clip {
        const UIRect* rect;
        const RectMask* fading;  // the mask if it is a RectMask, whose edges can fade; otherwise null
        int parent;
        uint32_t rectVersion = 0;
        Rect own, area;
        Rect fadeArea;  // area towards whose edges graphics fade out: that of the nearest mask with a fade
        Vector4 fade{0};
    };
    // Settings that an object and everything below it share.
    struct Surroundings {
        const Canvas* canvas;  // the nearest canvas around the object
        int group = kNone, clip = kNone, maskDepth = 0;
    };
    struct Item {
        Graphic* graphic;
        const UIRect* rect;
        Surroundings around;
        MaskStep maskStep = MaskStep::None;
        bool isDrawn = true;

        // From here on: the graphic's state when its vertices were last written to the output.
        uint32_t rectVersion = 0, meshVersion = 0;
        Color tint{0, 0, 0, 0};
        Ref<Texture> texture;
        Ref<Material> material;
        uint32_t firstVertex = 0, vertexRoom = 0;
        uint32_t firstIndex = 0, indexCount = 0;
        bool isRebuilt = true, isVisible = false;
        float leastOpacity = 0;  // opacity of the graphic's most transparent vertex
        Rect bounds;
        int batch = kNone;
    };

    // ---- First step of an update: collecting the canvas's graphics, groups and masks

    void Collect();
    void CollectFrom(const SceneObject& object, Surroundings around);
    void AddItem(Graphic& graphic, const Surroundings& around, MaskStep step = MaskStep::None, bool isDrawn = true);
    bool CatchesTouches(const Item& item, bool outside) const;
    bool IsInsideClips(int clip, const Ray& ray) const;

    // ---- Second step of an update: writing the vertices of all graphics that have changed

    // If the canvas's scale has changed, marks the graphics that are made for exact pixels as changed.
    void FollowScale();
    void BuildMeshes();
    void RefreshGroups();
    bool RefreshClips();
    void MakeRoom();
    bool Refresh(Item& item);
    bool WriteVertices(Item& item);
    Matrix ToDrawing(const SceneObject& object) const;
    Rect AreaOf(const UIRect& rect) const;

    // ---- Last step of an update: joining the graphics into batches

    bool PlanBatches();
    bool IsShown(const Item& item) const;
    static bool IsVeil(const Item& item, const Rect& whole);
    int BatchFor(const Item& item, const Rect& whole, int lowest);
    CanvasBatch NewBatch(const Item& item) const;
    void WriteIndices(bool all);

    Canvas& canvas_;
    bool isCollected_ = false, hasRoom_ = false;
    std::vector<Item> items_;
    std::vector<Group> groups_;
    std::vector<Clip> clips_;
    CanvasOutput output_;
    // Used by WriteIndices: for each batch, the position in the index buffer for the indices of its next graphic.
    std::vector<uint32_t> nextIndices_;
    float outsideAlpha_ = 1;  // combined opacity of all CanvasGroups around this canvas
    // The object of the outermost canvas, in whose space the vertices are. Null for a canvas on the screen, whose
    // vertices are in screen pixels.
    const SceneObject* space_ = nullptr;
    float scale_ = 0;  // screen pixels for one canvas unit

    static constexpr int kColumns = 48, kRows = 27;  // number of fields in the grid of `lastBatch_`
    // The last batch that draws in each field of a grid over the canvas. A graphic can join that batch or a later one
    // without disappearing behind something that it should cover.
    std::array<int, kColumns * kRows> lastBatch_;
};

}  // namespace engine
