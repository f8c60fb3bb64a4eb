#pragma once
#include "engine/Engine.h"
#include "patches/PatchScript.h"

// The functions of a patch package that the game calls. If the package lacks one of them, that call does nothing.
struct IGameHotFixInterface {
    LooseFunction Start, Update, OnDestroy, OnApplicationQuit, OnMono2GameDll;
};

// Loads the patches that were delivered with the game's content, and runs them until the game ends.
class HotFixManager : public Module {
public:
    // Loads the patch package that the content contains. `name` is the script's table in which the game finds
    // HotFixLoop, such as "HotFix". Only the first call has an effect, until `Destroy`.
    void Init(const std::string& name);
    void Update();
    void OnApplicationQuit();
    void Destroy();  // removes the patches; the next `Init` loads them again
    // Passes `func` and `data` to the package's function OnMono2GameDll and returns its result; nothing if the package
    // lacks that function.
    Value OnMono2GameDll(const std::string& func, const Values& data);

private:
    bool Load(const std::string& name);

    std::optional<PatchScript> m_Assembly;
    IGameHotFixInterface m_HotFixDll;
    bool isTried_ = false;
};
