#pragma once
#include "engine/canvas/CanvasDrawing.h"

namespace engine {

class Camera;
class CanvasPicture;
class Graphic;

// The surface on which the graphics below its object are drawn. A canvas inside another canvas is drawn as part of it,
// but can get its own order and let touches through.
class Canvas : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Canvas;
    Canvas();
    ~Canvas() override;

    enum class Mode {
        Screen,  // over everything else; its positions in the world are pixels from the screen's lower left corner
        Camera,  // on a plane in front of its camera; fills the camera's picture
        World,   // at its object's place in the scene, such as a bar above a unit
    };
    Mode GetMode() const;     // mode of the outermost canvas around this one; Screen if mode Camera lacks a camera
    void SetMode(Mode mode);  // a change to World moves the canvas to its parent's place

    // Sets the size for which the canvas was designed. On the screen and in front of a camera, the canvas is scaled so
    // that the design fits.
    void SetReferenceSize(Vector2 size);
    // Returns which side of the reference size is fitted: 0 means the width, 1 the height, values in between a blend.
    // By default this is the side that leaves the whole design visible.
    float Match() const;
    void SetMatch(float match);
    float ScaleFactor() const;  // screen pixels for one canvas unit; 1 in mode World

    // Canvases with a higher order lie over the others. A canvas inside another canvas is ordered by its place in the
    // tree until it gets an order of its own.
    int Order() const;
    void SetOrder(int order);
    bool HasOwnOrder() const;

    bool CatchesTouches() const { return catchesTouches_; }
    void SetCatchesTouches(bool catches) { catchesTouches_ = catches; }

    // Returns the camera that sees the canvas; empty for a canvas on the screen. The main camera sees canvases in the
    // world that have no camera of their own.
    Handle<Camera> GetCamera() const;
    void SetCamera(Handle<Camera> camera, float distance = 100);

    Handle<Canvas> Outermost() const;

    // Returns the line of sight through a point of the screen; nothing when no camera sees the canvas.
    std::optional<Ray> RayThrough(Vector2 screenPoint) const;
    static Ray ScreenRay(Vector2 screenPoint);  // ray for canvases in mode Screen, which need no camera

    // Returns all graphics that catch a touch at this point of the screen, the topmost first.
    static std::vector<Handle<Graphic>> GraphicsAt(Vector2 screenPoint);
    static Handle<Graphic> GraphicAt(Vector2 screenPoint);  // the topmost graphic at this point
    // Returns the graphics of this canvas that catch a touch at this point of the screen, the topmost first.
    std::vector<Handle<Graphic>> OwnGraphicsAt(Vector2 screenPoint);

    // Updates layout and meshes of all canvases at once instead of before the next drawing.
    static void UpdateAll();

    // For the renderer: returns the canvases that are drawn on their own, the lowest first. A canvas without its own
    // order is drawn as part of the canvas around it.
    static std::vector<Handle<Canvas>> InDrawingOrder();
    const CanvasOutput& Output() const;
    Matrix DrawingToWorld() const;  // returns the matrix that converts the vertices of Output() to the world

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    BOUND(Canvas)
    friend class CanvasUpdate;
    friend class UIRect;

    void ContentChanged();
    CanvasPicture& Picture() const;
    Vector2 PixelSize() const;  // size in pixels of the screen or, in mode Camera, of the camera's picture
    void FitScreen();
    void FitCamera();

    Mode mode_ = Mode::Screen;
    Vector2 referenceSize_{1920, 1080};
    float match_ = -1;
    int order_ = 0;
    bool ownOrder_ = false;
    bool catchesTouches_ = true;
    Handle<Camera> camera_;
    float cameraDistance_ = 100;

    mutable std::unique_ptr<CanvasPicture> picture_;
};

}  // namespace engine
