#include "player/settings/OptionInfoUi.h"

#include "core/AudioManager.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "msg/dataModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/InfoUiBase.h"

BIND(OptionInfoUi, playerName, playerId, MusicToggle, FxToggle, allianceInfo, OnChangeMusicSound, OnChangeFxSound)
TEMPLATES(OptionInfoUi, "Option")

void OptionInfoUi::InitUIData(const Values&) {
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    playerName->SetText(player->name);
    playerId->SetText(std::to_string(player->uid));
    MusicToggle->SetOn(AudioManager::isPlayMusicVolume());
    FxToggle->SetOn(AudioManager::isPlayFxVolume());
    if (allianceInfo) allianceInfo->InitUIData({});
}

void OptionInfoUi::OnChangeMusicSound(bool isOpen) { AudioManager::IsPlayMusicVolume(isOpen); }
void OptionInfoUi::OnChangeFxSound(bool isOpen) { AudioManager::IsPlayFxVolume(isOpen); }
