#pragma once

class MainPlainLand;
namespace engine {
class MeshRenderer;
}

// Makes the building shine whose ring of buttons is open.
class MainChooseState {
public:
    static void ShowChooseState(const MainPlainLand& block);  // the whole building, if it stands on several
    static void ClearChooseState();

private:
    static inline std::vector<Handle<MeshRenderer>> chooseTarget;
};
