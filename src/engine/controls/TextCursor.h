#pragma once
#include "engine/canvas/Graphic.h"

namespace engine {

// The caret of a text field, or the highlight of its selected text.
class TextCursor : public Graphic {
public:
    void Show(std::vector<Rect> places, Color color);
    void BuildMesh(UIMesh& mesh) override;

private:
    BOUND(TextCursor)
    std::vector<Rect> places_;
};

}  // namespace engine
