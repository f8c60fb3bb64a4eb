#pragma once
#include "engine/render/DrawList.h"
#include "engine/render/gl/Brush.h"
#include "engine/render/gl/DeviceMesh.h"
#include "engine/render/gl/SceneLights.h"
#include "engine/render/gl/ShapeBuffer.h"

namespace engine {

class Camera;

// Draws what a camera sees.
class ScenePainter {
public:
    void Draw(const Camera& camera, const Framebuffer& picture);

private:
    struct Pass;  // data that is needed while one picture is drawn

    void Collect(Pass& pass);
    void Arrange(Pass& pass);
    void CastShadows(Pass& pass);
    void Clear(const Pass& pass);
    void DrawSolid(Pass& pass);
    void DrawSky(Pass& pass);
    void UploadSeeThrough(const Pass& pass);
    void DrawSeeThrough(Pass& pass);
    void Take(Pass& pass, const DrawList::MeshItem& item);

    InstanceBuffer instances_;
    ShapeBuffer shapes_;
};

}  // namespace engine
