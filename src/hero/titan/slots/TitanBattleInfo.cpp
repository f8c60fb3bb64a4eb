#include "hero/titan/slots/TitanBattleInfo.h"

#include "hero/titan/TitanModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(TitanBattleInfo, attackIcoImage, defenceIcoImage, attackLevText, defenceLevText, attackPowerText, defencePowerText,
     attackGo, defenceGo, attackEmptyGo, defenceEmptyGo)

namespace {

struct TitanColumn {
    Handle<Image> icon;
    Handle<Text> level, power;
    Handle<SceneObject> filled, empty;

    bool Show(const Ref<Msg::BattleReportTitan>& report) const {
        const bool isThere = report && report->id != 0;
        filled->SetActive(isThere);
        empty->SetActive(!isThere);
        icon->Owner().SetActive(isThere);
        if (level) level->SetText(isThere ? Word("UI.Level", {report->level}) : "");
        if (!isThere) return false;
        power->SetText(std::to_string(report->FightScore));
        TitanModel::ShowIcon(icon);
        return true;
    }
};

}  // namespace

bool TitanBattleInfo::SetAttack(const Ref<Msg::BattleReportTitan>& report) {
    return TitanColumn{attackIcoImage, attackLevText, attackPowerText, attackGo, attackEmptyGo}.Show(report);
}

bool TitanBattleInfo::SetDefence(const Ref<Msg::BattleReportTitan>& report) {
    return TitanColumn{defenceIcoImage, defenceLevText, defencePowerText, defenceGo, defenceEmptyGo}.Show(report);
}
