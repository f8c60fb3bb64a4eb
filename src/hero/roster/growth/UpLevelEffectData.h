#pragma once

enum class ShowEffectType : int32_t { Normal = -1, UpLevel = 0, UpQuality = 1 };

// A hero's growth in another window. The hero's page shows it when it is visible again.
struct UpLevelEffectData {
    ShowEffectType EffectType = ShowEffectType::Normal;
    int HeroId = 0;
    std::vector<Handle<SceneObject>> Icons;  // the used items, which are shown above all windows and fly to the hero
};
