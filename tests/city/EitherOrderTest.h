#pragma once
#include "tests/support/Belongings.h"
#include "tests/support/GameTest.h"
#include "ui/windows/UIName.h"

// A play-through that runs twice: with the server's pushes before its answers, and after them.
class EitherOrderTest : public GameTest, public testing::WithParamInterface<bool> {
protected:
    void Start() {
        GameTest::Start();
        PushAfterAnswers(GetParam());
    }
    void EmptyBag() {
        Change([](server::Player& player) { player.Get<Msg::BagList>().bagInfo.clear(); });
    }
    // The bag shows what the server knows.
    void ExpectSameBag() {
        Wait(0.5);
        std::map<int, int> shown, known;
        for (const auto& item : Model<BagModel>()->GetAllBagCount()) shown[item->id] = item->count;
        for (const auto& item : OnServer<Msg::BagList>().bagInfo) known[item->id] = item->count;
        EXPECT_EQ(shown, known);
    }
};

#define IN_EITHER_ORDER(Suite)                               \
    INSTANTIATE_TEST_SUITE_P(Pushes, Suite, testing::Bool(), \
                             [](const auto& order) { return order.param ? "AfterAnswers" : "BeforeAnswers"; })
