#pragma once
#include <optional>

#include "engine/Engine.h"
#include "patches/PatchScript.h"

// The functions of a package that the game calls. A function that the package doesn't contain is skipped.
struct IGameHotFixInterface {
    LooseFunction Start, Update, OnDestroy, OnApplicationQuit, OnMono2GameDll;
};

// Loads the patches that were delivered with the game's content, and runs them until the game ends.
class HotFixManager : public Module {
public:
    // Loads the package with this name, such as "HotFix", unless this has been tried before.
    void Init(const std::string& name);
    void Update();
    void OnApplicationQuit();
    void Destroy();  // allows the next `Init` to load the package again
    // Calls the package's function with this name for code that wants something from it; returns its result.
    Value OnMono2GameDll(const std::string& func, const Values& data);

private:
    bool Load(const std::string& name);

    std::optional<PatchScript> m_Assembly;
    IGameHotFixInterface m_HotFixDll;
    bool isTried_ = false;
};
