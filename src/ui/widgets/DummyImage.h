#pragma once

// An invisible image that catches touches.
class DummyImage : public Image {
public:
    void BuildMesh(UIMesh&) override {}

private:
    BOUND(DummyImage)
};
