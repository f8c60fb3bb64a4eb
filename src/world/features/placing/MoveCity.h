#pragma once
#include "msg/all.h"
#include "world/features/placing/MoveCityUiInfo.h"
#include "world/map/effects/EffectControl.h"

class MoveCityUiInfo;

// The square of marked tiles under the middle of the screen while the player chooses a place for his city, or for a
// building of his alliance. MapEffectManager's EditorHelp says what is placed.
class MoveCity : public Component {
public:
    void Init(bool laterOpen);
    void OnCityMove();
    void Reset();
    void UpdateMoveEnable();

    Ref<Msg::WPoint> CenterPoint = MakeRef<Msg::WPoint>();  // around which the territory is shown; changed in place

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

    Handle<EffectControl> effect;  // of which the marks are copies
    Handle<SceneObject> allianceTerritory;

    std::vector<Handle<EffectControl>> effects;
    Handle<SceneObject> cityModel;
    Handle<MoveCityUiInfo> moveCityUI;
    std::vector<int> lastKeys;  // of the tiles, the anchor first
    size_t selectIndex = 0;     // the one that is confirmed
    int pointOff = 0;           // tiles a side, less one
    bool bEnableMove = false;
};
