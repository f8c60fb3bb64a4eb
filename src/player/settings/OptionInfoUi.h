#pragma once
#include "ui/windows/BaseUI.h"

class AllianceLogoImageGroup;

// The window with the player's name and alliance, and the switches for music and sounds.
class OptionInfoUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnChangeMusicSound(bool isOpen);
    void OnChangeFxSound(bool isOpen);
    void UpdateMusicVolume(float volume);  // sets the volume of the music; `volume`: 0 to 100
    void UpdateFxVolume(float volume);

private:
    BOUND(OptionInfoUi)
    Handle<Text> playerName, playerId;
    Handle<Toggle> MusicToggle, FxToggle;
    Handle<SceneObject> allianceInfo;  // parent of AllianceName, AlliancePos and AllianceLogo
    Handle<Text> AllianceName, AlliancePos;
    Handle<AllianceLogoImageGroup> AllianceLogo;
};
