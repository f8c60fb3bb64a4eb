#pragma once
#include <map>

namespace engine {
class Texture;
}

// The land of a chapter as the map of the campaign shows it: husks stand at the missions that wait, and the player's
// flag where he has won. The land itself is a model, ArtPrefab/Map/Campaign/Chapter_1 and so on.
struct ChapterPicture {
    Ref<Texture> texture;
    std::map<int, Vector2> missions;  // where each one is, in parts of the picture
};

// Drawn at once. At its sides a picture fits to those of the chapters beside it.
ChapterPicture DrawChapter(int chapter, Vector2 pixels);
