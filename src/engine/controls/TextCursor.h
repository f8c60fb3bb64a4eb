#pragma once
#include "engine/canvas/Graphic.h"

namespace engine {

// The caret in a text that is being edited, or the mark over a part of it.
class TextCursor : public Graphic {
public:
    void Show(std::vector<Rect> places, Color color);
    void BuildMesh(UIMesh& mesh) override;

private:
    BOUND(TextCursor)
    std::vector<Rect> places_;
};

}  // namespace engine
