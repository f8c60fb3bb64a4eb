#pragma once
#include "ui/windows/BaseUI.h"

class City;
class MainPlainLand;

// The screen on which the player moves a building. The blocks to which it can move are marked, and a tap on one of them
// chooses it.
class SwapBuildingUi : public BaseUI {
public:
    // `parameters`: [Ref<CreateBuildingUIEntity> with the building's block]
    void InitUIData(const Values& parameters) override;
    void OnExit() override;

private:
    BOUND(SwapBuildingUi)
    void SwapBlockBuilding(const Value& block);
    void ShowCanMove(const std::vector<int>& blockIds);
    // Shows both buildings at their new places. Called even if the window has closed.
    static void SwapSuccess(Handle<SwapBuildingUi> self, int from, int to);
    void ClearSwapState();
    void CallJobTime();

    int blockId = 0, newBlockId = -1;
    Handle<City> mainScreen;
    std::vector<Handle<MainPlainLand>> lands;  // blocks to which the building can move
};
