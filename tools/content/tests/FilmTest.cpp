/*
 * Follows films from their description to their picture: ReadFilms turns XML into looks, MakeFilm
 * turns a look into the bytes of a video, and VideoPicture plays them back. PaintFilm paints a
 * single moment of a look, for which FilmScenes supplies the picture of the scene. The tests
 * sample a few pixels at chosen times instead of comparing whole pictures.
 */
#include <gtest/gtest.h>

#include "../FilmScenes.h"
#include "../Films.h"
#include "engine/Engine.h"
#include "engine/content/XmlFile.h"
#include "engine/device/Files.h"
#include "engine/media/VideoPicture.h"

namespace {

// The threshold of 200 leaves room for what video compression does to pure colors. Red is tested
// first, so white would count as 'r'.
char ColorAt(const Texture& picture, int x, int y) {
    const uint8_t* pixel = &picture.Pixels()[4u * (y * picture.Width() + x)];
    return pixel[0] > 200 ? 'r' : pixel[2] > 200 ? 'b' : '?';
}

}  // namespace

TEST(Film, ShowsWhatIsDescribed) {
    Engine engine;
    const auto films = ReadFilms(XmlFile("films.xml", R"(<films>
        <film name="Box" length="0.5">
            <sound><part notes="A4" length="0.4"/></sound>
            <shape points="-960 540, 960 540, 960 -540, -960 -540" color="#0000FF"/>
            <shape points="-90 90, 90 90, 90 -90, -90 -90" at="-480 270" move="960 0" color="#FF0000"/>
            <group at="0 -270" from="0.25"><shape points="-90 90, 90 90, 90 -90, -90 -90" color="#FF0000"/></group>
        </film></films>)"));
    ASSERT_EQ(films.size(), 1u);
    const Bytes file = MakeFilm(films[0].look);
    EXPECT_EQ(file, MakeFilm(films[0].look));

    const std::string path = Files::PrivateFolder() + "/Box.mp4";
    Files::Write(path, file);
    engine::VideoPicture film(path);
    EXPECT_NEAR(film.Length(), 0.5, 0.05);
    // Descriptions have their origin in the center and y pointing up, so the square at (-480, 270)
    // is at pixel (960 - 480, 540 - 270) = (480, 270). At 0.47 of 0.5 seconds, a steady move by
    // 960 has brought it to about x = 1382, and its half width of 90 covers 1350.
    const auto seen = [&](double time) {
        Ref<Texture> picture;
        film.DrawAt(time, picture);
        return std::string{ColorAt(*picture, 480, 270), ColorAt(*picture, 1350, 270), ColorAt(*picture, 960, 810)};
    };
    EXPECT_EQ(seen(0), "rbb");
    EXPECT_EQ(seen(0.47), "brr");
}

TEST(Film, IsPlayedInAScene) {
    Engine engine;
    const auto films = ReadFilms(XmlFile("films.xml", R"(<films><film name="Room" length="0.3">
            <scene of="Exhibition" from="0.1"/>
            <shape points="380 90, 580 90, 580 -90, 380 -90" color="#FF0000"/>
        </film></films>)"));
    FilmScenes scenes(films.at(0).look, 64, 36);
    const auto seen = [&](float time) {
        // One pixel here is 30 units wide. The shape spans x = 1340 to 1540 from the left edge,
        // which is columns 45 to 51, so column 48 hits it and column 16 shows what is behind.
        const auto picture = PaintFilm(films[0].look, time, 64, 36, scenes.PictureAt(time));
        const auto colorAt = [&](int x) {
            return std::vector(&picture[4u * (18 * 64 + x)], &picture[4u * (18 * 64 + x) + 3]);
        };
        return std::pair(colorAt(16), colorAt(48));
    };
    using Rgb = std::vector<uint8_t>;
    EXPECT_EQ(seen(0), std::pair(Rgb{0, 0, 0}, Rgb{255, 0, 0}));
    EXPECT_EQ(seen(0.2f), std::pair(Rgb{0x34, 0x46, 0x5A}, Rgb{255, 0, 0}));  // the background of that room
}

TEST(Film, IsNotMadeWithoutAGraphicsDevice) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");  // in a new process, which hasn't opened a window yet
    const auto make = [] {
        // Must be set before the engine starts, because it hides the graphics drivers from it.
        setenv("__EGL_VENDOR_LIBRARY_DIRS", "/none", 1);
        Engine engine;
        try {
            MakeFilm({.length = 0.1f, .scenes = {{.of = "Exhibition"}}});
        } catch (const std::runtime_error& fault) {
            fmt::print(stderr, "{}\n", fault.what());
            std::_Exit(1);
        }
        std::_Exit(0);
    };
    EXPECT_EXIT(make(), testing::ExitedWithCode(1), "without a graphics device");
}
