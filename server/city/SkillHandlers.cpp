#include "gds/PlayerActiveSkill.h"
#include "gds/PlayerTech.h"
#include "rules/EffectId.h"
#include "rules/QuickUseId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/city/Skills.h"
#include "server/player/Strength.h"

namespace server {

namespace {

using Skill = Ref<Ovren::GDS::PlayerActiveSkill>;

std::map<int, SkillEffect::Action>& SkillEffects() {
    static std::map<int, SkillEffect::Action> effects;
    return effects;
}

auto& UsedTimes(Player& player) { return player.Get<Msg::PlayerActiveSkillCDS>().UsedTimes; }

bool IsLearned(Player& player, const Ovren::GDS::PlayerActiveSkill& skill) {
    const auto& plans = player.Get<Msg::TalentInfo>();
    return std::ranges::any_of(plans.Pages, [&](const auto& page) {
        return page->PageId == plans.CurPage && page->Points.Contains(skill.GetPlayerTechId());
    });
}

// Computes the player's effects again, because a skill has begun or ended. No record has to be changed for this:
// EffectSource `ofSkills` finds the running skills by the times at which they were used.
void RecountSkills(Player& player) {
    City(player).ChangeEffects([] {});
}

const Timer effectEnds("SkillEnds", [](Player& player, int64_t) { RecountSkills(player); });

}  // namespace

SkillEffect::SkillEffect(int effect, Action action) { SkillEffects()[effect] = std::move(action); }

void SkillGifts::Add(Kind kind, int id, int64_t count) {
    if (count > 0)
        list.push_back(MakeRef(
            Msg::ItemData{.type = kind, .id = id, .count = static_cast<int32_t>(std::min<int64_t>(count, INT32_MAX))}));
}

static const Mirror<Msg::PlayerActiveSkillCDS> usedTimes;

// Adds the effects of the skills that are still running.
static const EffectSource ofSkills([](Player& player, EffectSums& sums) {
    for (const auto& [id, used] : UsedTimes(player)) {
        const Skill skill = PlayerActiveSkillManager::Instance()->GetDataByID(id);
        if (skill && used + skill->GetLastTime() > player.Now()) sums.Add(skill->GetEffect());
    }
});

static const SkillEffect breakthrough(EffectId::CutTechTime, [](Player& player, int value, SkillGifts&) {
    ItemEffect::Work(player, ItemEffectId::SpeedUp, {.amount = value, .quickUseId = QuickUseId::SpeedUpResearch});
});
static const SkillEffect secondWind(EffectId::StaminaOfSkill, [](Player& player, int value, SkillGifts&) {
    Strength(player, Strength::Marches).Add(value);
});

static const Handler onUsePlayerActiveSkill([](Player& player, const Msg::UsePlayerActiveSkill& request) {
    const Skill skill = PlayerActiveSkillManager::Instance()->GetDataByID(request.SkillId);
    Require(skill && IsLearned(player, *skill), "ErrorCode_NotResearched");
    const int32_t* used = UsedTimes(player).Find(request.SkillId);
    Require(!used || *used + skill->GetLastTime() + skill->GetCoolDown() <= player.Now(), "ErrorCode_TooEarly");

    SkillGifts gifts;
    UsedTimes(player).Set(request.SkillId, static_cast<int32_t>(player.Now()));
    if (skill->GetLastTime() > 0) {
        RecountSkills(player);
        effectEnds.Start(player, request.SkillId, player.Now() + skill->GetLastTime());
    }
    for (const auto& effect : skill->GetEffect()) {
        const auto found = SkillEffects().find(effect.at(0));
        Require(found != SkillEffects().end() || skill->GetLastTime() > 0, "ErrorCode_NotOpen");
        if (found != SkillEffects().end()) found->second(player, effect.at(1), gifts);
    }
    return Msg::UsePlayerActiveSkillResult{.items = std::move(gifts.list)};
});

}  // namespace server
