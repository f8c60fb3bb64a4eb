#include "engine/render/gl/ShadowMap.h"

#include <epoxy/gl.h>

#include <cstring>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/vector_relational.hpp>

#include "engine/render/Camera.h"
#include "engine/render/gl/Brush.h"
#include "engine/render/gl/DeviceTexture.h"
#include "engine/render/gl/Program.h"

namespace engine {

namespace {

constexpr float kMargin = 0.1f;  // additional area on each side, as a share of the needed size
// If less than this share of the covered width or height is needed, the map is fitted again, so that its pixels aren't
// wasted.
constexpr float kLeastUse = 0.5f;
// Frames after which the map is drawn again, because things may have moved. Players don't notice that shadows lag a
// little, and drawing costs much.
constexpr int kMaxFrames = 3;
// Things up to this distance from the needed area, in the direction of the sun, can also cast shadows on it.
constexpr float kTowardsSun = 200;

// Turns a box, and returns the box around the result whose sides are parallel to the axes.
Mesh::Box Turned(const Mesh::Box& box, const glm::mat3& rotation) {
    const Vector3 center = rotation * box.Center(), half = (box.max - box.min) * 0.5f;
    const Vector3 reach =
        glm::abs(rotation[0]) * half.x + glm::abs(rotation[1]) * half.y + glm::abs(rotation[2]) * half.z;
    return {center - reach, center + reach};
}

}  // namespace

ShadowMap& ShadowMap::Of(const Camera& camera) {
    if (!camera.onDevice.Get()) camera.onDevice.Set(std::make_unique<ShadowMap>());
    return static_cast<ShadowMap&>(*camera.onDevice.Get());
}

ShadowMap::ShadowMap() { glGenFramebuffers(1, &framebuffer_); }

ShadowMap::~ShadowMap() {
    if (IsOnDevice()) glDeleteFramebuffers(1, &framebuffer_);
}

void ShadowMap::Make(int pixels) {
    pixels_ = pixels;
    covered_ = Mesh::Box();
    distances_ = MakeRef<DepthTexture>(pixels, pixels);
    const DeviceTexture& texture = DeviceTexture::Make(*distances_, DeviceTexture::Content::Depth);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture.Id(), 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
}

void ShadowMap::Update(std::span<const Mesh::Box> casters, uint32_t layers, Vector3 toSun, int pixels) {
    if (pixels != pixels_) Make(pixels);
    view_.layers = layers;
    if (toSun != toSun_) {
        toSun_ = toSun;
        rotation_ = LookRotation(-toSun);
        covered_ = Mesh::Box();
    }
    const glm::mat3 intoView = glm::mat3_cast(glm::conjugate(rotation_));
    Mesh::Box needed = Turned(casters.front(), intoView);
    for (const Mesh::Box& caster : casters) {
        const Mesh::Box box = Turned(caster, intoView);
        needed.Grow(box.min);
        needed.Grow(box.max);
    }
    const Vector3 size = needed.max - needed.min, present = covered_.max - covered_.min;
    const bool isCovered = glm::all(glm::greaterThanEqual(needed.min, covered_.min)) &&
                           glm::all(glm::lessThanEqual(needed.max, covered_.max)) && size.x > present.x * kLeastUse &&
                           size.y > present.y * kLeastUse;
    if (!isCovered) LookAt({needed.min - size * kMargin, needed.max + size * kMargin});
    const int64_t now = Clock::FrameCount();
    if (isCovered && now > drawnFrame_ && now < drawnFrame_ + kMaxFrames) return;
    drawnFrame_ = now;
    Draw();
}

void ShadowMap::LookAt(const Mesh::Box& area) {
    covered_ = area;
    const Vector3 half = (area.max - area.min) * 0.5f;
    view_.position = rotation_ * area.Center();
    view_.right = rotation_ * Vector3(1, 0, 0);
    view_.up = rotation_ * Vector3(0, 1, 0);
    view_.forward = -toSun_;
    const float nearest = -half.z - kTowardsSun, farthest = half.z;
    Matrix projection(1);
    projection[0][0] = 1 / half.x;
    projection[1][1] = 1 / half.y;
    projection[2][2] = 2 / (farthest - nearest);
    projection[3][2] = -(farthest + nearest) / (farthest - nearest);
    view_.toClip = projection * Matrix(glm::mat3_cast(glm::conjugate(rotation_)));
}

void ShadowMap::Draw() {
    DrawList list(view_);
    for (Renderer* renderer : Renderer::All())
        if (renderer->castsShadow && view_.Shows(*renderer)) renderer->Draw(list, view_);
    std::erase_if(list.meshes, [](const auto& item) { return Brush::IsSeeThrough(*item.material); });
    std::ranges::stable_sort(list.meshes, {}, [](const auto& item) { return std::pair(item.mesh, item.isMirrored); });

    std::vector<MeshInstance> instances;
    std::vector<std::pair<const Mesh*, uint32_t>> meshes;
    for (const auto& item : list.meshes) {
        instances.push_back({item.place, Color(), Vector4(0)});
        meshes.emplace_back(item.mesh, item.mesh->Version());
    }
    const bool isSame = meshes == drawnMeshes_ && instances.size() == drawn_.size() &&
                        std::memcmp(instances.data(), drawn_.data(), instances.size() * sizeof(MeshInstance)) == 0;
    if (isSame) return;
    drawn_ = std::move(instances);
    drawnMeshes_ = std::move(meshes);

    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glViewport(0, 0, pixels_, pixels_);
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glEnable(GL_CULL_FACE);
    glClear(GL_DEPTH_BUFFER_BIT);
    // The outermost pixels stay empty, so that everything outside the map lies in the light.
    glEnable(GL_SCISSOR_TEST);
    glScissor(1, 1, pixels_ - 2, pixels_ - 2);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2);
    ShaderValues values;
    values.Set("_ViewProjection", view_.toClip);
    const ShaderValues* const sources[] = {&values};
    Program::Of("Depth", 0).Use(sources);
    instances_.Upload(drawn_);
    for (size_t first = 0, end; first < list.meshes.size(); first = end) {
        const auto& look = list.meshes[first];
        for (end = first; end < list.meshes.size(); ++end)
            if (list.meshes[end].mesh != look.mesh || list.meshes[end].isMirrored != look.isMirrored) break;
        glFrontFace(look.isMirrored ? GL_CCW : GL_CW);
        DeviceMesh::Of(*look.mesh).Draw(instances_, first, end - first);
    }
    glDisable(GL_POLYGON_OFFSET_FILL);
    glDisable(GL_SCISSOR_TEST);
}

void ShadowMap::Describe(ShaderValues& values, const View& view) const {
    Matrix toTexture(0.5f);  // converts from -1…1, as in the sun's view, to 0…1, as in a texture
    toTexture[3] = Vector4(0.5f, 0.5f, 0.5f, 1);
    values.Set("_ToShadow", toTexture * view_.toClip * glm::translate(Matrix(1), view.position - view_.position));
    values.Set("_ShadowMap", distances_);
    const Vector3 size = covered_.max - covered_.min;
    values.Set("_ShadowPixel", std::max(size.x, size.y) / static_cast<float>(pixels_));
}

}  // namespace engine
