#pragma once

// The cross on an empty plot of the city. On the plot where the current task wants a building, a golden one stands out.
class PlotSign : public Component {
public:
    void OnStart() override;

private:
    BOUND(PlotSign)
    void Refresh();

    Handle<SceneObject> usual, wanted;
};
