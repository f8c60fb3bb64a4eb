/*
 * Checks that an amount chooser keeps typed text and button steps within the range given to
 * `Init`.
 */
#include "ui/widgets/AmountChooser.h"

#include "ui/tests/WindowTest.h"

namespace {

class AmountChooserTest : public WindowTest {
protected:
    AmountChooserTest()
        : amount(Assets::Current()
                     .Get<Template>("Prefab2/AmountChooser")
                     ->Instantiate(UIManager::GetWindowRoot())
                     ->GetComponent<AmountChooser>()) {}
    Handle<AmountChooser> amount;
};

TEST_F(AmountChooserTest, WhateverIsTypedBecomesANumberThatCanBeChosen) {
    amount->Init(1, 50, {});
    // Text that is not wholly a number, such as "12x", gives the minimum of 1. Numbers above the
    // range give 50, even one too large for an int.
    for (const auto& [typed, count] : std::map<std::string, int>{
             {"7", 7}, {"", 1}, {"0", 1}, {"-3", 1}, {"many", 1}, {"12x", 1}, {"51", 50}, {"99999999999999", 50}}) {
        amount->InputNum(typed);
        EXPECT_EQ(amount->Count(), count) << typed;
    }
}

TEST_F(AmountChooserTest, StepsStayWithinWhatThereIs) {
    int changes = 0;
    amount->Init(1, 2, [&] { ++changes; });
    amount->SetCount(1);
    // Counting starts after the setup. Of the three steps below, just the one from 1 to 2 calls
    // back.
    changes = 0;
    amount->ReduceCount();
    EXPECT_EQ(amount->Count(), 1);
    amount->AddCount();
    amount->AddCount();
    EXPECT_EQ(amount->Count(), 2);
    EXPECT_EQ(changes, 1);
    amount->Init(1, 1, {});
    EXPECT_EQ(amount->Count(), 1);
    amount->AddCount();
    EXPECT_EQ(amount->Count(), 1);
}

}  // namespace
