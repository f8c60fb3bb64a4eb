#pragma once

// A drawn map of the whole kingdom, for the mini map: its coast, regions and rivers, with small signs for mountains and
// trees. A few rows are painted in each frame after the map has been opened.
class LandPicture : public Component {
public:
    // Tiles along each side. Tile (0, 0) lies in the lower left corner; a smaller kingdom leaves the rest to the sea.
    static constexpr int kTiles = 1200;
    static const Handle<LandPicture>& Instance() { return instance_; }  // returns nothing outside the world map

    const Ref<Texture>& Get();  // returns the picture, after painting all rows that are still missing

    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(LandPicture)
    void PaintRows(int count);

    static inline Handle<LandPicture> instance_;
    Ref<Texture> picture_;
    int painted_ = 0;  // number of rows painted so far, from the top
};
