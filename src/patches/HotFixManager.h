#pragma once
#include <optional>

#include "engine/Engine.h"
#include "patches/PatchScript.h"

// What the game calls in a package of patches. What the package leaves out does nothing.
struct IGameHotFixInterface {
    LooseFunction Start, Update, OnDestroy, OnApplicationQuit, OnMono2GameDll;
};

// Loads the patches that came with the content, and runs them as long as the game does.
class HotFixManager : public Module {
public:
    // Loads the package of that name, such as "HotFix", unless this has been tried before.
    void Init(const std::string& name);
    void Update();
    void OnApplicationQuit();
    void Destroy();  // a later Init loads the package again
    // Asks the package for something by name.
    Value OnMono2GameDll(const std::string& func, const Values& data);

private:
    bool Load(const std::string& name);

    std::optional<PatchScript> m_Assembly;
    IGameHotFixInterface m_HotFixDll;
    bool isTried_ = false;
};
