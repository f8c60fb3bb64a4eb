#pragma once

class MainPlainLand;
namespace engine {
class MeshRenderer;
}

// Highlights the building whose ring of buttons is open, or the plot for which the player chooses a building.
class MainChooseState {
public:
    static void ShowChooseState(const MainPlainLand& block);  // highlights all blocks of a large building
    static void ClearChooseState();

private:
    static inline std::vector<Handle<MeshRenderer>> chooseTarget;
};
