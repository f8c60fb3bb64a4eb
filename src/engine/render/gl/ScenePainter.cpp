/*
 * Draws the picture of one camera. Each picture gets a fresh Pass, which the steps fill and read
 * in turn: visible things are collected and divided, shadows are cast, then solid things, the sky
 * and transparent things are drawn. Solid things are regrouped freely to save draw calls, while
 * transparent ones must keep their sorted order, so only neighbours are merged. Both share one
 * instance buffer, which each of the two steps fills anew before it draws.
 */
#include "engine/render/gl/ScenePainter.h"

#include <epoxy/gl.h>

#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include "engine/canvas/Canvas.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Quality.h"
#include "engine/render/gl/CanvasPainter.h"
#include "engine/render/gl/DeviceMesh.h"
#include "engine/render/gl/GraphicsDevice.h"
#include "engine/render/gl/Program.h"
#include "engine/render/gl/ShadowMap.h"

namespace engine {

namespace {

// Canvases are sorted among the transparent things as if they had a material with this queue.
constexpr int kCanvasQueue = 3000;

// Returns what meshes must have in common to be drawn in one call.
auto LookOf(const DrawList::MeshItem& item) {
    // Take() sets up a whole batch from a single item, so everything that it reads from an item
    // must be compared here. The layer is included because it decides the lights. The queue comes
    // first, so that sorting by look also sorts by queue.
    return std::tuple(item.material->queue, item.material, item.mesh, item.overrides, item.lightmap, item.layer,
                      item.isMirrored);
}

}  // namespace

struct ScenePainter::Pass {
    Pass(const Camera& camera, const Framebuffer& picture)
        : camera(camera), picture(picture), view(View::Of(camera)), list(view), lights(view), brush(picture) {}

    // The kinds of transparent things. Each Layer stands for one of them, by its index in the list of its kind.
    enum class Kind { Mesh, Shape, Canvas };
    struct Layer {
        int order, queue;
        float distance;
        Kind kind;
        size_t index;
    };

