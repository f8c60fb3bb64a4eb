#pragma once
#include "FilmLook.h"

// Plays a film's scenes in the engine and takes the pictures on which the film's parts are painted.
class FilmScenes {
public:
    // Throws an error if the film has scenes, but there is no graphics device to draw them.
    FilmScenes(const FilmLook& film, int width, int height);

    // Plays on until the second `time` and returns the picture: four bytes a pixel, rows from the top. Returns nothing
    // while no scene has begun.
    std::vector<uint8_t> PictureAt(float time);

private:
    void PlayUntil(float time);

    const std::vector<FilmScene>& scenes_;
    size_t next_ = 0;  // index of the next scene
    float time_ = 0;
};

// Returns the texts of all files in the folder `assets` of which the film's scenes consist.
std::string SourcesOfScenes(const FilmLook& film, const std::string& assets);
