/*
 * Adds to CastleDetailUi what the king's city needs: a fixed castle instead of one from the
 * parameters, tables of rewards, and a ShowHolder that can present an alliance as well as a player
 * or a garrison.
 */
#pragma once
#include "alliance/kingdom/castles/CastleDetailUi.h"

class AllianceLogoImageGroup;
class DropItemInfoCell;

// The window of the king's city.
class PlanetFiefDetailUiInfo : public CastleDetailUi {
public:
    void InitUIData(const Values& parameters) override;
    void Help();
    void ShowBattleLog();
    void ShowLordLog();
    void ShowPlayerDetail();
    void ShowAllianceDetail();

private:
    BOUND(PlanetFiefDetailUiInfo)
    void ShowItems();
    void ShowHolder() override;
    void ShowHoldingAlliance();
    void ShowKing();

    Handle<SceneObject> npcGo, playerGo;
    Handle<Text> rankTitleText;
    Handle<AllianceLogoImageGroup> allianceLogo;
    Handle<DropItemInfoCell> holdReward;
    std::vector<Handle<DropItemInfoCell>> distributionReward;
};
