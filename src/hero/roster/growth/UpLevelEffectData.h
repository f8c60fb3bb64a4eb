#pragma once
#include <vector>

enum class ShowEffectType : int32_t { Normal = -1, UpLevel = 0, UpQuality = 1 };

// How a hero has grown in a window, for his page to show when it is seen again.
struct UpLevelEffectData {
    ShowEffectType EffectType = ShowEffectType::Normal;
    int HeroId = 0;
    std::vector<Handle<SceneObject>> Icons;  // what it has taken; they stand above all windows and fly to him
};
