/*
 * Turns the graphics below a canvas into one vertex buffer, one index buffer and a list of
 * batches, and finds the graphics under a touch. An update collects items from back to front,
 * builds changed meshes, refreshes opacities and clips, writes changed vertices, and then plans
 * batches and indices. Items refer to groups and clips by index; parents stand before their
 * children in these lists, so that one forward pass can refresh them. Clearing `isCollected_`
 * makes the next update or touch search collect again, and clearing `hasRoom_` makes the next
 * update lay out the vertices again.
 */
#include "engine/canvas/CanvasPicture.h"

#include <cstring>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Mask.h"
#include "engine/canvas/Mirror.h"
#include "engine/canvas/UIRect.h"

namespace engine {

namespace {

// Maximum number of rounds in which changed meshes are built, because building one may add or remove graphics. The
// remaining meshes wait for the next frame.
constexpr int kMaxRounds = 8;
// Spare vertices behind each larger mesh. Texts often change their length, and without spare room all later vertices
// would have to move.
constexpr uint32_t kSpareVertices = 32;
// A plain colour over the whole canvas counts as a veil if it has at least this opacity and is not fully opaque. The
// scene behind a veil is drawn less often.
constexpr float kVeilOpacity = 0.6f;

const SceneObject& ObjectOf(const Canvas& canvas) { return canvas.Owner(); }

}  // namespace

void CanvasPicture::Update() {
    space_ = canvas_.GetMode() == Canvas::Mode::Screen ? nullptr : &canvas_.Outermost()->Owner();
    // Must come before BuildMeshes, so that graphics made for pixels are rebuilt for the new scale
    // in the same update.
    FollowScale();
    BuildMeshes();
    RefreshGroups();
    // RefreshClips stands first because `||` would otherwise skip it whenever room is lacking.
    // `hasRoom_` is read here because MakeRoom sets it to true.
    bool changed = RefreshClips() || !hasRoom_;
    if (!hasRoom_) MakeRoom();
    for (Item& item : items_) changed |= Refresh(item);
    if (!changed) return;
    WriteIndices(PlanBatches());
    // One counter serves all canvases, which keeps versions distinct between them. The first
    // version given out is 1, so it differs from the 0 of an output that was never filled.
    static uint32_t versions = 0;
    output_.version = ++versions;
}

void CanvasPicture::FollowScale() {
    const float scale = canvas_.ScaleFactor();
    if (std::exchange(scale_, scale) == scale) return;
    for (const auto& graphic : ObjectOf(canvas_).GetComponentsInChildren<Graphic>(true))
        if (graphic->IsMadeForPixels()) graphic->MeshChanged();
}

// ---- Collecting graphics ----

void CanvasPicture::Collect() {
    isCollected_ = true;
    // New items have no place in the vertex buffer yet. This also makes the update count as a
    // change when the last graphic has gone and no item is left to report one.
    hasRoom_ = false;
    items_.clear();
    groups_.clear();
    clips_.clear();
    CollectFrom(ObjectOf(canvas_), {&canvas_});
}

// `around` is a copy, so what an object adds to it reaches its own graphics and its children, but
// not its siblings.
void CanvasPicture::CollectFrom(const SceneObject& object, Surroundings around) {
    const UIRect* rect = object.Rect();
    const Component* mask = nullptr;
    for (const Component* component : object.Components()) {
        const CanvasRole role = component->GetClass()->canvasRole;
        if (role == CanvasRole::Canvas && component != &canvas_) {
            const auto& inner = static_cast<const Canvas&>(*component);
            // Skips inner canvases with an order of their own, because they draw their content themselves, and inactive
            // ones.
            if (!inner.IsActive() || inner.HasOwnOrder()) return;
            around.canvas = &inner;
        }
        if (!component->IsActive()) continue;
        if (role == CanvasRole::Group) {
            groups_.push_back({static_cast<const CanvasGroup*>(component), around.group, 1});
            around.group = static_cast<int>(groups_.size()) - 1;
        }
        if (role == CanvasRole::Mask) mask = component;
    }

    // Graphics are added in a second loop, because a group or mask may come after them in the list
    // of components and must still affect them. Of several graphics, the last active one becomes
    // the shape of a Mask.
    Graphic* shape = nullptr;
    const auto* shapeMask = dynamic_cast<const Mask*>(mask);
    for (Component* component : object.Components()) {
        if (component->GetClass()->canvasRole != CanvasRole::Graphic || !component->IsActive() || !rect) continue;
        shape = static_cast<Graphic*>(component);
        AddItem(*shape, around, MaskStep::None, !shapeMask || shapeMask->ShowsGraphic());
    }

    // A mask affects only the children. Graphics on the mask's own object keep `around`.
    Surroundings inside = around;
    if (mask && rect) {
        clips_.push_back({rect, dynamic_cast<const RectMask*>(mask), around.clip});
        inside.clip = static_cast<int>(clips_.size()) - 1;
    }
    // Without a graphic, a Mask has no shape to draw into the stencil buffer, and only its
    // rectangle limits the children.
    if (!shape) shapeMask = nullptr;
    if (shapeMask) {
        AddItem(*shape, around, MaskStep::Enter);
        ++inside.maskDepth;
    }
    for (const SceneObject* child : object.Children())
        if (child->IsActive()) CollectFrom(*child, inside);
    if (shapeMask) {
        Surroundings leaving = around;
        // Enter has already raised the count when Leave is drawn. For an outermost mask, Enter has
        // depth 0, while the children and Leave have depth 1.
        leaving.maskDepth = inside.maskDepth;
        AddItem(*shape, leaving, MaskStep::Leave);
    }
}

void CanvasPicture::AddItem(Graphic& graphic, const Surroundings& around, MaskStep step, bool isDrawn) {
    items_.push_back({&graphic, graphic.Owner().Rect(), around, step, isDrawn});
}

// ---- Touches ----

void CanvasPicture::FindAt(Vector2 screenPoint, std::vector<Handle<Graphic>>& found) {
    const auto ray = canvas_.RayThrough(screenPoint);
    if (!ray) return;
    if (!isCollected_) Collect();
    const auto parent = ObjectOf(canvas_).Parent();
    // Covers the groups above the canvas. Those on its object and below are in `groups_` and are
    // checked for each item.
    const bool outside = !parent || CanvasGroup::StateOf(*parent).catchesTouches;
    // `IsHit` may change the canvas. `isCollected_` is then false, and the search ends, because the remaining items are
    // out of date.
    for (size_t i = items_.size(); i-- > 0 && isCollected_;) {
        // Items are stored from back to front, so walking backwards finds the topmost graphic
        // first.
        const Item& item = items_[i];
        if (!CatchesTouches(item, outside)) continue;
        const auto point = item.rect->LocalPointOn(*ray);
        if (!point || !item.graphic->TouchArea().Contains(*point) || !IsInsideClips(item.around.clip, *ray)) continue;
        const Handle graphic(item.graphic);
        Guarded(*graphic, "a touch", [&] {
            if (graphic->IsHit(screenPoint)) found.push_back(graphic);
        });
    }
}

// Excludes mask steps, because the shape of a Mask has up to three items and would be found
// repeatedly. Groups are asked from the nearest outwards; one that ignores its parents ends the
// walk, so that groups outside the canvas don't count either.
bool CanvasPicture::CatchesTouches(const Item& item, bool outside) const {
    if (item.maskStep != MaskStep::None || !item.graphic->CatchesTouches() || !item.around.canvas->CatchesTouches())
        return false;
    for (int i = item.around.group; i != kNone; i = groups_[i].parent) {
        if (!groups_[i].group->CatchesTouches()) return false;
        if (groups_[i].group->IgnoresParents()) return true;
    }
    return outside;
}

// Tests the ray in the local space of each rectangle, so the result is exact even for a turned
// mask, unlike the upright areas used for drawing. The picture of a Mask plays no part.
bool CanvasPicture::IsInsideClips(int clip, const Ray& ray) const {
    for (; clip != kNone; clip = clips_[clip].parent) {
        const auto point = clips_[clip].rect->LocalPointOn(ray);
        if (!point || !clips_[clip].rect->LocalRect().Contains(*point)) return false;
    }
    return true;
}

// ---- Vertices ----

void CanvasPicture::BuildMeshes() {
    for (int round = 0; round < kMaxRounds; ++round) {
        if (!isCollected_) Collect();
        // Stops as soon as a build makes the collection out of date, since the list may then lack
        // graphics or hold removed ones. The next round collects first.
        for (size_t i = 0; i < items_.size() && isCollected_; ++i) {
            Graphic& graphic = *items_[i].graphic;
            if (!graphic.meshChanged_) continue;
            graphic.Build();
            // Only a mesh that outgrows its room forces a new layout. A text of 20 vertices has
            // room for 52 and stays in place up to that number.
            if (isCollected_ && graphic.mesh_.vertices.size() > items_[i].vertexRoom) hasRoom_ = false;
        }
        if (isCollected_) return;
    }
}

void CanvasPicture::RefreshGroups() {
    const auto parent = ObjectOf(canvas_).Parent();
    outsideAlpha_ = parent ? CanvasGroup::StateOf(*parent).alpha : 1;
    for (Group& group : groups_) {
        const float above = group.parent == kNone ? outsideAlpha_ : groups_[group.parent].alpha;
        // With 0.8 outside the canvas, a group of 0.5 gets 0.4, and another 0.5 inside it gets
        // 0.2, or 0.5 if it ignores its parents.
        group.alpha = group.group->Alpha() * (group.group->IgnoresParents() ? 1 : above);
    }
}

bool CanvasPicture::RefreshClips() {
    bool changed = false;
    for (Clip& clip : clips_) {
        if (clip.rectVersion != clip.rect->Version()) clip.own = AreaOf(*clip.rect);
        clip.rectVersion = clip.rect->Version();
        const Rect area = clip.parent == kNone ? clip.own : clip.own.Intersect(clips_[clip.parent].area);
        Rect fadeArea = clip.own;
        // Converts the fade from the rectangle's units to drawing space. If a rectangle 200 units
        // wide covers 400 there, a fade of 10 becomes 20. The lower limit of 1 avoids a division
        // by zero.
        Vector4 fade =
            clip.fading ? clip.fading->Fade() * (clip.own.width / std::max(clip.rect->Width(), 1.0f)) : Vector4(0);
        // A mirrored rectangle shows its left side on the right, so the fades of these two edges
        // change places.
        if (fade.x != fade.z && Mirror::Holds(*clip.rect)) std::swap(fade.x, fade.z);
        // A mask without a fade takes over that of its parent, which in turn may have come from
        // further up.
        if (fade == Vector4(0) && clip.parent != kNone) {
            fadeArea = clips_[clip.parent].fadeArea;
            fade = clips_[clip.parent].fade;
        }
        changed |= area != clip.area || fade != clip.fade || (fade != Vector4(0) && fadeArea != clip.fadeArea);
        clip.area = area;
        clip.fadeArea = fadeArea;
        clip.fade = fade;
    }
    return changed;
}

// Gives each item a fixed range of vertices. Meshes of 4, 20 and 4 vertices start at 0, 4 and 56,
// and the buffer holds 60. Meshes of up to 4 vertices get no spare room.
void CanvasPicture::MakeRoom() {
    hasRoom_ = true;
    uint32_t next = 0;
    for (Item& item : items_) {
        const auto count = static_cast<uint32_t>(item.graphic->mesh_.vertices.size());
        item.firstVertex = next;
        item.vertexRoom = count > 4 ? count + kSpareVertices : count;
        next += item.vertexRoom;
        // With a version of 0, `Refresh` writes all vertices of the graphic again.
        item.rectVersion = 0;
        // Makes PlanBatches see a change for each item that is shown, because its indices contain
        // `firstVertex` and must be written again.
        item.batch = kNone;
    }
    output_.vertices.resize(next);
}

// Writes a graphic's changes to the output. Returns whether they are visible.
bool CanvasPicture::Refresh(Item& item) {
    const Graphic& graphic = *item.graphic;
    const float alpha = item.around.group == kNone ? outsideAlpha_ : groups_[item.around.group].alpha;
    const Color tint = graphic.tint_.WithAlpha(graphic.tint_.a * alpha);
    const bool isRebuilt = item.meshVersion != graphic.meshVersion_, hasOtherLook = item.material != graphic.material_;
    if (!isRebuilt && !hasOtherLook && item.rectVersion == item.rect->Version() && item.tint == tint) return false;
    if (isRebuilt) item.texture = graphic.builtTexture_;
    item.isRebuilt |= isRebuilt;
    item.meshVersion = graphic.meshVersion_;
    item.material = graphic.material_;
    item.rectVersion = item.rect->Version();
    item.tint = tint;
    // WriteVertices comes first so that it runs in any case. A rebuilt mesh or another material
    // counts as a change even with equal vertices, since indices, texture or batch may differ.
    return WriteVertices(item) || isRebuilt || hasOtherLook;
}

bool CanvasPicture::WriteVertices(Item& item) {
    const Matrix toDrawing = ToDrawing(item.rect->Owner());
    Vector3 right(toDrawing[0]), origin(toDrawing[3]);
    const Vector3 up(toDrawing[1]), forward(toDrawing[2]);
    // Mirrors around the middle of the rectangle, by turning the x axis round and moving the
    // origin. In a rectangle from 10 to 50, a vertex at x = 10 lands at 60 - 10 = 50.
    if (Mirror::Holds(*item.rect)) {
        const Rect rect = item.rect->LocalRect();
        origin += right * (rect.x + rect.Right());
        right = -right;
    }
    // Aligns texts to whole pixels, but only at rest: a text that turns or grows would otherwise move in small jumps.
    const bool isAtRest = right.y == 0 && std::abs(right.x - scale_) < 1e-4f;
    // Rounding makes sense only without `space_`, where one unit of drawing space is one pixel.
    if (!space_ && isAtRest && item.graphic->IsMadeForPixels()) origin = glm::round(origin);
    // An empty mesh leaves `opacity` at 0. The item then counts as invisible, and IsShown returns
    // before it reads the meaningless bounds.
    Vector2 min(std::numeric_limits<float>::max()), max(std::numeric_limits<float>::lowest());
    float opacity = 0, leastOpacity = 1;
    bool changed = false;
    UIVertex* to = output_.vertices.data() + item.firstVertex;
    for (const UIVertex& from : item.graphic->mesh_.vertices) {
        UIVertex vertex = from;
        vertex.position = origin + right * from.position.x + up * from.position.y + forward * from.position.z;
        // Masks are drawn without their colours, because their shape depends only on the picture.
        vertex.color = item.maskStep == MaskStep::None ? from.color * item.tint : Color();
        opacity = std::max(opacity, vertex.color.a);
        leastOpacity = std::min(leastOpacity, vertex.color.a);
        min = glm::min(min, Vector2(vertex.position));
        max = glm::max(max, Vector2(vertex.position));
        changed |= std::memcmp(to, &vertex, sizeof vertex) != 0;
        *to++ = vertex;
    }
    item.isVisible = opacity > 0;
    item.leastOpacity = leastOpacity;
    item.bounds = {min.x, min.y, max.x - min.x, max.y - min.y};
    return changed;
}

Matrix CanvasPicture::ToDrawing(const SceneObject& object) const {
    // ToWorld must be called even if its result isn't used: an object reports its next movement only after this call.
    const Matrix& toWorld = object.ToWorld();
    if (!space_) return toWorld;
    // Multiplies the matrices of all objects from the graphic up to the canvas instead of converting back from the
    // world. Otherwise rounding would make graphics tremble while the canvas moves.
    Matrix toSpace(1);
    // Matrices further up are multiplied from the left, so a vertex passes through the nearest
    // object first. The object of the canvas itself yields the identity matrix.
    for (Handle<SceneObject> at = const_cast<SceneObject*>(&object); at && at.Get() != space_; at = at->Parent())
        toSpace = at->ToParent() * toSpace;
    return toSpace;
}

// Returns the upright box around the four corners, which is larger than a turned rectangle: a
// square of 100 turned by 45 degrees gives a width of about 141.
Rect CanvasPicture::AreaOf(const UIRect& rect) const {
    const Matrix toDrawing = ToDrawing(rect.Owner());
    const Rect local = rect.LocalRect();
    Vector2 min(std::numeric_limits<float>::max()), max(std::numeric_limits<float>::lowest());
    for (const float x : {local.x, local.Right()})
        for (const float y : {local.y, local.Top()}) {
            const Vector2 corner(toDrawing * Vector4(x, y, 0, 1));
            min = glm::min(min, corner);
            max = glm::max(max, corner);
        }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

// ---- Batches ----

bool CanvasPicture::IsShown(const Item& item) const {
    if (!item.isDrawn || !item.isVisible) return false;
    if (item.around.clip == kNone) return true;
    const Rect& clip = clips_[item.around.clip].area;
    // The Enter and Leave items of a mask have the same bounds and clip, so both are drawn or both
    // left out, and the count in the stencil buffer stays balanced.
    return item.bounds.x < clip.Right() && item.bounds.Right() > clip.x && item.bounds.y < clip.Top() &&
           item.bounds.Top() > clip.y;
}

// Assigns each visible graphic to a batch. Returns whether the whole index buffer has to be written again.
bool CanvasPicture::PlanBatches() {
    // Uses the outermost canvas even for an inner one with its own order, because the vertices of
    // both are in the same drawing space.
    const Rect whole = AreaOf(*canvas_.Outermost()->Owner().Rect());
    output_.batches.clear();
    output_.veil = 0;
    lastBatch_.fill(0);
    int lowest = 0;
    bool changed = false;
    for (Item& item : items_) {
        const auto count = IsShown(item) ? static_cast<uint32_t>(item.graphic->mesh_.indices.size()) : 0;
        const int batch = count > 0 ? BatchFor(item, whole, lowest) : kNone;
        if (batch != kNone && IsVeil(item, whole)) output_.veil = item.leastOpacity;
        if (batch != kNone) output_.batches[batch].indexCount += count;
        // Later graphics can't join the batches up to here, because graphics inside and outside of a mask must not
        // share a batch.
        if (item.maskStep != MaskStep::None) lowest = static_cast<int>(output_.batches.size());
        // If no item changes its batch or its number of indices, all runs keep their positions,
        // and WriteIndices needs to replace only those of rebuilt meshes.
        changed |= batch != item.batch || count != item.indexCount;
        item.batch = batch;
        item.indexCount = count;
    }
    // Places the batches one behind the other: with 6, 30 and 6 indices they start at 0, 6 and 36.
    uint32_t next = 0;
    for (CanvasBatch& batch : output_.batches) {
        batch.firstIndex = next;
        next += batch.indexCount;
    }
    // Comparing the size catches the case that items have disappeared and none of the remaining
    // ones reports a change, for example when the list is empty.
    return changed || next != output_.indices.size();
}

bool CanvasPicture::IsVeil(const Item& item, const Rect& whole) {
    const bool isPlain = !item.texture && !item.material && item.graphic->mesh_.vertices.size() == 4 &&
                         item.maskStep == MaskStep::None && item.around.maskDepth == 0 && item.around.clip == kNone;
    // An opaque colour doesn't count as a veil, because a scene may be getting ready behind it, for example while the
    // game loads.
    if (!isPlain || item.leastOpacity < kVeilOpacity || item.leastOpacity == 1) return false;
    const Rect covered = item.bounds.Intersect(whole);
    // Tolerates a gap of less than one unit, so rounding doesn't prevent a veil. For 1920 by 1080,
    // more than 1919 by 1079 must be covered.
    return covered.width > whole.width - 1 && covered.height > whole.height - 1;
}

// Finds the earliest batch that the item can join without slipping below something it should
// cover. If A and C share a texture and B has another, C joins A's batch when it lies apart from
// B, but needs a later one when it touches B's fields. Graphics in the same field count as
// overlapping even if they don't touch.
int CanvasPicture::BatchFor(const Item& item, const Rect& whole, int lowest) {
    // Maps a position to a column or row: 960 of 1920 gives 0.5 * 48 = 24. The limit of 0.999
    // keeps the far edge in the last field, 47, and positions outside the canvas fall into the
    // fields at its border.
    const auto field = [](float place, float start, float size, int fields) {
        return static_cast<int>(std::clamp((place - start) / size, 0.0f, 0.999f) * static_cast<float>(fields));
    };
    const int left = field(item.bounds.x, whole.x, whole.width, kColumns);
    const int right = field(item.bounds.Right(), whole.x, whole.width, kColumns);
    const int bottom = field(item.bounds.y, whole.y, whole.height, kRows);
    const int top = field(item.bounds.Top(), whole.y, whole.height, kRows);
    for (int row = bottom; row <= top; ++row)
        for (int column = left; column <= right; ++column)
            lowest = std::max(lowest, lastBatch_[row * kColumns + column]);

    CanvasBatch wanted = NewBatch(item);
    const auto count = static_cast<int>(output_.batches.size());
    const auto fits = [&](const CanvasBatch& batch) {
        return batch.texture == wanted.texture && batch.material == wanted.material && batch.clip == wanted.clip &&
               batch.isClipped == wanted.isClipped && batch.fade == wanted.fade && batch.fadeArea == wanted.fadeArea &&
               batch.maskDepth == wanted.maskDepth && batch.maskStep == MaskStep::None;
    };
    // A mask step starts its search at the end of the list and so gets a batch of its own.
    int batch = item.maskStep == MaskStep::None ? lowest : count;
    while (batch < count && !fits(output_.batches[batch])) ++batch;
    if (batch == count) output_.batches.push_back(std::move(wanted));

    // Plain assignment can't lower a field's value, because the chosen batch is at least as high
    // as the highest found in these fields.
    for (int row = bottom; row <= top; ++row)
        for (int column = left; column <= right; ++column) lastBatch_[row * kColumns + column] = batch;
    return batch;
}

CanvasBatch CanvasPicture::NewBatch(const Item& item) const {
    CanvasBatch batch;
    batch.texture = item.texture;
    batch.material = item.material;
    batch.isClipped = item.around.clip != kNone;
    if (batch.isClipped) {
        const Clip& clip = clips_[item.around.clip];
        batch.clip = clip.area;
        batch.fade = clip.fade;
        // Without a fade the area stays at its default, so that a difference in an unused value
        // doesn't keep graphics from sharing a batch.
        if (batch.fade != Vector4(0)) batch.fadeArea = clip.fadeArea;
    }
    batch.maskDepth = item.around.maskDepth;
    batch.maskStep = item.maskStep;
    return batch;
}

void CanvasPicture::WriteIndices(bool all) {
    if (all) {
        auto& next = nextIndices_;
        next.clear();
        for (const CanvasBatch& batch : output_.batches) next.push_back(batch.firstIndex);
        uint32_t count = 0;
        for (Item& item : items_) {
            if (item.batch == kNone) continue;
            // Items of a batch take consecutive runs in their order from back to front, so later
            // graphics cover earlier ones within a batch too. In a batch starting at 0, items with
            // 6 and 12 indices start at 0 and 6.
            item.firstIndex = next[item.batch];
            next[item.batch] += item.indexCount;
            count += item.indexCount;
        }
        output_.indices.resize(count);
    }
    for (Item& item : items_) {
        // A mesh counts its indices from its own first vertex, so `firstVertex` is added. When not
        // everything is written, a rebuilt mesh has kept its number of indices and exactly fills
        // its old run.
        if (item.batch != kNone && (all || item.isRebuilt))
            std::transform(item.graphic->mesh_.indices.begin(), item.graphic->mesh_.indices.end(),
                           output_.indices.begin() + item.firstIndex,
                           [&](uint32_t index) { return index + item.firstVertex; });
        // Cleared for hidden items too: when one appears, its batch changes from `kNone`, which
        // causes all indices to be written.
        item.isRebuilt = false;
    }
}

}  // namespace engine
