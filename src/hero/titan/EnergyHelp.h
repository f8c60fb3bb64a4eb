#pragma once

// The titan's energy as a row of pips.
class EnergyHelp : public Component {
public:
    void InitEnergy(int total);  // creates pips until there are `total`; removes none if there are more
    void UpdateEnergy(int cur);

private:
    BOUND(EnergyHelp)
    Handle<SceneObject> cell;  // the first pip; its first child is the part that lights up
    Handle<SceneObject> parent;
    std::vector<Handle<SceneObject>> energyGos;
};
