#pragma once
#include "engine/canvas/Image.h"

// An invisible image that catches touches.
class DummyImage : public Image {
public:
    void BuildMesh(UIMesh&) override {}

private:
    BOUND(DummyImage)
};
