/*
 * Fills the labels above monsters and bosses. The simple label shows a level and tints its icon by
 * whether the player may attack yet, which it checks whenever it is enabled. The label for rally
 * bosses listens to the clock and redraws health and remaining time from its node on each tick, so
 * new node data needs no redraw of its own. The health text is shared with the boss window.
 */
#include "world/features/monsters/MonsterHUDs.h"

#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/WorldMapManager.h"
#include "world/map/huds/WorldEntityIcon.h"

BIND(MonsterBossHUD, levText)
BIND(MonsterGroupHUD, processGo, processSlider, processText, timerText, levText, nameText)

static constexpr Color kBeastIconColor{0.96f, 0.42f, 0.36f, 1}, kTooStrongIconColor{0.66f, 0.46f, 0.5f, 1};

// The icon of a monster that is too strong for the player is smaller and fainter than the others.
static constexpr float kIconSize = 0.85f, kTooStrongSize = 0.7f, kTooStrongAlpha = 0.9f;

std::string BossHealthText(float share) {
    return fmt::format("{:.15g}%", std::max(static_cast<int>(share * 10000), 1) * 0.01);
}

void MonsterBossHUD::InitData(const Ref<Msg::WorldNodeData>& node) {
    const bool isBoss = OvrenUtils::GetGameDataTypeById(node->type) == GameDataType::World_Monster_Boss;
    const auto boss = isBoss ? BossManager::Instance()->GetDataByID(node->cid) : nullptr;
    // A monster of level 5 needs level 4 beaten, the same rule as in its window. A boss names the
    // level in its row; without a row it is treated like a monster. This must be set before
    // EnableHUD, which reads it.
    toBeat_ = boss ? boss->GetMonsterLv() : node->level - 1;
    EnableHUD(true);
    levText->SetText(std::to_string(node->level));
}

void MonsterBossHUD::EnableHUD(bool enable) {
    BaseHUD::EnableHUD(enable);
    if (!enable) return;
    const bool isTooStrong = Model<PlayerInfoModel>()->GetPlayerInfo()->monsterLv < toBeat_;
    UpdateColor(isTooStrong ? kTooStrongIconColor : kBeastIconColor);
    SceneObject& icon = EntityIcon()->Owner();
    icon.SetLocalScale(Vector3(isTooStrong ? kTooStrongSize : kIconSize));
    // Sets the alpha in both cases, so that a faint icon becomes solid again once the player is
    // strong enough.
    icon.GetOrAddComponent<CanvasGroup>()->SetAlpha(isTooStrong ? kTooStrongAlpha : 1);
}

void MonsterGroupHUD::InitData(const Ref<Msg::WorldNodeData>& node) {
    UpdateColor(kBeastIconColor);
    NodeData = node;
    // Fills the label at once instead of leaving it blank until the next tick; the node has to be
    // set before.
    OvrenUpdate(0);
    if (const auto boss = BossManager::Instance()->GetDataByID(node->cid)) {
        nameText->SetText(Word(boss->GetName()));
        levText->SetText(std::to_string(node->level));
    }
    OvrenTimeManager::Instance()->AddListener(this);
    ShowProgressWhenClose();
}

void MonsterGroupHUD::UpdateData(const Ref<Msg::WorldNodeData>& node) {
    BaseHUD::UpdateData(node);
    NodeData = node;
}

void MonsterGroupHUD::EnableHUD(bool enable) {
    BaseHUD::EnableHUD(enable);
    const auto clock = OvrenTimeManager::Instance();
    if (!clock) return;  // the game is ending, and the clock is already gone
    if (!enable) return clock->RemoveListener(this);
    clock->AddListener(this);
    ShowProgressWhenClose();
}

void MonsterGroupHUD::ShowProgressWhenClose() {
    // Decided only when the label is set up or enabled, not on each tick.
    if (const auto world = WorldMapManager::Instance()) processGo->SetActive(world->IsViewLevel1());
}

void MonsterGroupHUD::OvrenUpdate(float) {
    // A node without a maximum health would cause a division by zero, so the label keeps its last
    // values.
    if (!NodeData || NodeData->maxHp == 0) return;
    const float share = static_cast<float>(NodeData->curHp) / static_cast<float>(NodeData->maxHp);
    processSlider->SetValue(share);
    processText->SetText(BossHealthText(share));
    // Despite its name, `timeLeft` is a point in server time: 5000 at a server time of 4400 leaves
    // 600 seconds.
    timerText->SetText(
        OvrenUtils::GetHoursString(static_cast<int>(NodeData->timeLeft - OvrenUtils::GetCurrentSeverTime()), true));
}
