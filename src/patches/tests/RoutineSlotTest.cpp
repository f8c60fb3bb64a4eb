#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "patches/PatchSlot.h"

// The linker sets these to the beginning and the end of this test program's slots. PatchSlot::All returns only those of
// the game's library.
extern "C" {
[[gnu::visibility("hidden")]] extern PatchSlot __start_patch_slots[], __stop_patch_slots[];
}

// A component whose routine has a patch slot, written as the build would insert it.
class Countdown : public Component {
public:
    Routine Count(int from);
    std::vector<int> said;

private:
    BOUND(Countdown)
};

BIND(Countdown)

Routine Countdown::Count(int from) {
    PATCH_ROUTINE_SLOT((Routine), (PatchType<Countdown>, PatchType<int>, ), (PatchGiven(*this), PatchGiven(from), ),
                       PatchTaken<Countdown&>(given[0]).Count(PatchTaken<int>(given[0 + 1])),
                       PatchReturn(&PatchTaken<Countdown&>(given[0])))
    for (; from > 0; --from) {
        said.push_back(from);
        co_await NextFrame();
    }
}

TEST(RoutineSlotTest, WhatFillsItTakesThePlaceOfTheRoutineAndCanStartIt) {
    Engine engine;
    const auto countdown = SceneObject::Create("countdown")->AddComponent<Countdown>();
    const auto countFrom = [&](int from) {
        countdown->StartRoutine(countdown->Count(from));
        for (int frame = 0; frame < 6; ++frame) engine.Frame(0.1);
        return std::exchange(countdown->said, {});
    };
    PatchSlot& slot = *std::find_if(__start_patch_slots, __stop_patch_slots, [](const PatchSlot& each) {
        return std::string_view(each.operation->signature) == "Routine Countdown::Count(int)";
    });
    Patch shorter{{[&](const Values& given) { return slot.operation->AsFunction().call({given[0], 2}); }}};
    slot.patch = &shorter;
    EXPECT_EQ(countFrom(4), (std::vector{2, 1}));
    slot.patch = nullptr;
    EXPECT_EQ(countFrom(3), (std::vector{3, 2, 1}));
}
