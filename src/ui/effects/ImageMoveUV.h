#pragma once

// Moves the texture across a picture.
class ImageMoveUV : public Component {
public:
    void Move();

private:
    BOUND(ImageMoveUV)
    // Image whose texture moves; needs a material of its own, because images that share one move together.
    Handle<Image> moveImage;
};
