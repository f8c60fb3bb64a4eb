#pragma once

// The picture of a chapter's land on the campaign map. Husks, the monsters of the game, stand at the missions that
// aren't won yet, and the player's flag at those that are. The land is a model, such as
// ArtPrefab/Map/Campaign/Chapter_1.
struct ChapterPicture {
    Ref<Texture> texture;
    std::map<int, Vector2> missions;  // position of each mission in the picture, from 0 to 1; key: mission id
};

// Draws the picture at once. `rematch`: the one that the player wants to see if several are open; 0 means any. Its left
// and right edges match the pictures of the neighbouring chapters.
ChapterPicture DrawChapter(int chapter, int rematch, Vector2 pixels);
