#pragma once

namespace engine {
class Image;
}

// Moves the texture across a picture.
class ImageMoveUV : public Component {
public:
    void Move();

private:
    BOUND(ImageMoveUV)
    Handle<Image> moveImage;  // the picture whose texture moves; it needs a material of its own
};
