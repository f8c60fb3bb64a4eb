#pragma once

// The flag on an empty plot of the city. On the plot where the current task wants a building, a golden cross stands
// instead.
class PlotSign : public Component {
public:
    void OnStart() override;

private:
    BOUND(PlotSign)
    void Refresh();

    Handle<SceneObject> usual, wanted;
};
