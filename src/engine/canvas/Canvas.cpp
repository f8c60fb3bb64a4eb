/*
 * Fits canvases to the screen or to a camera's picture, sorts them for drawing and finds the
 * graphics at a point. In the Layout phase of each frame, UpdateAll fits the camera canvases,
 * rebuilds the marked layouts and then updates the pictures of canvases with their own order. A
 * nested canvas takes its mode, camera and scale from the outermost one. Enabling and disabling
 * maintain the list of active canvases, while OnCreate and OnDestroy tie a canvas to its rectangle
 * and to screen size changes.
 */
#include "engine/canvas/Canvas.h"

#include <glm/geometric.hpp>

#include "engine/Engine.h"
#include "engine/canvas/CanvasPicture.h"
#include "engine/canvas/UIRect.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"

namespace engine {

BIND(Canvas, mode_, referenceSize_, match_, order_, ownOrder_, catchesTouches_, camera_, cameraDistance_)

// Updates all active canvases once a frame.
class CanvasUpdate : public Module {
public:
    static CanvasUpdate& Current() { return Engine::Get<CanvasUpdate>(); }

    void OnPhase(Phase phase) override {
        if (phase == Phase::Layout) Canvas::UpdateAll();
    }

    // Fills `canvases` with the active canvases that have an order of their own, the lowest first. Canvases on the
    // screen lie above those in the scene.
    void List(std::vector<Handle<Canvas>>& canvases) const {
        canvases.clear();
        const auto liesBelow = [](const Handle<Canvas>& a, const Handle<Canvas>& b) {
            // The mode counts before the order, as false sorts before true: a screen canvas of
            // order 0 lies above a camera canvas of order 100.
            const auto key = [](const Canvas& canvas) {
                return std::pair(canvas.GetMode() == Canvas::Mode::Screen, canvas.order_);
            };
            return key(*a) < key(*b);
        };
        // upper_bound inserts behind equal keys, so of two canvases with the same order the one
        // enabled later lies on top.
        for (Canvas* canvas : active)
            if (canvas->HasOwnOrder())
                canvases.insert(std::upper_bound(canvases.begin(), canvases.end(), Handle(canvas), liesBelow), canvas);
    }

