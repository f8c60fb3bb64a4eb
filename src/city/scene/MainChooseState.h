#pragma once

namespace engine {
class MeshRenderer;
}

// Makes the building shine whose ring of buttons is open.
class MainChooseState {
public:
    static void ShowChooseState(const SceneObject& building);  // besides those that shine already
    static void ClearChooseState();

private:
    static inline std::vector<Handle<MeshRenderer>> chooseTarget;
};
