#pragma once
#include "engine/data/Bytes.h"

struct FilmLook;

// Makes the films that are described in assets/videos, unless they are there already: those that come with the app go
// into its package, others into the folder of downloads, if there is one.
void WriteFilms(const std::string& assets, const std::string& package, const std::string& downloads);

Bytes MakeFilm(const FilmLook& film);

// Draws a sheet for each film, with a picture of each second, for developers to look at: OpeningCG_01.png in the
// folder.
void DrawFilmSheets(const std::string& assets, const std::string& folder);