    const Camera& camera;
    const Framebuffer& picture;
    // Members are initialized in the order of their declaration, so this must stay above `list`
    // and `lights`, which are built from it. `lights` also keeps a reference to it.
    const View view;
    DrawList list;
    SceneLights lights;
    Brush brush;
    // Stays false until CastShadows() has updated the map and described it to the brush.
    bool hasShadows = false;
    std::vector<Mesh::Box> casters;  // bounds of everything in view that casts shadows
    std::vector<DrawList::MeshItem> solid;
    std::vector<Canvas*> canvases;
    std::vector<Layer> layers;  // in drawing order: by `order`, then by `queue`, then from far to near
};

void ScenePainter::Draw(const Camera& camera, const Framebuffer& picture) {
    Pass pass(camera, picture);
    Collect(pass);
    Arrange(pass);
    CastShadows(pass);

    const Environment& environment = Environment::Current();
    ShaderValues& values = pass.brush.values;
    values.Set("_ViewProjection", pass.view.toClip);
    values.Set("_CameraPosition", Vector4(pass.view.position, 0));
    values.Set("_FogColor", environment.fogColor);
    values.Set("_FogDensity", environment.fogDensity);

    // Updating the shadow map can bind another framebuffer and change the viewport, so the picture
    // is bound only after it, and Clear() then sets the viewport again.
    picture.Bind();
    Clear(pass);
    DrawSolid(pass);
    DrawSky(pass);
    DrawSeeThrough(pass);
    // Clear() turns this test on if the camera fills only a part of the picture. Left on, it would
    // also cut off whatever is drawn next.
    glDisable(GL_SCISSOR_TEST);
}

void ScenePainter::Collect(Pass& pass) {
    for (Renderer* renderer : Renderer::All()) {
        if (!pass.view.Shows(*renderer)) continue;
        const size_t before = pass.list.meshes.size();
        Guarded(*renderer, "drawing", [&] { renderer->Draw(pass.list, pass.view); });
        // A renderer that added only shapes is no caster, because the shadow map draws nothing but
        // meshes.
        if (renderer->castsShadow && pass.list.meshes.size() > before) pass.casters.push_back(renderer->Bounds());
    }
    for (const auto& canvas : Canvas::InDrawingOrder()) {
        const bool isShown = pass.view.layers >> canvas->Owner().Layer() & 1;
        // Canvases in screen mode are left out here, and the others appear only in the picture of
        // their own camera.
        if (isShown && canvas->GetMode() != Canvas::Mode::Screen && canvas->GetCamera().Get() == &pass.camera)
            pass.canvases.push_back(canvas.Get());
    }
}

// Divides everything into solid and transparent things, and sorts the transparent ones in drawing order.
void ScenePainter::Arrange(Pass& pass) {
    auto& meshes = pass.list.meshes;
    const Material* last = nullptr;
    bool isSeeThrough = false;
    for (size_t i = 0; i < meshes.size(); ++i) {
        // After the exchange, `last` is the material of this mesh, and the old one is compared
        // with it. A run of meshes with the same material thus asks the brush only once. The
        // initial null makes the first mesh ask, too.
        if (std::exchange(last, meshes[i].material) != meshes[i].material) isSeeThrough = Brush::IsSeeThrough(*last);
        if (isSeeThrough)
            pass.layers.push_back({meshes[i].order, last->queue, meshes[i].distance, Pass::Kind::Mesh, i});
        else
            pass.solid.push_back(meshes[i]);
    }
    for (size_t i = 0; i < pass.list.shapes.size(); ++i) {
        const auto& shape = pass.list.shapes[i];
        pass.layers.push_back({shape.order, shape.material->queue, shape.distance, Pass::Kind::Shape, i});
    }
    for (size_t i = 0; i < pass.canvases.size(); ++i) {
        // The fourth column of the matrix is the canvas's origin, so the whole canvas is sorted by
        // the distance of this one point.
        const float distance = pass.view.Distance(Vector3(pass.canvases[i]->DrawingToWorld()[3]));
        pass.layers.push_back({pass.canvases[i]->Order(), kCanvasQueue, distance, Pass::Kind::Canvas, i});
    }
    // The negative distance puts far things first: distances 5 and 20 become -5 and -20, so 20 is
    // drawn before 5. Things that are equal in all three values keep the order in which they were
    // added: meshes, shapes, canvases.
    std::ranges::stable_sort(pass.layers, {}, [](const Pass::Layer& layer) {
        return std::tuple(layer.order, layer.queue, -layer.distance);
    });
}

void ScenePainter::CastShadows(Pass& pass) {
    const int pixels = Quality::Current().shadowPixels;
    // ShadowMap::Update() reads the first caster without a check, so it must not be called with an
    // empty list.
    if (pixels == 0 || !pass.lights.HasShadows() || pass.casters.empty()) return;
    ShadowMap& shadows = ShadowMap::Of(pass.camera);
    shadows.Update(pass.casters, pass.view.layers, pass.lights.ToSun(), pixels);
    // This reads the sun's view and the covered area, which are up to date only after Update().
    shadows.Describe(pass.brush.values, pass.view);
    pass.hasShadows = true;
}

void ScenePainter::Clear(const Pass& pass) {
    const Vector2 whole(pass.picture.Width(), pass.picture.Height());
    const Rect& part = pass.camera.viewport;
    // The viewport is given in shares of the picture: x = 0.5 in a picture 1920 pixels wide starts
    // at pixel 960. Fractions of a pixel are cut off.
    const auto left = static_cast<GLint>(part.x * whole.x), bottom = static_cast<GLint>(part.y * whole.y);
    const auto width = static_cast<GLsizei>(part.width * whole.x), height = static_cast<GLsizei>(part.height * whole.y);
    glViewport(left, bottom, width, height);
    // glClear ignores the viewport and is limited only by the scissor test. Without it, a camera
    // with a small viewport would erase the rest of the picture.
    if (part != Rect{0, 0, 1, 1}) {
        glEnable(GL_SCISSOR_TEST);
        glScissor(left, bottom, width, height);
    }
    if (pass.camera.clear == Camera::Clear::Nothing) return;
    // glClear obeys the depth mask, so the old depths would remain if an earlier draw had turned
    // writing off.
    glDepthMask(GL_TRUE);
    glClearStencil(0);
    GLbitfield what = GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
    // With a sky, the color isn't cleared, since DrawSky() paints every pixel that solid things
    // leave free.
    if (pass.camera.clear == Camera::Clear::Color) {
        const Color& color = pass.camera.background;
        // The color is multiplied by its alpha: red 1 with alpha 0.5 is stored as 0.5.
        glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
        what |= GL_COLOR_BUFFER_BIT;
    }
    glClear(what);
}

void ScenePainter::Take(Pass& pass, const DrawList::MeshItem& item) {
    const SceneLights::Set& lights = pass.lights.On(item.layer);
    uint32_t features = 0;
    if (Environment::Current().hasFog) features |= kFog;
    if (lights.hasOthers) features |= kLights;
    // The map is drawn from the view's sun, so it says nothing about layers that are lit by a
    // different one.
    if (pass.hasShadows && lights.isInSun) features |= kShadows;
    if (!item.mesh->patterns.empty()) features |= kPatterned;

    Ref<Texture> lightmap;
    const auto& lightmaps = Environment::Current().lightmaps;
    // An index that is negative or past the end means that the item has no lightmap.
    if (item.lightmap >= 0 && item.lightmap < static_cast<int>(lightmaps.size()))
        lightmap = lightmaps[item.lightmap].color;
    if (lightmap) features |= kLightmap;
    // This is set even if there is no lightmap, so that the one of the previous batch doesn't
    // linger.
    pass.brush.values.Set("_Lightmap", lightmap);
    pass.brush.Take({.material = *item.material,
                     .overrides = item.overrides,
                     .lights = &lights.values,
                     .features = features,
                     .isMirrored = item.isMirrored});
}

void ScenePainter::DrawSolid(Pass& pass) {
    // Equal looks become neighbours, and within a look the nearest item comes first, so the first
    // item of a batch gives its smallest distance.
    std::ranges::sort(pass.solid, [](const auto& a, const auto& b) {
        const auto lookOfA = LookOf(a), lookOfB = LookOf(b);
        return lookOfA != lookOfB ? lookOfA < lookOfB : a.distance < b.distance;
    });
    std::vector<MeshInstance> instances;
    instances.reserve(pass.solid.size());
    // The instances follow the sorted order of `solid`, so that a batch's range is valid in both
    // lists. Don't reorder `solid` after this.
    for (const auto& item : pass.solid) instances.push_back({item.place, item.tint, item.lightmapPlace});

    struct Batch {
        size_t first, count;
        float distance;
    };
    std::vector<Batch> batches;
    for (size_t first = 0, end; first < pass.solid.size(); first = end) {
        // Extends the batch up to the first different look: looks A, A, B give the batches {0, 2}
        // and {2, 1}.
        for (end = first + 1; end < pass.solid.size() && LookOf(pass.solid[end]) == LookOf(pass.solid[first]);) ++end;
        // Large things such as the ground are drawn last, because nearer things hide most of their area.
        batches.push_back({first, end - first, pass.solid[first].distance + pass.solid[first].size});
    }
    // Only the batches move here, not the instances. Within a queue, ground at distance 2 with
    // size 100 counts as 102 and comes after a crate at 30 with size 1, which counts as 31.
    std::ranges::sort(batches, {}, [&](const Batch& batch) {
        return std::pair(pass.solid[batch.first].material->queue, batch.distance);
    });

    instances_.Upload(instances);
    for (const Batch& batch : batches) {
        Take(pass, pass.solid[batch.first]);
        DeviceMesh::Of(*pass.solid[batch.first].mesh).Draw(instances_, batch.first, batch.count);
    }
}

void ScenePainter::DrawSky(Pass& pass) {
    // The sky follows the solid things, so that the depth test can skip the pixels that they hide.
    if (pass.camera.clear != Camera::Clear::Sky) return;
    static const Material usual("Sky");
    pass.brush.values.Set("_ClipToWorld", glm::inverse(pass.view.toClip));
    const Ref<Material> sky = Environment::Current().sky;
    pass.brush.Take({.material = sky ? *sky : usual, .lights = &pass.lights.On(0).values});
    glDepthFunc(GL_LEQUAL);  // the sky lies exactly at the far end of the view, and would be left out otherwise
    DeviceMesh::WholeScreen().Draw(instances_, 0, 1);
}

void ScenePainter::UploadSeeThrough(const Pass& pass) {
    std::vector<MeshInstance> instances;
    std::vector<UIVertex> vertices;
    std::vector<uint32_t> indices;
    // Everything is stored in drawing order, so neighbouring layers of one kind occupy one
    // unbroken range. DrawSeeThrough() relies on this when it counts its way through the buffers.
    for (const Pass::Layer& layer : pass.layers) {
        if (layer.kind == Pass::Kind::Mesh) {
            const auto& item = pass.list.meshes[layer.index];
            instances.push_back({item.place, item.tint, item.lightmapPlace});
        }
        if (layer.kind != Pass::Kind::Shape) continue;
        const UIMesh& shape = pass.list.shapes[layer.index].mesh;
        const auto start = static_cast<uint32_t>(vertices.size());
        vertices.insert(vertices.end(), shape.vertices.begin(), shape.vertices.end());
        // Indices are relative to their own shape. If 4 vertices are stored already, 0, 1, 2
        // become 4, 5, 6.
        for (const uint32_t index : shape.indices) indices.push_back(start + index);
    }
    // This replaces the instances of the solid things, so those must have been drawn before.
    instances_.Upload(instances);
    shapes_.Upload(vertices, indices);
}

void ScenePainter::DrawSeeThrough(Pass& pass) {
    UploadSeeThrough(pass);
    uint32_t features = kNothing;
    // Without a graphics card, particles don't fade near solid things, because copying the depth buffer would have to
    // wait for everything that was drawn so far.
    const bool isSoft = pass.camera.drawsDepthTexture && !GraphicsDevice::IsSoftware();
    // The formula below fits only a perspective view, and only shapes use the distances, so the
    // copy is skipped in other cases.
    if (isSoft && !pass.camera.isOrthographic && !pass.list.shapes.empty()) {
        const float near = pass.camera.nearest, far = pass.camera.farthest;
        pass.brush.values.Set("_CameraDepthTexture", pass.picture.CopyDistances());
        // With x and y as the first two values, a perspective depth from 0 to 1 equals y + x /
        // distance. For near 1 and far 101 they are -1.01 and 1.01, so distance 1 gives depth 0
        // and distance 101 gives depth 1.
        pass.brush.values.Set("_DepthScale", Vector4(-near * far / (far - near), far / (far - near), 0, 0));
        features |= kDistances;
    }
    // Overlays, such as a glow, lie exactly on the thing that they cover, and would be left out otherwise.
    glDepthFunc(GL_LEQUAL);
    // Positions in the uploaded instances and indices. They must advance by exactly what
    // UploadSeeThrough() stored for each layer, or all later draws would read the wrong range.
    size_t instance = 0, index = 0;
    for (size_t i = 0; i < pass.layers.size();) {
        const Pass::Layer& layer = pass.layers[i];
        if (layer.kind == Pass::Kind::Canvas) {
            const Canvas& canvas = *pass.canvases[pass.layers[i++].index];
            Matrix place = canvas.DrawingToWorld();
            // Moves the canvas relative to the camera: x = 105 seen from 100 becomes 5. The 0
            // leaves the matrix's last element unchanged.
            place[3] -= Vector4(pass.view.position, 0);
            CanvasPainter::DrawInWorld(canvas.Output(), pass.brush, place);
            continue;
        }
        if (layer.kind == Pass::Kind::Mesh) {
            // Consecutive meshes with an equal look are drawn together, for example the light of many lamps.
            const auto& item = pass.list.meshes[layer.index];
            const size_t first = instance;
            // The first round compares the item with itself, so `i` moves on by at least one and
            // the outer loop can't get stuck.
            for (; i < pass.layers.size() && pass.layers[i].kind == Pass::Kind::Mesh; ++i, ++instance)
                if (LookOf(pass.list.meshes[pass.layers[i].index]) != LookOf(item)) break;
            Take(pass, item);
            DeviceMesh::Of(*item.mesh).Draw(instances_, first, instance - first);
            continue;
        }
        // Consecutive shapes with equal texture and material are drawn together.
        const auto& look = pass.list.shapes[layer.index];
        const size_t first = index;
        for (; i < pass.layers.size() && pass.layers[i].kind == Pass::Kind::Shape; ++i) {
            const auto& shape = pass.list.shapes[pass.layers[i].index];
            if (shape.texture != look.texture || shape.material != look.material || shape.overrides != look.overrides)
                break;
            // Shapes are counted in indices, not in pieces, because the draw call below takes a
            // range of indices.
            index += shape.mesh.indices.size();
        }
        pass.brush.Take(
            {.material = *look.material, .overrides = look.overrides, .texture = look.texture, .features = features});
        shapes_.Draw(first, index - first, Matrix(1));
    }
}

}  // namespace engine
