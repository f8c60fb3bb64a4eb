/*
 * Keeps the corners and triangles of a mesh on the graphics device and draws them once per
 * instance. Of finds or creates the copy in the mesh's own slot and refills it when the version
 * numbers differ, so callers go through Of before Draw. The corners lie interleaved in one buffer
 * whose layout is recorded once in the constructor, while the attributes of the instances are
 * pointed at an InstanceBuffer again in each Draw.
 */
#include "engine/render/gl/DeviceMesh.h"

#include <epoxy/gl.h>

namespace engine {

namespace {

// One corner as it lies in the vertex buffer. The constructor of DeviceMesh describes each field
// by its offset, so a new or moved field needs a matching Attribute call.
struct Vertex {
    Vector3 position, normal;
    uint8_t color[4];
    Vector2 uv, uv1;
    float glow, pattern, cloth;
};

template <class T>
T At(const std::vector<T>& list, size_t index, T otherwise) {
    return index < list.size() ? list[index] : otherwise;
}

// Rounds to the nearest byte after limiting the number to 0..1: 0.5 gives 127.5 + 0.5 = 128.
uint8_t ToByte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); }

void Attribute(GLuint place, GLint numbers, GLenum type, GLboolean isPart, size_t stride, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, numbers, type, isPart, static_cast<GLsizei>(stride),
                          reinterpret_cast<const void*>(offset));
}

}  // namespace

InstanceBuffer::InstanceBuffer() {
    glGenBuffers(1, &id_);
    const MeshInstance one{
        {Vector4(1, 0, 0, 0), Vector4(0, 1, 0, 0), Vector4(0, 0, 1, 0)}, Color(), Vector4(1, 1, 0, 0)};
    Upload({&one, 1});
}

InstanceBuffer::~InstanceBuffer() {
    // Once the context has been replaced, the same number can belong to another buffer, so it is
    // deleted only while this copy still counts as being on the device.
    if (IsOnDevice()) glDeleteBuffers(1, &id_);
}

void InstanceBuffer::Upload(std::span<const MeshInstance> instances) {
    glBindBuffer(GL_ARRAY_BUFFER, id_);
    // Replaces the whole storage, so the list may grow or shrink freely, and draws already issued
    // still see the old instances.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(instances.size_bytes()), instances.data(), GL_STREAM_DRAW);
}

DeviceMesh& DeviceMesh::Of(const Mesh& mesh) {
    if (!mesh.onDevice_.Get()) mesh.onDevice_.Set(std::unique_ptr<DeviceCopy>(new DeviceMesh()));
    auto& known = static_cast<DeviceMesh&>(*mesh.onDevice_.Get());
    // The version is the only sign of a change. Edits that leave it as it was don't reach the
    // device.
    if (known.version_ != mesh.Version()) known.Upload(mesh);
    return known;
}

DeviceMesh& DeviceMesh::WholeScreen() {
    static const Ref<Mesh> triangle = [] {
        const auto mesh = MakeRef<Mesh>();
        // The long side runs along x + y = 2 and so passes through the corner (1, 1) of the
        // visible square from -1 to 1. Everything outside is cut off.
        mesh->positions = {{-1, -1, 0}, {-1, 3, 0}, {3, -1, 0}};
        mesh->indices = {0, 1, 2};
        return mesh;
    }();
    return Of(*triangle);
}

DeviceMesh::DeviceMesh() {
    glGenVertexArrays(1, &layout_);
    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
    // The vertex array has to be bound before the rest, because it records the index buffer and
    // the attribute layout that are set below.
    glBindVertexArray(layout_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    Attribute(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), offsetof(Vertex, position));
    Attribute(1, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), offsetof(Vertex, normal));
    Attribute(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), offsetof(Vertex, color));
    Attribute(3, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offsetof(Vertex, uv));
    Attribute(4, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offsetof(Vertex, uv1));
    Attribute(5, 1, GL_FLOAT, GL_FALSE, sizeof(Vertex), offsetof(Vertex, glow));
    Attribute(11, 1, GL_FLOAT, GL_FALSE, sizeof(Vertex), offsetof(Vertex, pattern));
    Attribute(12, 1, GL_FLOAT, GL_FALSE, sizeof(Vertex), offsetof(Vertex, cloth));
    // Places 6 to 10 advance once per instance instead of once per corner. Their pointers are set
    // in Draw.
    for (GLuint place = 6; place <= 10; ++place) glVertexAttribDivisor(place, 1);
}

