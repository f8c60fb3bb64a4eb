#pragma once
#include <gmock/gmock.h>

#include "tests/support/Playthrough.h"

// A test that plays the shipped game. It fails when an error is logged that it does not expect.
//
//     using BagTest = GameTest;
//
//     TEST_F(BagTest, AUsedItemIsGone) {
//         GiveItem(kCrateOfMetal);
//         Start();
//         Tap("Bag");
//         Tap("Use");
//         WaitFor("The bag is empty.");
//     }
class GameTest : public testing::Test, public Playthrough {
protected:
    ~GameTest() override;
};
