/*
 * Moves each letter along x by its index within its line times _textSpacing. The first letter of a
 * line stays in place, and with a spacing of 2 the third one moves by 4. Relies on four vertices
 * per letter, in the order of the layout's indexes.
 */
#include "ui/text/OvrenTextSpacing.h"

BIND(OvrenTextSpacing, _textSpacing)

void OvrenTextSpacing::ChangeMesh(UIMesh& mesh) {
    const auto text = GetComponent<Text>();
    if (!text) return LogError("Missing Text component");
    const auto& lines = text->Layout().Lines();
    const int letters = static_cast<int>(mesh.vertices.size()) / 4;
    for (size_t line = 0; line < lines.size(); ++line) {
        const int end = line + 1 < lines.size() ? lines[line + 1].first : letters;
        // The layout may count more letters than the mesh has; the limit keeps the index within
        // the vertices.
        for (int letter = lines[line].first; letter < std::min(end, letters); ++letter)
            for (int corner = 0; corner < 4; ++corner)
                mesh.vertices[letter * 4 + corner].position.x +=
                    _textSpacing * static_cast<float>(letter - lines[line].first);
    }
}