DeviceMesh::~DeviceMesh() {
    if (!IsOnDevice()) return;
    glDeleteVertexArrays(1, &layout_);
    glDeleteBuffers(1, &vertices_);
    glDeleteBuffers(1, &indices_);
}

void DeviceMesh::Upload(const Mesh& mesh) {
    version_ = mesh.Version();
    std::vector<Vector3> made;
    // Normals are used only if there is one for each corner. Otherwise they are all computed anew,
    // on a copy because the mesh is constant here.
    if (mesh.normals.size() < mesh.positions.size()) {
        const auto copy = mesh.Copy();
        copy->ComputeNormals();
        made = std::move(copy->normals);
    }
    const std::vector<Vector3>& normals = made.empty() ? mesh.normals : made;
    std::vector<Vertex> vertices(mesh.positions.size());
    for (size_t i = 0; i < vertices.size(); ++i) {
        const Color color = At(mesh.colors, i, Color());
        vertices[i] = {mesh.positions[i],
                       normals[i],
                       {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)},
                       At(mesh.uv, i, Vector2(0)),
                       At(mesh.uv1, i, Vector2(0)),
                       At(mesh.glow, i, 0.f),
                       static_cast<float>(At(mesh.patterns, i, Pattern::Worn)),
                       At(mesh.cloth, i, 0.f)};
    }
    // A mesh with an invalid index isn't drawn, because the device would read beyond the mesh's memory.
    const bool isWhole = std::ranges::all_of(mesh.indices, [&](uint32_t index) { return index < vertices.size(); });
    if (!isWhole) LogError("the mesh \"{}\" has triangles without corners", mesh.Name());
    // Leaves out an incomplete last triangle: 8 indices give 8 / 3 * 3 = 6. With 0, Draw returns
    // at once.
    indexCount_ = isWhole ? mesh.indices.size() / 3 * 3 : 0;

    // The index buffer is reached through the layout. Without this line the indices would go into
    // the buffer of whichever mesh was bound last.
    glBindVertexArray(layout_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)), vertices.data(),
                 GL_STATIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indexCount_ * sizeof(uint32_t)), mesh.indices.data(),
                 GL_STATIC_DRAW);
}

void DeviceMesh::Draw(const InstanceBuffer& instances, size_t first, size_t count) const {
    if (indexCount_ == 0) return;
    glBindVertexArray(layout_);
    glBindBuffer(GL_ARRAY_BUFFER, instances.id_);
    // The draw call itself takes no first instance, so the attributes start further into the
    // buffer instead. With `first` = 10, instance 0 of the draw reads element 10.
    const size_t start = first * sizeof(MeshInstance);
    for (GLuint row = 0; row < 3; ++row)
        Attribute(6 + row, 4, GL_FLOAT, GL_FALSE, sizeof(MeshInstance), start + row * sizeof(Vector4));
    Attribute(9, 4, GL_FLOAT, GL_FALSE, sizeof(MeshInstance), start + offsetof(MeshInstance, tint));
    Attribute(10, 4, GL_FLOAT, GL_FALSE, sizeof(MeshInstance), start + offsetof(MeshInstance, lightmapPlace));
    glDrawElementsInstanced(GL_TRIANGLES, static_cast<GLsizei>(indexCount_), GL_UNSIGNED_INT, nullptr,
                            static_cast<GLsizei>(count));
}

}  // namespace engine
