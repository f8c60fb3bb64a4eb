#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class Image;
class Text;
}  // namespace engine

// Where another player's power comes from, and how his battles went.
class OtherStatiscalUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [his uid]

private:
    BOUND(OtherStatiscalUIInfo)
    void OtherPlayerStatiscalData(const Ref<Msg::OtherPlayerInfo>& info);

    Handle<Image> Icon;
    Handle<Text> AllianceShortName, PlayerName;
    Handle<LoopScrollRect> loopScrollRect;
};
