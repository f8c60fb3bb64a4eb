#pragma once
#include "engine/canvas/Graphic.h"

// Lines that lead from one thing to the next, to the right, with a bend where that stands higher or lower.
class TreeLines : public Graphic {
public:
    struct Line {
        Vector2 from{0}, to{0};  // in the space of its rectangle
        bool isLit = false;
    };
    void SetLines(std::vector<Line> lines);

    void BuildMesh(UIMesh& mesh) override;

private:
    BOUND(TreeLines)
    float width = 6, bend = 24;
    Color litColor;  // the others have its own colour

    std::vector<Line> lines_;
};
