#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/render/Sprite.h"

namespace engine {

// A picture on a canvas; without a sprite, a plain rectangle.
class Image : public Graphic {
public:
    enum class Type {
        Simple,
        Sliced,  // the sprite's middle is stretched, and its border keeps its width
        Tiled,   // the sprite's middle is repeated in its natural size
        Filled,  // only a part of the picture is shown, as for a progress bar or a clock
    };
    enum class Fill { Horizontal, Vertical, Quarter, Half, Circle };
    // The side at which filling begins. With `Fill::Half` the picture is filled around the middle of that side, with
    // `Fill::Quarter` around the corner that follows the side counter-clockwise.
    enum class Side { Left, Bottom, Right, Top };

    Ref<Sprite> GetSprite() const { return sprite_; }
    void SetSprite(Ref<Sprite> sprite);
    // Sets a sprite that is shown instead of the usual one. Null shows the usual one again.
    void SetOverrideSprite(Ref<Sprite> sprite);
    const Ref<Sprite>& ShownSprite() const { return overrideSprite_ ? overrideSprite_ : sprite_; }

    Type GetType() const { return type_; }
    void SetType(Type type);
    bool KeepsAspect() const { return keepAspect_; }
    void SetKeepsAspect(bool keeps);
    void SetHasCenter(bool center);  // if false, a sliced or tiled picture shows only its border

    float FillAmount() const { return fillAmount_; }
    void SetFillAmount(float amount);  // share of a `Filled` picture that is shown, limited to 0…1
    void SetFill(Fill fill, Side start, bool clockwise = true);

    // Sets the rectangle to the sprite's natural size.
    void SetNaturalSize();

    Ref<Texture> GetTexture() const override;
    void BuildMesh(UIMesh& mesh) override;
    Vector2 MinSize() override { return Vector2(0); }
    Vector2 PreferredSize() override;

private:
    BOUND(Image)
    void BuildPieces(UIMesh& mesh, const Sprite& sprite) const;
    void BuildFilled(UIMesh& mesh, const Rect& place, const Rect& uv) const;
    Rect PlaceOf(const Sprite& sprite) const;

    Ref<Sprite> sprite_, overrideSprite_;
    Type type_ = Type::Simple;
    bool keepAspect_ = false, center_ = true;
    float fillAmount_ = 1;
    Fill fill_ = Fill::Circle;
    Side fillStart_ = Side::Bottom;
    bool clockwise_ = true;
};

}  // namespace engine
