#include "ui/tips/SlideTipManager.h"

#include "ui/tests/WindowTest.h"

namespace {

class TestTips : public SlideTipControl {
public:
    static inline int taps = 0;
    void InitData(const Values& parameters) override {
        Item->SetTitle(parameters[0].As<Ref<Msg::PushWorldMarchBattle>>()->desName, "Tap for the report");
        Item->OnEnter();
    }
    void SlideClick() override { ++taps; }
};

class SlideTipTest : public WindowTest {
protected:
    SlideTipTest() {
        for (const auto type : {SlideTipType::Monster, SlideTipType::Scout, SlideTipType::Battle})
            SlideTipManager::AddKind<TestTips>(type);
        SlideTipManager::Instance()->SetParent(UIManager::GetMenuRoot());
    }
    ~SlideTipTest() override { SlideTipManager::Instance()->Init(); }

    void Push(int marchType, const std::string& name) {
        SlideTipManager::Instance()->ShowSlideTip(
            MakeRef<Msg::PushWorldMarchBattle>(Msg::PushWorldMarchBattle{.marchType = marchType, .desName = name}));
    }
    Handle<SlideTipItem> Shown() { return UIManager::GetMenuRoot()->GetComponentInChildren<SlideTipItem>(); }
};

TEST_F(SlideTipTest, OneNoticeTakesThePlaceOfTheOther) {
    TestTips::taps = 0;
    Push(0, "First");
    Wait(0.5);
    const auto first = Shown();
    EXPECT_GT(first->Owner().LocalPosition().x, -10);
    Push(1, "Second");
    EXPECT_LT(Shown()->Owner().LocalPosition().x, -700);
    EXPECT_EQ(UIManager::GetMenuRoot()->GetComponentsInChildren<SlideTipItem>().size(), 1u);
    Push(2, "Nobody hears of this");
    Wait(9);
    EXPECT_TRUE(Shown());
    Wait(2);
    EXPECT_FALSE(Shown());

    Push(9, "Third");
    Wait(0.5);
    Shown()->OnClick();
    EXPECT_EQ(TestTips::taps, 1);
    Wait(1);
    EXPECT_FALSE(Shown());
}

}  // namespace
