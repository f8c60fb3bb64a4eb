#pragma once
#include "engine/canvas/CanvasDrawing.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"

namespace engine {

class Mask;
class RectMask;

// What one canvas shows: the graphics below it in the order in which they lie over one another, and their
// meshes put together into batches. Only what has changed since the last time is done again.
class CanvasPicture {
public:
    explicit CanvasPicture(Canvas& canvas) : canvas_(canvas) {}

    void ContentChanged() { isCollected_ = false; }
    void Update();
    const CanvasOutput& Output() const { return output_; }
    // Adds the graphics that a touch at this point of the screen hits, the topmost first.
    void FindAt(Vector2 screenPoint, std::vector<Handle<Graphic>>& found);

private:
    static constexpr int kNone = -1;

    struct Group {
        const CanvasGroup* group;
        int parent;
        float alpha;
    };
    // A part of the canvas outside of which nothing is drawn; it lies within its parent's.
    struct Clip {
        const UIRect* rect;
        const RectMask* fading;  // nothing for a mask of another shape
        int parent;
        uint32_t rectVersion = 0;
        Rect own, area;
        Rect fadeArea;  // its own, or the one that it lies in
        Vector4 fade{0};
    };
    // What holds for an object and all below it.
    struct Surroundings {
        const Canvas* canvas;  // the nearest
        int group = kNone, clip = kNone, maskDepth = 0;
    };
    struct Item {
        Graphic* graphic;
        const UIRect* rect;
        Surroundings around;
        MaskStep maskStep = MaskStep::None;
        bool isDrawn = true;

        // As it stands in the output.
        uint32_t rectVersion = 0, meshVersion = 0;
        Color tint{0, 0, 0, 0};
        Ref<Texture> texture;
        Ref<Material> material;
        uint32_t firstVertex = 0, vertexRoom = 0;
        uint32_t firstIndex = 0, indexCount = 0;
        bool isRebuilt = true, isVisible = false;
        float leastOpacity = 0;  // of its corners
        Rect bounds;
        int batch = kNone;
    };

    // Who is there.
    void Collect();
    void CollectFrom(const SceneObject& object, Surroundings around);
    void AddItem(Graphic& graphic, const Surroundings& around, MaskStep step = MaskStep::None, bool isDrawn = true);
    bool CatchesTouches(const Item& item, bool outside) const;
    bool IsInsideClips(int clip, const Ray& ray) const;

    // Their vertices.
    void FollowScale();
    void BuildMeshes();
    void RefreshGroups();
    bool RefreshClips();
    void MakeRoom();
    bool Refresh(Item& item);
    bool WriteVertices(Item& item);
    Matrix ToDrawing(const SceneObject& object) const;
    Rect AreaOf(const UIRect& rect) const;

    // Their batches.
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
    std::vector<uint32_t> nextIndices_;   // of each batch, while they are written
    float outsideAlpha_ = 1;              // of the groups around this canvas
    const SceneObject* space_ = nullptr;  // whose space is drawn in; nothing for the world's, that is the screen's
    float scale_ = 0;                     // screen pixels for one unit

    // The picture is divided into fields. For each of them: the last batch that draws there. A graphic can
    // join any batch from that one on without coming to lie under something that it should cover.
    static constexpr int kColumns = 48, kRows = 27;
    std::array<int, kColumns * kRows> lastBatch_;
};

}  // namespace engine
