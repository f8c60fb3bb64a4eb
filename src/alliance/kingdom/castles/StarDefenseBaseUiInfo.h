#pragma once
#include "alliance/kingdom/castles/CastleDetailUi.h"

// The window of one of the strongholds before the king's city.
class StarDefenseBaseUiInfo : public CastleDetailUi {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<Msg::WorldNodeData>]

private:
    BOUND(StarDefenseBaseUiInfo)
    void ShowHolder() override;
    std::string TitleFor(int seconds) const override;
};
