/*
 * Draws a list of rectangles in one colour, each passed through Mirror::Reflect; Show reports a
 * changed mesh only if the places differ.
 */
#include "engine/controls/TextCursor.h"

#include "engine/canvas/Mirror.h"

namespace engine {

BIND(TextCursor)

void TextCursor::Show(std::vector<Rect> places, Color color) {
    SetColor(color);
    if (places == places_) return;
    places_ = std::move(places);
    MeshChanged();
}

void TextCursor::BuildMesh(UIMesh& mesh) {
    for (const Rect& place : places_) mesh.AddQuad(Mirror::Reflect(GetRect(), place), {0, 0, 1, 1}, color_);
}

}  // namespace engine
