#pragma once

// What is seen on an empty plot of the city: a flag, and what survivors use the plot for until something is built on
// it. The plot where the current task wants a building is pegged out and has a wooden sign instead.
class PlotSign : public Component {
public:
    void OnStart() override;

private:
    BOUND(PlotSign)
    void ShowUse(int blockId);
    void Refresh();

    std::vector<std::string> uses;  // names of the models to choose from, in the folder of the board
    Handle<SceneObject> usual, wanted;
};
