/*
 * Paints the patterns into the layers of one array texture at the first Bind and binds that
 * texture from then on. Layer i holds the pattern with the number i.
 */
#include "engine/render/gl/PatternSheet.h"

#include <epoxy/gl.h>

#include <bit>

#include "engine/render/DeviceCopy.h"
#include "engine/render/Pattern.h"

namespace engine {

namespace {

struct Sheet : DeviceCopy {
    Sheet();
    GLuint id = 0;  // never deleted: the sheet is needed until the program ends
};

Sheet::Sheet() {
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D_ARRAY, id);
    // Reserves the levels down to a single pixel, which glGenerateMipmap fills from level 0.
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, std::bit_width(unsigned{kPatternPixels}), GL_RG8, kPatternPixels,
                   kPatternPixels, kPatterns);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (int i = 0; i < kPatterns; ++i)
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, i, kPatternPixels, kPatternPixels, 1, GL_RG, GL_UNSIGNED_BYTE,
                        PaintPattern(static_cast<Pattern>(i)).data());
    glGenerateMipmap(GL_TEXTURE_2D_ARRAY);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

}  // namespace

void PatternSheet::Bind(int unit) {
    // The unit is chosen first, because the constructor of Sheet binds the new texture to the
    // active unit.
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    static const DeviceCopySlot sheet;
    if (!sheet.Get()) sheet.Set(std::make_unique<Sheet>());
    glBindTexture(GL_TEXTURE_2D_ARRAY, static_cast<const Sheet&>(*sheet.Get()).id);
}

}  // namespace engine
