#pragma once
#include "SoundLook.h"
#include "engine/motion/Ease.h"

// Something that is seen in a film. Places are measured from the middle of the group around it, y upwards; the whole
// picture is 1920 × 1080. Seconds count from the beginning of that group.
struct FilmPart {
    enum class Kind {
        Group,
        Shape,  // filled
        Light,  // makes what is behind it lighter, most in its middle
    };
    Kind kind = Kind::Group;

    engine::Vector2 at{0}, size{1};
    float angle = 0;

    float from = 0, until = 0;  // seconds between which it is seen; `until` 0: to the end
    float in = 0, out = 0;      // seconds in which it fades in and out

    // How far it moves and grows while it is seen.
    engine::Vector2 move{0};
    float grow = 1;
    engine::Ease ease = engine::Ease::Linear;
    float flicker = 0;  // part of its opacity that flickers, from 0 to 1

    // The part is shown `times` times, in a field of the size `scatter`, each at a random place, and smaller by up to
    // the part `vary`.
    int times = 1;
    engine::Vector2 scatter{0};
    float vary = 0;

    engine::Color color, bottomColor;     // at its upper and its lower edge; without bottomColor it has one colour
    std::vector<engine::Vector2> points;  // corners of a shape
    float radius = 0;                     // radius of a light

    std::vector<FilmPart> parts;  // the parts of a group

    static constexpr bool kIsPartlyBound = true;  // XML elements give the others
    BOUND_RECORD(FilmPart)
};

// A scene of assets/scenes that is played behind the film's parts, until the next one begins.
struct FilmScene {
    std::string of;  // name of the scene
    float from = 0;  // second of the film
    BOUND_RECORD(FilmScene)
};

// A film that is described instead of recorded. docs/templates.md has an example.
struct FilmLook {
    float length = 10;         // seconds
    bool isDelivered = false;  // part of the delivered app; other films are downloaded
    std::vector<FilmScene> scenes;
    FilmPart whole;
    std::optional<SoundLook> sound;

    static constexpr bool kIsPartlyBound = true;  // XML elements give the others
    BOUND_RECORD(FilmLook)
};

struct DescribedFilm {
    std::string name;
    std::string text;  // description of the film; the film is made again if it changes
    FilmLook look;
};

// Returns the films that the file describes. Mistakes are logged with their lines.
std::vector<DescribedFilm> ReadFilms(const engine::XmlFile& file);

// Paints the film's parts at the second `time` on the picture `ground`, or on black if that is empty: four bytes a
// pixel, rows from the top. Several threads may call it at once.
std::vector<uint8_t> PaintFilm(const FilmLook& film, float time, int width, int height,
                               std::vector<uint8_t> ground = {});
