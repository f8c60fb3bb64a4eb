#include <gtest/gtest.h>

#include "engine/Engine.h"

namespace {

class ImageTest : public testing::Test {
protected:
    ImageTest() {
        image = SceneObject::Create("image")->AddComponent<Image>();
        image->GetRect().SetSize({200, 100});
        sprite = MakeRef<Sprite>();
        sprite->texture = MakeRef<Texture>(64, 64);
        sprite->area = {0, 0, 32, 16};
    }
    const UIMesh& Build() {
        mesh.Clear();
        image->BuildMesh(mesh);
        return mesh;
    }
    // Returns the total area of the image's triangles, and its centre.
    std::pair<float, Vector2> AreaAndMiddle() {
        Build();
        float area = 0;
        Vector2 middle(0);
        for (size_t i = 0; i < mesh.indices.size(); i += 3) {
            const auto at = [&](size_t k) { return Vector2(mesh.vertices[mesh.indices[i + k]].position); };
            const Vector2 a = at(0), b = at(1), c = at(2);
            const float part = std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)) / 2;
            area += part;
            middle += (a + b + c) / 3.0f * part;
        }
        return {area, area > 0 ? middle / area : middle};
    }

    Engine engine;
    Handle<Image> image;
    Ref<Sprite> sprite;
    UIMesh mesh;
};

TEST_F(ImageTest, FillsTheRightPart) {
    using Fill = Image::Fill;
    using Side = Image::Side;
    struct Case {
        Fill fill;
        Side start;
        bool clockwise;
        float amount;
        Vector2 middle;
    };
    image->SetType(Image::Type::Filled);
    for (const Case& test :
         {Case{Fill::Horizontal, Side::Left, true, 0.25f, {-75, 0}},
          Case{Fill::Horizontal, Side::Right, true, 0.25f, {75, 0}},
          Case{Fill::Vertical, Side::Bottom, true, 0.5f, {0, -25}},
          Case{Fill::Vertical, Side::Top, true, 0.5f, {0, 25}}, Case{Fill::Circle, Side::Top, true, 0.25f, {50, 25}},
          Case{Fill::Circle, Side::Top, false, 0.5f, {-50, 0}}, Case{Fill::Circle, Side::Left, true, 0.5f, {0, 25}},
          Case{Fill::Half, Side::Bottom, true, 0.5f, {-50, 0}}, Case{Fill::Half, Side::Left, false, 0.5f, {0, -25}},
          Case{Fill::Quarter, Side::Left, false, 0.5f, {100 / 3.f, -50 / 3.f}},
          Case{Fill::Quarter, Side::Right, true, 1, {0, 0}}}) {
        image->SetFill(test.fill, test.start, test.clockwise);
        image->SetFillAmount(test.amount);
        const auto [area, middle] = AreaAndMiddle();
        EXPECT_NEAR(area, 20000 * test.amount, 1) << int(test.fill) << ' ' << int(test.start);
        EXPECT_NEAR(glm::distance(middle, test.middle), 0, 0.1f) << int(test.fill) << ' ' << int(test.start);
    }
    image->SetFillAmount(-3);
    EXPECT_TRUE(Build().indices.empty());
}

TEST_F(ImageTest, BordersKeepTheirWidth) {
    sprite->border = {4, 2, 8, 2};
    image->SetSprite(sprite);
    image->SetType(Image::Type::Sliced);
    ASSERT_EQ(Build().vertices.size(), 9 * 4u);
    EXPECT_EQ(mesh.vertices[2].position, Vector3(-96, -48, 0));
    EXPECT_EQ(mesh.vertices[2].uv, Vector2(4 / 64.f, 2 / 64.f));
    EXPECT_NEAR(AreaAndMiddle().first, 20000, 0.1f);
    image->SetHasCenter(false);
    EXPECT_EQ(Build().vertices.size(), 8 * 4u);
    image->GetRect().SetSize({6, 100});  // too narrow for both borders, so they share the width
    Build();
    EXPECT_NEAR(mesh.vertices[2].position.x, -1, 1e-4);
}

TEST_F(ImageTest, TilesRepeatInTheirNaturalSize) {
    image->SetSprite(sprite);
    image->SetType(Image::Type::Tiled);
    ASSERT_EQ(Build().vertices.size(), 7 * 7 * 4u);
    const UIVertex& last = mesh.vertices[mesh.vertices.size() - 2];
    EXPECT_EQ(last.position, Vector3(100, 50, 0));
    EXPECT_NEAR(last.uv.x, 8 / 64.f, 1e-5);  // the last tile is cut
    EXPECT_NEAR(last.uv.y, 4 / 64.f, 1e-5);
}

TEST_F(ImageTest, AnotherSpriteCanStandIn) {
    image->SetSprite(sprite);
    image->SetNaturalSize();
    EXPECT_EQ(image->GetRect().Size(), Vector2(32, 16));
    const auto other = MakeRef<Sprite>(*sprite);
    other->area = {0, 0, 10, 10};
    other->texture = MakeRef<Texture>(16, 16);
    image->SetOverrideSprite(other);
    image->SetKeepsAspect(true);
    EXPECT_EQ(image->GetTexture(), other->texture);
    EXPECT_NEAR(AreaAndMiddle().first, 256, 0.1f);
    const auto copy = image->Owner().Clone()->GetComponent<Image>();
    EXPECT_EQ(copy->GetTexture(), other->texture);
    EXPECT_EQ(copy->GetRect().Size(), image->GetRect().Size());
    image->SetOverrideSprite(nullptr);
    EXPECT_EQ(image->GetTexture(), sprite->texture);
}

}  // namespace
