#pragma once
#include "world/features/placing/MoveCityUiInfo.h"
#include "world/map/effects/EffectControl.h"

class MoveCityUiInfo;

// The square of marked tiles under the middle of the screen while the player chooses a place for the city, or for a
// building of the alliance. MapEffectManager's EditorHelp describes what is placed.
class MoveCity : public Component {
public:
    void Init(bool laterOpen);
    void OnCityMove();
    void Reset();
    void UpdateMoveEnable();

    // The lower left tile of the chosen place. The object stays the same while its coordinates change.
    Ref<Msg::WPoint> CenterPoint = MakeRef<Msg::WPoint>();

    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

private:
    BOUND(MoveCity)
    void NarrowCameraLimits(Msg::WPoint& start) const;
    void OpenMenu();
    void RefreshMenu();
    void MakeMarks(size_t count);
    void LoadFloatingModel(int typeId);
    void OnCenterChange(const Value& tile);
    void Select(const Msg::WPoint& anchor);

    Handle<EffectControl> effect;  // the mark that is copied for each tile
    Handle<SceneObject> allianceTerritory;

    std::vector<Handle<EffectControl>> effects;
    Handle<SceneObject> cityModel;
    Handle<MoveCityUiInfo> moveCityUI;
    std::vector<int> lastKeys;  // keys of the marked tiles, beginning with the tile in the middle of the screen
    size_t selectIndex = 0;     // index in lastKeys of the tile that is sent as the new place
    int pointOff = 0;           // tiles along each side of the square, minus one
    bool bEnableMove = false;
};
