#include <gtest/gtest.h>

namespace {

TEST(TextureTest, PngKeepsEveryPixel) {
    Texture texture(3, 2);
    for (size_t i = 0; i < texture.Edit().size(); ++i) texture.Edit()[i] = static_cast<uint8_t>(i * 11);
    const auto read = Texture::Decode(texture.EncodePng());
    ASSERT_EQ(read->Width(), 3);
    ASSERT_EQ(read->Height(), 2);
    EXPECT_TRUE(std::ranges::equal(read->Pixels(), texture.Pixels()));
}

TEST(TextureTest, DamagedFilesAreRefused) {
    auto file = Texture(40, 40).EncodePng();
    EXPECT_THROW(Texture::Decode({}), std::runtime_error);
    EXPECT_THROW(Texture::Decode(std::span(file).first(50)), std::runtime_error);
    file[16] = 0x7F;  // claims to be 2 billion pixels wide
    EXPECT_ANY_THROW(Texture::Decode(file));
    EXPECT_THROW(Texture::Decode(Texture(8192, 2049).EncodePng()), std::runtime_error) << "few bytes, much memory";
}

}  // namespace
