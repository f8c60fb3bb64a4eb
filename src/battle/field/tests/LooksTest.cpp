/*
 * Checks what a player sees besides the fight itself: effects tied to animations, the ring at a
 * chosen place, and the count of lost troops. Some tests build small models from text, which needs
 * only the fixture's engine; the others take units from a mission's battle. Both start something,
 * let part of its time pass, look, and look again after its end, because an effect that stays is
 * as wrong as one that never comes.
 */
#include "battle/field/looks/EffectParts.h"
#include "battle/field/looks/StateBehaviours.h"
#include "battle/field/looks/UnitModelConfig.h"
#include "battle/field/tests/BattleTest.h"
#include "battle/passive/RTSManager.h"
#include "battle/passive/UnitSelection.h"
#include "battle/screen/EndBattleUnitTab.h"
#include "engine/motion/Animator.h"
#include "engine/render/ParticleSystem.h"

namespace {

using LooksTest = BattleTest;

TEST_F(LooksTest, StatesBringTheirEffectsAndTakeBackTheirFlags) {
    Files::Write(Files::PrivateFolder() + "/Smoke.xml", "<object><ParticleSystem/></object>");
    // `rest` leads to `go` while attack_1 is set, and `go` returns when its clip of one second is
    // over. If ResetRunState didn't take the flag back, `rest` would lead straight to `go` again.
    Files::Write(Files::PrivateFolder() + "/motion/Posing.xml", R"(
        <animator>
            <clip name="still" length="1"/>
            <state name="rest" clip="still"><to state="go" if="attack_1"/></state>
            <state name="go" clip="still">
                <ResetRunState/><EffectConfigOnPose/><AnimatorParticleControlle particle="Smoke" rootName="hand"/>
                <to state="rest"/>
            </state>
        </animator>)");
    const auto model = Template::Parse(R"(
        <object class="EffectConfigOnPosePLay">
            <Animator controller="Posing"/><object name="hand"/><object id="EffectObjs" active="false"/>
        </object>)",
                                       "model")
                           ->Instantiate();
    const auto animator = model->GetComponent<Animator>();
    const auto hand = model->Child(0), glow = model->Child(1);
    // Connects the state's behaviour with the model's component; the behaviour comes from the
    // animator and the component from the model.
    animator->GetBehaviours<EffectConfigOnPose>().at(0)->EffectAction = {model->GetComponent<EffectConfigOnPosePLay>(),
                                                                         &EffectConfigOnPosePLay::Play};
    animator->SetBool("attack_1", true);
    // The first look falls in the middle of the clip, and the second, at 1.5 seconds, after its
    // end.
    Pass(0.5);
    EXPECT_TRUE(glow->IsActive() && hand->GetComponentInChildren<ParticleSystem>());
    Pass(1);
    EXPECT_EQ(animator->State().name, "rest");
    EXPECT_FALSE(glow->IsActive() || hand->GetComponentInChildren<ParticleSystem>());
}

// Derives from Object so that a delegate can call it.
struct Blows : Object {
    int count = 0;
    void Count() { ++count; }
};

TEST_F(LooksTest, AFightersAnimatorTellsWhatItDoesAndCarriesItsEffects) {
    Begin(101);
    const auto unit = AddUnit(10101, battle->Attack_Group);
    UnitBehaviorStateController animator(unit->GetComponentInChildren<Animator>());
    Blows blows;
    // Must come before the animation starts, because the controller learns from the animator's
    // states that an attack has begun or ended.
    animator.Bind(*unit);
    animator.RegisterDamageHandler({&blows, &Blows::Count});
    animator.StartPlayAnimator(BehaviorStateName::Attack);
    EXPECT_TRUE(animator.IsAttackState() && !animator.IsSkillState());
    Pass(2);
    EXPECT_EQ(blows.count, 1);
    EXPECT_EQ(animator.GetCurrentStateName(), BehaviorStateName::Idle) << "a blow ends by itself";

    FighterState state;
    state.stateName = AnimatorStateName::Skill_One;
    state.particles = {Template::Parse("<object active='false'><ParticleSystem/></object>", "smoke")};
    // Belongs to the effect with the same index in `particles`, and names the point of the model
    // that will carry it.
    state.rootNames = {"EffectPoint"};
    animator.InitParticleEffectObject(state);
    // The template is inactive, so the search has to include inactive objects. The same effect is
    // then found by the name of its state, "Skill_One".
    const auto smoke = unit->GetAttackPointGoForName("EffectPoint")->GetComponentInChildren<ParticleSystem>(true);
    ASSERT_TRUE(smoke);
    for (const bool isShown : {true, false}) {
        isShown ? animator.PlayParticleEffect("Skill_One") : animator.StopParticleEffect("Skill_One");
        EXPECT_EQ(smoke->IsActive(), isShown);
    }
}

TEST_F(LooksTest, LightGathersAtTheWeaponAsLongAsAHeroCasts) {
    Begin(101, {kFighter});
    Pass(2.5);
    const auto hero = battle->GetHeroControllerForId(kFighter);
    const auto weapon = hero->modelConfigs.front()->Owner().FindInside("EffectPoint");
    // Searches anew at each call, so it tells whether the light is there at that moment.
    const auto shines = [&] { return bool(weapon->GetComponentInChildren<ParticleSystem>()); };
    EXPECT_FALSE(shines());
    hero->PlaySkillAnimator();
    Pass(0.5);
    EXPECT_TRUE(shines());
    Pass(1.5);
    EXPECT_FALSE(shines());
}

TEST_F(LooksTest, ARingShowsWhereTheSelectedGo) {
    Begin(101);
    const auto selection = SceneObject::FindComponent<UnitSelection>();
    const auto ring = SceneObject::FindComponent<RTSManager>()->Owner().Child(0)->GetComponent<Animator>();
    selection->curSelected = {AddUnit(10101, battle->Attack_Group)};
    // The second tap goes to the same place, and the ring must play again from the start although
    // nothing about its position changes.
    for (int tap = 0; tap < 2; ++tap) {
        selection->SetTarget(battle->Owner(), {20, 0, 5});
        Pass(0.2);
        EXPECT_EQ(ring->State().name, "Tapped");
        Pass(1);
        EXPECT_EQ(ring->State().name, "Rest");
    }
    EXPECT_EQ(ring->Owner().Position(), Vector3(20, 0, 5));
}

TEST_F(LooksTest, LostTroopsAreCountedUpOnce) {
    const auto tab = Template::Parse(R"(
        <object class="EndBattleUnitTab"><object id="unitItems" class="EndBattleUnitItem" active="false">
            <image id="unitImg"/><image id="unitQulity"/><text id="unitName"/><text id="unitCount"/>
        </object></object>)",
                                     "tab")
                         ->Instantiate();
    const auto count = tab->FindInside("unitCount")->GetComponent<Text>();
    // The second call comes while the first count has hardly begun. It must neither restart the
    // count nor change its goal, so the text passes "X1" and stops at "X3", not at "X9".
    for (const int lost : {3, 9}) tab->GetComponent<EndBattleUnitTab>()->ShowUnitDatas({10101}, {lost});
    Pass(0.65);
    EXPECT_EQ(count->GetText(), "X1");
    Pass(3);
    EXPECT_EQ(count->GetText(), "X3");
}

}  // namespace
