#pragma once

namespace engine {
class Image;
}

// Lets the texture of a picture run past.
class ImageMoveUV : public Component {
public:
    void Move();

private:
    BOUND(ImageMoveUV)
    Handle<Image> moveImage;  // with a material of its own
};
