/*
 * Opens the ranking window from a menu: each handler passes its own RankingKind to Open, which
 * hands it over as the single parameter that RankingListUI::InitUIData reads. The tabs there can
 * still switch to the other kinds of the same group.
 */
#include "player/RankingUI.h"

#include "player/RankingListUI.h"
#include "ui/windows/UIManager.h"

BIND(RankingUI, SingPowerRanking, SingKillRanking, SingCityRanking, AlliancePowerRanking, AllianceKillRanking,
     AllianceTerritoryRanking)

static void Open(RankingKind::Id kind) { UIManager::OpenMenuUI(UIName::UI_RankingList_win, {kind}); }

void RankingUI::SingPowerRanking() { Open(RankingKind::PlayerPower); }
void RankingUI::SingKillRanking() { Open(RankingKind::PlayerKills); }
void RankingUI::SingCityRanking() { Open(RankingKind::PlayerCity); }
void RankingUI::AlliancePowerRanking() { Open(RankingKind::AlliancePower); }
void RankingUI::AllianceKillRanking() { Open(RankingKind::AllianceKills); }
void RankingUI::AllianceTerritoryRanking() { Open(RankingKind::AllianceTerritory); }
