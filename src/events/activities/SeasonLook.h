#pragma once

// Shows the running season in the city and on the world map: something in the air, a tint of the camera's picture, and
// a cover such as snow on everything that looks up. It belongs below the camera. Nothing is shown in the player's first
// week, which has no season.
class SeasonLook : public Component {
public:
    struct Season {
        int buff = 0;             // id of the buff that all players have in the season
        Color cover{1, 1, 1, 0};  // its opacity is the amount
        Color tint, light;        // colours of the camera's picture, and of the light on everything that doesn't shine
        Handle<SceneObject> air;
        BOUND_RECORD(Season)
    };

    void OnStart() override;
    void OnDisable() override;

private:
    BOUND(SeasonLook)
    void Refresh();

    std::vector<Season> season;  // the looks of all seasons of a year
    int shown_ = 0;              // `buff` of the season that is shown; 0 means none
};
