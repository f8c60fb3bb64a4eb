#pragma once

// The scenes in which a part of a screen is shown.
enum class SceneObjActiveSate : int32_t { Both = 0, OnlyInCity = 1, OnlyInWorld = 2 };

// Shows its object, a part of a screen, only in the city or only on the world map. The rest of the screen is the same
// in both.
class SceneObjActive : public Component {
public:
    // Shows or hides the object. `place`: the scene in which the player is; Both if it is neither the city nor the
    // world map.
    void SetActive(SceneObjActiveSate place);

private:
    BOUND(SceneObjActive)
    SceneObjActiveSate ButtonActiveSate = SceneObjActiveSate::Both;
};
