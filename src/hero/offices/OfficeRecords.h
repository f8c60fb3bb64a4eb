#pragma once
#include "gds/HeroArchaeology.h"
#include "gds/UnactiveSkill.h"
#include "rules/HeroStatus.h"

// The data that HeroModel provides about offices and explorations.

// A line of the proposal for all offices: the name of an office, or an effect with its current and its proposed value.
struct HeroAppointOneKeyCellData {
    int OfficeId = 0;
    bool IsTitle = false;
    std::string TitleKey;
    int effectId = 0;
    float OldValue = 0, newValue = 0;
};

// An effect of a skill that only works in an office.
struct AppointAttributeData {
    int effectId = 0;
    Ref<Ovren::GDS::UnactiveSkill> skill;
    int index = 0;

    int GetValue() const;
};

enum class HeroArchaeologyConditionType : int32_t {
    none = 0,
    HeroNumTotal = 1,
    HeroStar = 2,
    HeroLevel = 3,
    HeroProfession = 4,
    HeroQuality = 5
};

// A condition that the team of an exploration must meet.
struct HeroArchaeologyConditionData {
    HeroArchaeologyConditionData(HeroArchaeologyConditionType kind, Values parameters, bool isCan);

    bool IsCan;  // whether the team that `HeroModel::SetCondition()` has checked last meets the condition
    std::string Key;
    Values Objs;  // parameters of the text with the key `Key`
};

// An exploration with its table row.
struct HeroArchaeologyTaskItemData {
    Ref<Msg::ArchaeologysTask> Task;
    Ref<Ovren::GDS::HeroArchaeology> Archaeology;
};
