#pragma once
#include <gmock/gmock.h>

#include "tests/support/Playthrough.h"

// A test that plays the shipped game. It fails when an error is logged that it does not expect.
//
//     using BagTest = GameTest;
//
//     TEST_F(BagTest, AllPiecesOfAnItemAreUsed) {
//         Start();
//         Tap("Bag");
//         Tap("Resources");
//         Tap("Use");
//         WaitFor("Used: 5 × Energy");
//     }
class GameTest : public testing::Test, public Playthrough {
protected:
    ~GameTest() override;
};
