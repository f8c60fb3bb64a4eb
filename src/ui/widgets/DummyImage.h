#pragma once
#include "engine/canvas/Image.h"

// Catches touches, and is never seen.
class DummyImage : public Image {
public:
    void BuildMesh(UIMesh&) override {}

private:
    BOUND(DummyImage)
};
