/*
 * Shows the player's old and new level, the rewards for the levels between them and the strategy
 * points gained. InitUIData fills the window from the last celebrated level and only then marks
 * the new one as shown. The rewards stay in `entities` until Close hands them to the rewards tips.
 */
#include "player/PlayerLevelUpUI.h"

#include "city/bag/ItemInfoEntity.h"
#include "content/AssetManager.h"
#include "core/PlayerPreferenceData.h"
#include "gds/PlayerLevel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"
#include "ui/windows/UIManager.h"

BIND(PlayerLevelUpUI, PlayerIcon, OldLevel, CurLevel, UpgradeItem, StrategicPoint, Close)

namespace {

constexpr int kFirstCelebrated = 2;  // levels above this one are celebrated; earlier ones belong to the tutorial
constexpr size_t kMaxRewards = 8;

std::string LevelText(int level) { return LocalizationMgr::GetTextForKey("UI.Level", {level}); }

int TalentPoints(int level) {
    const auto row = PlayerLevelManager::Instance()->GetDataByID(level);
    return row ? row->GetTotalTalent() : 0;
}

}  // namespace

void PlayerLevelUpUI::InitUIData(const Values&) {
    const auto model = Model<PlayerInfoModel>();
    const int now = model->GetPlayerInfo()->level;
    // A stored level below 2 counts as 2: with 0 stored and level 4 reached, the rewards are those
    // of levels 3 and 4.
    const int before =
        std::max(PlayerPreferenceData::GetIntFromPref(PlayerPreferenceData::SavePlayerLevel), kFirstCelebrated);
    OldLevel->SetText(LevelText(before));
    CurLevel->SetText(fmt::to_string(now));
    UIManager::ShowWorldModel("LevelUp", AssetManager::Platform_Model_Path, 2);
    UIManager::ResetModelCamera(0, 1.45f, -15.3f, 33.5f);
    RoleModel::SetHeadImage(PlayerIcon, model->GetPlayerInfo()->HeadId);
    CollectRewards(before, now);
    OvrenUtils::AddItems(entities, UpgradeItem, cells_, CellName::NoItemName_cell);
    // The table holds totals, so totals of 5 and 9 show a gain of 4.
    StrategicPoint->SetText(
        LocalizationMgr::GetTextForKey("UI.GetStrategyPointsValue", {TalentPoints(now) - TalentPoints(before)}));
    model->UpdatePlayerLevel();
    // Without a new level there is nothing to celebrate, so the window closes again, but not while
    // it is still being filled.
    if (before >= now) CallAfter(0, &PlayerLevelUpUI::Close);
}

// Adds up the rewards by item, in the order in which the levels name them.
void PlayerLevelUpUI::CollectRewards(int before, int now) {
    OrderedMap<int, int> rewards;
    for (int level = before + 1; level <= now; ++level)
        for (const auto& reward : PlayerLevelManager::Instance()->GetDataByID(level)->GetReward()) {
            // Each reward starts with item id and count: {7, 10} and {7, 5} become one entry of
            // 15.
            const int* count = rewards.Find(reward[0]);
            rewards.Set(reward[0], (count ? *count : 0) + reward[1]);
        }
    entities.clear();
    // Different items after the eighth are left out, here and in the tips that Close opens.
    for (const auto& [id, count] : rewards)
        if (entities.size() < kMaxRewards) entities.push_back(MakeRef(ItemInfoEntity{id, count}));
}

void PlayerLevelUpUI::OnExit() {
    UIManager::DestroyWorldModel();
    BaseUI::OnExit();
}

void PlayerLevelUpUI::Close() {
    CloseImmediate(false);
    // The exchange empties the list, so a second call of Close can't open the tips again.
    if (!entities.empty()) UIManager::OpenRewardsTips(std::exchange(entities, {}));
}
