#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window of another player's statistics: the parts of the power, and the results of the battles.
class OtherStatiscalUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [uid of the other player]

private:
    BOUND(OtherStatiscalUIInfo)
    void OtherPlayerStatiscalData(const Ref<Msg::OtherPlayerInfo>& info);

    Handle<Image> Icon;
    Handle<Text> AllianceShortName, PlayerName;
    Handle<LoopScrollRect> loopScrollRect;
};
