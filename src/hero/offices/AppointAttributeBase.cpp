#include "hero/offices/AppointAttributeBase.h"

#include "city/screen/EffectModel.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "gds/Effect.h"
#include "gds/HeroNew.h"
#include "hero/offices/OfficeRecords.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "net/ModelManager.h"
#include "rules/OfficeRules.h"
#include "ui/text/LocalizationMgr.h"

BIND(AppointAttributeBase, AttrName, AttrValue, upArrow, downArrow)
BIND(AppointCellAttbuteInfo)
BIND(AppointCellSkillAttbuteInfo, IconImages)
BIND(HeroAppointOneKeyCellInfo, Title, Info, TitleText, AttriNewValue)
BIND(AppointmentEffectCellInfo, IconImages)

void AppointAttributeBase::Init(const Values&) { SetUpOrDown(0, 0); }

void AppointAttributeBase::SetUpOrDown(float oldValue, float value) {
    if (upArrow) upArrow->SetActive(oldValue < value);
    if (downArrow) downArrow->SetActive(oldValue > value);
}

bool AppointAttributeBase::ShowEffect(int effectId, float value) {
    const auto effect = EffectManager::Instance()->GetDataByID(effectId);
    if (!effect) return false;
    AttrName->SetText(Word(effect->GetName()));
    AttrValue->SetText(Model<EffectModel>()->GetEffectValueForType(effectId, static_cast<int>(value)));
    return true;
}

void AppointCellAttbuteInfo::Init(const Values& list) {
    AppointAttributeBase::Init(list);
    const float value = list[1].As<float>();
    Owner().SetActive(list[0].As<int>() > 0);
    ShowEffect(list[0].As<int>(), value);
    if (value > 0) SetUpOrDown(list[2].As<float>(), value);
}

void AppointCellSkillAttbuteInfo::Init(const Values& list) {
    Owner().SetActive(true);
    AppointAttributeBase::Init(list);
    const auto entry = list[0].As<Ref<AppointAttributeData>>();
    const auto value = static_cast<float>(entry->GetValue());
    if (ShowEffect(entry->effectId, value))
        IconImages->SetSprite(
            AssetManager::Instance()->LoadSpriteFromAtlas(entry->skill->GetIcon(), AssetManager::Atlas_Unit));
    if (list[1]) SetUpOrDown(static_cast<float>(list[1].As<Ref<AppointAttributeData>>()->GetValue()), value);
}

void HeroAppointOneKeyCellInfo::ChangeData(int, const Value& item) {
    const auto line = item.As<Ref<HeroAppointOneKeyCellData>>();
    Title->SetActive(line->IsTitle);
    Info->SetActive(!line->IsTitle);
    if (line->IsTitle) return TitleText->SetText(Word(line->TitleKey));
    SetUpOrDown(line->OldValue, line->newValue);
    if (!ShowEffect(line->effectId, line->OldValue))
        return OvrenDebug::LogError(fmt::format("{}不存在于Effect ！！！", line->effectId));
    AttriNewValue->SetText(
        Model<EffectModel>()->GetEffectValueForType(line->effectId, static_cast<int>(line->newValue)));
}

void AppointmentEffectCellInfo::ChangeData(int, const Value& item) {
    const auto effect = item.As<Ref<Msg::OfficialEffect>>();
    ShowFirst(IconImages, 0);
    if (!ShowEffect(effect->EffectId, static_cast<float>(effect->Value))) return;
    for (size_t i = 0; i < std::min(IconImages.size(), effect->Heros.size()); ++i) {
        const auto hero = effect->Type == OfficeRules::kFromHeroes
                              ? HeroNewManager::Instance()->GetDataByID(effect->Heros[i])
                              : nullptr;
        if (!hero && effect->Type != OfficeRules::kFromAttributes) continue;
        IconImages[i]->SetSprite(hero ? HeroModel::GetIcon(hero->GetIcon())
                                      : HeroModel::GetAttributeBaseIcon(effect->Heros[i]));
        IconImages[i]->Owner().SetActive(true);
    }
}
