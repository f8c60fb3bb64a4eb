#pragma once

// Where a part of a screen is seen.
enum class SceneObjActiveSate : int32_t { Both = 0, OnlyInCity = 1, OnlyInWorld = 2 };

// Part of a screen that is the same in the city and on the world map, but belongs to one of them only.
class SceneObjActive : public Component {
public:
    void SetActive(SceneObjActiveSate place);  // where the game is; Both means neither of the two

private:
    BOUND(SceneObjActive)
    SceneObjActiveSate ButtonActiveSate = SceneObjActiveSate::Both;
};
