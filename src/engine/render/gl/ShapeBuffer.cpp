/*
 * Keeps triangles in a vertex and an index buffer on the device and draws ranges of them. The
 * constructor records the vertex layout in a vertex array object, Upload replaces both contents,
 * and Draw gets the layout back by binding that object.
 */
#include "engine/render/gl/ShapeBuffer.h"

#include <epoxy/gl.h>

namespace engine {

namespace {
void FloatAttribute(GLuint place, GLint numbers, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, numbers, GL_FLOAT, GL_FALSE, sizeof(UIVertex), reinterpret_cast<const void*>(offset));
}
}  // namespace

ShapeBuffer::ShapeBuffer() {
    glGenVertexArrays(1, &layout_);
    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
    glBindVertexArray(layout_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    // The vertex array object remembers this binding, so Upload and Draw need not bind the index
    // buffer themselves.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    FloatAttribute(0, 3, offsetof(UIVertex, position));
    FloatAttribute(2, 4, offsetof(UIVertex, color));
    FloatAttribute(3, 2, offsetof(UIVertex, uv));
}

ShapeBuffer::~ShapeBuffer() {
    if (!IsOnDevice()) return;
    glDeleteVertexArrays(1, &layout_);
    glDeleteBuffers(1, &vertices_);
    glDeleteBuffers(1, &indices_);
}

void ShapeBuffer::Upload(std::span<const UIVertex> vertices, std::span<const uint32_t> indices) {
    glBindVertexArray(layout_);
    // Unlike the index buffer, this binding isn't part of the vertex array object.
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size_bytes()), indices.data(),
                 GL_STREAM_DRAW);
}

void ShapeBuffer::Draw(size_t firstIndex, size_t count, const Matrix& place) const {
    glBindVertexArray(layout_);
    // Places without an enabled array take one constant value for the whole draw. These values
    // belong to the context, not to layout_, so each draw sets them.
    glVertexAttrib3f(1, 0, 0, -1);
    glVertexAttrib1f(5, 0);
    // Matrix is indexed by column first; places 6 to 8 each get one row, and the fourth row isn't
    // passed on.
    for (int row = 0; row < 3; ++row)
        glVertexAttrib4f(static_cast<GLuint>(6 + row), place[0][row], place[1][row], place[2][row], place[3][row]);
    glVertexAttrib4f(9, 1, 1, 1, 1);
    glVertexAttrib4f(10, 1, 1, 0, 0);
    // The offset is in bytes: a firstIndex of 6 becomes 24.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)));
}

}  // namespace engine
