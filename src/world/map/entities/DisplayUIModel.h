#pragma once

// Shows the model of a deposit or a monster in a window, from EventName::Display_Model with its node until
// EventName::Destory_Model. No template of the game uses it; the windows call UIManager::ShowWorldModel instead.
class DisplayUIModel : public Component {
public:
    // Handles EventName::Display_Model. Ignores payloads other than a map node; they are meant for DisplayModel.
    void InitStarModel(const Value& payload);
    void DestroyModel();
    void ChangeLayerForObject(int layer);

    void OnCreate() override;

private:
    BOUND(DisplayUIModel)
    void LoadDeposit(const std::string& model, int triesLeft);
    void Place(const Template& model);

    Handle<SceneObject> parent, modelGo;
    int request_ = 0;  // number of the latest request; models loaded for earlier requests are ignored
};
