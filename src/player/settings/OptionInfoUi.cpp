/*
 * Shows who the player is and connects the sound switches and volumes to AudioManager. The values
 * are read once, when the window opens; later changes go straight to AudioManager.
 */
#include "player/settings/OptionInfoUi.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "core/AudioManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

BIND(OptionInfoUi, playerName, playerId, MusicToggle, FxToggle, allianceInfo, AllianceName, AlliancePos, AllianceLogo,
     OnChangeMusicSound, OnChangeFxSound, UpdateMusicVolume, UpdateFxVolume)

void OptionInfoUi::InitUIData(const Values&) {
    // The player's record must have arrived before this window is opened.
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    playerName->SetText(player->name);
    playerId->SetText(std::to_string(player->uid));
    MusicToggle->SetOn(AudioManager::isPlayMusicVolume());
    FxToggle->SetOn(AudioManager::isPlayFxVolume());

    const auto alliances = Model<AllianceModel>();
    allianceInfo->SetActive(alliances && alliances->IsInAlliance());
    // Past this line the alliance model exists and the player is a member, so its record can be
    // read.
    if (!allianceInfo->IsActive()) return;
    const auto alliance = alliances->GetAllianceInfo();
    AllianceName->SetText(alliance->name);
    AlliancePos->SetText(AllianceModel::GetAllianceJob(alliance->position));
    AllianceLogo->InitLogo(alliance->logo);
}

// The setter and the getter differ in their first letter: IsPlayMusicVolume sets,
// isPlayMusicVolume asks.
void OptionInfoUi::OnChangeMusicSound(bool isOpen) { AudioManager::IsPlayMusicVolume(isOpen); }
void OptionInfoUi::OnChangeFxSound(bool isOpen) { AudioManager::IsPlayFxVolume(isOpen); }

void OptionInfoUi::UpdateMusicVolume(float volume) { AudioManager::UpdateMusicVolume(volume); }

void OptionInfoUi::UpdateFxVolume(float volume) { AudioManager::UpdateFxVolume(volume); }
