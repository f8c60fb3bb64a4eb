#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/Dice.h"

namespace {

// No test depends on the dice that another has thrown. --gtest_repeat throws others in each round.
class DiceOfEachTest : public testing::EmptyTestEventListener {
    void OnTestIterationStart(const testing::UnitTest&, int iteration) override { iteration_ = iteration; }

    void OnTestStart(const testing::TestInfo&) override {
        const char* wish = std::getenv("DICE");
        seed_ = wish ? std::strtoul(wish, nullptr, 10) : 1 + iteration_;
        engine::Dice::Seed(seed_);
    }

    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed())
            std::printf("DICE=%u plays %s.%s again.\n", seed_, test.test_suite_name(), test.name());
    }

    uint32_t seed_ = 0;
    int iteration_ = 0;
};

}  // namespace

int main(int argc, char** argv) {
    setenv("TZ", "UTC", 1);  // the game reads the device's time of day
    testing::InitGoogleMock(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new DiceOfEachTest);
#ifdef KARNVELDE_QUICK
    if (GTEST_FLAG_GET(filter) == "*") GTEST_FLAG_SET(filter, "-*Patch*");  // this build has no slots for them
#endif
    return RUN_ALL_TESTS();
}
