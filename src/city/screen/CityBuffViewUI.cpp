#include "city/screen/CityBuffViewUI.h"

#include "app/AppConfig.h"
#include "city/bag/BuffModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIName.h"

BIND(CityBuffViewUI, groups, OpenHelpDetail)
TEMPLATES(CityBuffViewUI, "CityBUFF")

namespace {
constexpr int kSubscriptionBuff = 20;  // a buff
constexpr int kHelpPage = 25;
constexpr BuffStateType kGroups[] = {BuffStateType::CombatEffect, BuffStateType::MilitaryStrategy,
                                     BuffStateType::ResourceBuff};
}  // namespace

void CityBuffViewUI::InitUIData(const Values&) {
    AddEventHandler(EventName::ChangeBuff, &CityBuffViewUI::BuffData);
    RegisterHandler();
    BuffData();
}

void CityBuffViewUI::BuffData() {
    cells_.resize(std::size(kGroups));
    const auto config = AppConfig::Instance();
    for (size_t i = 0; i < std::min(groups.size(), std::size(kGroups)); ++i) {
        auto buffs = BuffModel::GetBuffListForBuffType(kGroups[i]);
        if (!config || !config->OpenSub)
            std::erase_if(buffs, [](const auto& buff) { return buff->GetID() == kSubscriptionBuff; });
        std::ranges::stable_partition(buffs,
                                      [](const auto& buff) { return Model<BuffModel>()->IsBuffExist(buff->GetID()); });
        OvrenUtils::AddItems(buffs, groups[i], cells_[i], UIName::UI_CityBuffCell);
    }
}

void CityBuffViewUI::OpenHelpDetail() { OpenHelp(kHelpPage); }
