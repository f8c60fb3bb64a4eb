#pragma once
#include "alliance/kingdom/castles/CastleDetailUi.h"

// The window of one of the gates of the king's city, which are fought for like castles.
class StarDefenseBaseUiInfo : public CastleDetailUi {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<Msg::WorldNodeData> of the gate]

private:
    BOUND(StarDefenseBaseUiInfo)
    void ShowHolder() override;
    std::string TitleFor(int seconds) const override;
};
