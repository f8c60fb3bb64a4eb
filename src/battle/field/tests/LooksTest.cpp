#include "battle/field/looks/EffectParts.h"
#include "battle/field/looks/StateBehaviours.h"
#include "battle/field/tests/BattleTest.h"
#include "battle/screen/EndBattleUnitTab.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/render/ParticleSystem.h"
#include "engine/text/Text.h"

namespace {

using LooksTest = BattleTest;

TEST_F(LooksTest, StatesBringTheirEffectsAndTakeBackTheirFlags) {
    Files::Write(Files::PrivateFolder() + "/Smoke.xml", "<object><ParticleSystem/></object>");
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
    animator->GetBehaviours<EffectConfigOnPose>().at(0)->EffectAction = {model->GetComponent<EffectConfigOnPosePLay>(),
                                                                         &EffectConfigOnPosePLay::Play};
    animator->SetBool("attack_1", true);
    Pass(0.5);
    EXPECT_TRUE(glow->IsActive() && hand->GetComponentInChildren<ParticleSystem>());
    Pass(1);
    EXPECT_EQ(animator->State().name, "rest");
    EXPECT_FALSE(glow->IsActive() || hand->GetComponentInChildren<ParticleSystem>());
}

TEST_F(LooksTest, LostTroopsAreCountedUpOnce) {
    const auto tab = Template::Parse(R"(
        <object class="EndBattleUnitTab"><object id="unitItems" class="EndBattleUnitItem" active="false">
            <image id="unitImg"/><image id="unitQulity"/><text id="unitName"/><text id="unitCount"/>
        </object></object>)",
                                     "tab")
                         ->Instantiate();
    const auto count = tab->FindInside("unitCount")->GetComponent<Text>();
    for (const int lost : {3, 9}) tab->GetComponent<EndBattleUnitTab>()->ShowUnitDatas({11201}, {lost});
    Pass(0.65);
    EXPECT_EQ(count->GetText(), "X1");
    Pass(3);
    EXPECT_EQ(count->GetText(), "X3");
}

}  // namespace
