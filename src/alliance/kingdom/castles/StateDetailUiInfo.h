#pragma once
#include "alliance/kingdom/castles/CastleDetailUi.h"

class DropItemInfoCell;
class Tiptip;

// The window of a state capital, with the effects and gifts that its holders get.
class StateDetailUiInfo : public CastleDetailUi {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<Msg::WorldNodeData> of the capital]

private:
    BOUND(StateDetailUiInfo)
    void ShowItem(const Ovren::GDS::CastleDefense& capital);
    void ShowEffect(const Ovren::GDS::CastleDefense& capital);
    void ShowHolder() override;

    Handle<Text> nameText;
    std::vector<Handle<DropItemInfoCell>> distributionReward;
    std::vector<Handle<Tiptip>> bufEffect;
};
