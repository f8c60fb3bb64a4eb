#include "battle/passive/RTSManager.h"
#include "ui/windows/BaseUI.h"

// The popup that asks whether the player gives up the battle.
class BattleSetting : public BaseUI {
public:
    void EndBattle() {
        CloseOnlyInCode(/*closeNow=*/true);
        RTSManager::GetInstance()->NotifyEndBattle(EndBattleType::Retreat);
    }

private:
    BOUND(BattleSetting)
};

BIND(BattleSetting, EndBattle)
