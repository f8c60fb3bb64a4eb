#include "engine/render/gl/PatternSheet.h"

#include <epoxy/gl.h>

#include <bit>

#include "engine/render/Pattern.h"

namespace engine {

namespace {

constexpr int kPatterns = static_cast<int>(Pattern::Soil) + 1;

GLuint Make() {
    GLuint id = 0;
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D_ARRAY, id);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, std::bit_width(unsigned{kPatternPixels}), GL_RG8, kPatternPixels,
                   kPatternPixels, kPatterns);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (int i = 0; i < kPatterns; ++i)
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, i, kPatternPixels, kPatternPixels, 1, GL_RG, GL_UNSIGNED_BYTE,
                        PaintPattern(static_cast<Pattern>(i)).data());
    glGenerateMipmap(GL_TEXTURE_2D_ARRAY);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    return id;
}

}  // namespace

void PatternSheet::Bind(int unit) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    static const GLuint sheet = Make();  // as long as the device, which is there until the program ends
    glBindTexture(GL_TEXTURE_2D_ARRAY, sheet);
}

}  // namespace engine
