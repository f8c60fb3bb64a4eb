#pragma once
#include "ui/windows/BaseUI.h"

class InfoUiBase;

namespace engine {
class Text;
class Toggle;
}  // namespace engine

// Who the player is, with the switches for music and sounds.
class OptionInfoUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnChangeMusicSound(bool isOpen);
    void OnChangeFxSound(bool isOpen);

private:
    BOUND(OptionInfoUi)
    Handle<Text> playerName, playerId;
    Handle<Toggle> MusicToggle, FxToggle;
    Handle<InfoUiBase> allianceInfo;  // of the alliance, which knows whether there is something to show
};