    std::vector<Canvas*> active;
    std::vector<Handle<Canvas>> updated;  // the canvases of the current update; kept between frames to reuse its memory
    bool isRunning = false;
};

Canvas::Canvas() = default;
Canvas::~Canvas() = default;

void Canvas::OnCreate() {
    // Set until OnDestroy, so that Outermost also finds this canvas while it is disabled.
    Owner().Rect()->canvas_ = this;
    Screen::OnResized().Add(this, &Canvas::FitScreen);
    FitScreen();
}

void Canvas::OnEnable() { CanvasUpdate::Current().active.push_back(this); }
void Canvas::OnDisable() { std::erase(CanvasUpdate::Current().active, this); }

void Canvas::OnDestroy() {
    Owner().Rect()->canvas_ = nullptr;
    Screen::OnResized().Remove(this, &Canvas::FitScreen);
}

// ---- Mode and camera ----

Handle<Canvas> Canvas::Outermost() const {
    // The walk goes on to the top of the hierarchy, because the last canvas found is the
    // outermost.
    const Canvas* outermost = this;
    for (auto object = Owner().Parent(); object; object = object->Parent())
        if (const UIRect* rect = object->Rect(); rect && rect->canvas_) outermost = rect->canvas_;
    return const_cast<Canvas*>(outermost);
}

Canvas::Mode Canvas::GetMode() const {
    const auto outermost = Outermost();
    // Without its camera, a camera canvas counts as a screen canvas. Code that has seen
    // Mode::Camera here can therefore use the outermost canvas's camera without a check.
    return outermost->mode_ == Mode::Camera && !outermost->camera_ ? Mode::Screen : outermost->mode_;
}

void Canvas::SetMode(Mode mode) {
    if (mode_ == mode) return;
    mode_ = mode;
    // A canvas in the world no longer needs the position and scale that fitted it to the screen.
    if (mode == Mode::World) {
        Owner().SetLocalPosition(Vector3(0));
        Owner().SetLocalScale(Vector3(1));
    }
    FitScreen();
    ContentChanged();
}

Handle<Camera> Canvas::GetCamera() const {
    const Mode mode = GetMode();
    if (mode == Mode::Screen) return nullptr;
    const auto own = Outermost()->camera_;
    // Only a world canvas falls back to the main camera.
    return own || mode == Mode::Camera ? own : Camera::Main();
}

void Canvas::SetCamera(Handle<Camera> camera, float distance) {
    camera_ = std::move(camera);
    cameraDistance_ = distance;
    FitScreen();
    ContentChanged();
}

Ray Canvas::ScreenRay(Vector2 screenPoint) {
    // Screen canvases are drawn in pixels, so the ray starts at the pixel itself, far back on the
    // z axis, and runs straight along it.
    constexpr float kBehindEverything = -1e6f;
    return {Vector3(screenPoint, kBehindEverything), {0, 0, 1}};
}

std::optional<Ray> Canvas::RayThrough(Vector2 screenPoint) const {
    if (GetMode() == Mode::Screen) return ScreenRay(screenPoint);
    const auto camera = GetCamera();
    return camera ? std::optional(camera->ScreenRay(screenPoint)) : std::nullopt;
}

// ---- Fitting the screen ----

void Canvas::SetReferenceSize(Vector2 size) {
    referenceSize_ = size;
    FitScreen();
}

void Canvas::SetMatch(float match) {
    match_ = match;
    FitScreen();
}

Vector2 Canvas::PixelSize() const { return GetMode() == Mode::Camera ? GetCamera()->PixelSize() : Screen::Size(); }

float Canvas::Match() const {
    // A negative match_ picks the smaller scale, so that the whole reference area stays visible.
    // With a reference of 1000 x 500 and 2000 x 2000 pixels, the scales are 2 and 4; Match gives
    // 0, and ScaleFactor 2.
    if (match_ >= 0) return match_;
    const Vector2 scale = PixelSize() / referenceSize_;
    return scale.x < scale.y ? 0 : 1;
}

float Canvas::ScaleFactor() const {
    const auto outermost = Outermost();
    if (outermost.Get() != this) return outermost->ScaleFactor();
    if (GetMode() == Mode::World) return 1;
    // At least one pixel is assumed, because FitScreen divides by the resulting scale.
    const Vector2 scale = glm::max(PixelSize(), Vector2(1)) / referenceSize_;
    // Blends the two scales by their ratio: 2 and 8 with a match of 0.5 give 4, not 5.
    return std::pow(scale.x, 1 - Match()) * std::pow(scale.y, Match());
}

void Canvas::FitScreen() {
    if (GetMode() == Mode::World || Outermost().Get() != this) return;
    UIRect& rect = *Owner().Rect();
    const float scale = ScaleFactor();
    const Vector2 size = PixelSize();
    // The size must be set before FitCamera, which divides by the rectangle's height.
    rect.SetSize(size / scale);
    if (GetMode() == Mode::Camera) return FitCamera();
    Owner().SetLocalScale(Vector3(scale));
    Owner().SetRotation(Quaternion(1, 0, 0, 0));
    // The position is that of the pivot. For 2000 x 1000 pixels and a pivot in the middle it is
    // (1000, 500), which puts a corner of the canvas at the origin.
    Owner().SetPosition({size * rect.Pivot(), 0});
}

// Places the canvas in front of its camera, and scales it so that it fills the camera's picture.
void Canvas::FitCamera() {
    const Camera& camera = *camera_;
    const Vector2 pivot = Owner().Rect()->Pivot();
    // Measures how high the camera's picture is at the canvas's distance. If it is 10 units and
    // the rectangle is 1000 high, the scale is 0.01. The width then fits too, because FitScreen
    // gave the rectangle the proportions of the picture.
    const Vector3 bottom = camera.ViewportToWorld({0.5f, 0, cameraDistance_});
    const Vector3 top = camera.ViewportToWorld({0.5f, 1, cameraDistance_});
    Owner().SetRotation(camera.Owner().Rotation());
    Owner().SetLocalScale(Vector3(glm::distance(bottom, top) / Owner().Rect()->Height()));
    Owner().SetPosition(camera.ViewportToWorld({pivot, cameraDistance_}));
}

// ---- Drawing order ----

bool Canvas::HasOwnOrder() const { return ownOrder_ || Outermost().Get() == this; }

int Canvas::Order() const {
    if (HasOwnOrder()) return order_;
    // The search ends at the outermost canvas at the latest, since that one has its own order.
    return Owner().Parent()->Rect()->GetCanvas()->Order();
}

void Canvas::SetOrder(int order) {
    order_ = order;
    ownOrder_ = true;
    Owner().Rect()->ContentChanged();
}

std::vector<Handle<Canvas>> Canvas::InDrawingOrder() {
    std::vector<Handle<Canvas>> canvases;
    CanvasUpdate::Current().List(canvases);
    return canvases;
}

// ---- Touches ----

std::vector<Handle<Graphic>> Canvas::GraphicsAt(Vector2 screenPoint) {
    std::vector<Handle<Graphic>> found;
    const auto canvases = InDrawingOrder();
    // Runs backwards, so that graphics of the canvases drawn last come first.
    for (size_t i = canvases.size(); i-- > 0;)
        if (canvases[i]) canvases[i]->Picture().FindAt(screenPoint, found);
    return found;
}

Handle<Graphic> Canvas::GraphicAt(Vector2 screenPoint) {
    const auto found = GraphicsAt(screenPoint);
    return found.empty() ? nullptr : found.front();
}

std::vector<Handle<Graphic>> Canvas::OwnGraphicsAt(Vector2 screenPoint) {
    std::vector<Handle<Graphic>> found;
    // A canvas without its own order shares the picture of a canvas above it, so its graphics have
    // to be picked from all those found.
    if (HasOwnOrder()) {
        Picture().FindAt(screenPoint, found);
        return found;
    }
    for (auto& graphic : GraphicsAt(screenPoint))
        if (graphic->Owner().IsInside(Owner())) found.push_back(std::move(graphic));
    return found;
}

// ---- Drawing ----

CanvasPicture& Canvas::Picture() const {
    if (!picture_) picture_ = std::make_unique<CanvasPicture>(const_cast<Canvas&>(*this));
    return *picture_;
}

void Canvas::ContentChanged() {
    // A picture that doesn't exist yet has nothing to refresh, and isn't created just for this.
    if (picture_) picture_->ContentChanged();
}

const CanvasOutput& Canvas::Output() const { return Picture().Output(); }

Matrix Canvas::DrawingToWorld() const { return GetMode() == Mode::Screen ? Matrix(1) : Outermost()->Owner().ToWorld(); }

void Canvas::UpdateAll() {
    CanvasUpdate& update = CanvasUpdate::Current();
    if (update.isRunning) return;  // a graphic can call this function while it builds its mesh
    update.isRunning = true;
    // Fits the canvases to their cameras again, because a camera may have moved or been destroyed.
    for (size_t i = 0; i < update.active.size(); ++i)
        if (update.active[i]->mode_ == Mode::Camera) update.active[i]->FitScreen();
    // Comes after the fitting, which changes the sizes of rectangles, and before the pictures are
    // updated from the finished layout.
    Layout::RebuildMarked();
    update.List(update.updated);
    // Drawing one canvas may destroy a later one, hence the handles and the check.
    for (const auto& canvas : update.updated)
        if (canvas) Guarded(*canvas, "drawing", [&] { canvas->Picture().Update(); });
    update.isRunning = false;
}

}  // namespace engine
