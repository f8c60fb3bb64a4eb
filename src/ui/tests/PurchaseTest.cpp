#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/AutoPlayer.h"
#include "net/ModelManager.h"
#include "ui/tests/WindowTest.h"

namespace {

class PurchaseTest : public WindowTest {
protected:
    PurchaseTest() {
        WriteWindow("Shop", "TypeMenu");
        const auto purse = MakeRef<ResourceModel>();
        purse->GameMoney = 100;
        ModelManager::GetInstance().RegisterModel(purse);
    }
    ~PurchaseTest() override { ModelManager::GetInstance().UnRegisterModel(); }

    void Buy(int price) {
        OvrenUtils::OpenPurchaseUi(
            price, [this] { done += "bought "; }, {.Desc = "Finish?", .confirmName = "Pay"},
            [this] { done += "not bought "; });
    }
    AutoPlayer player;
    std::string done;
};

TEST_F(PurchaseTest, ThePlayerIsAskedUntilHeDoesNotWantIt) {
    Buy(100);
    player.Tap("paymentTipsToggle");
    player.Tap("Pay");
    player.Wait(1);
    EXPECT_EQ(done, "bought ");
    Buy(100);
    EXPECT_EQ(done, "bought bought ");
    EXPECT_EQ(UIManager::GetCurrentUIName(), "");

    OvrenUtils::OpenPurchaseUiNotWithPaymentTips(100, [this] { done += "asked "; });
    player.WaitFor("costGroup");
    EXPECT_FALSE(player.Sees("paymentTipsToggle"));
    player.Tap("costGroup");
    player.Wait(1);
    EXPECT_EQ(done, "bought bought asked ");
    EXPECT_TRUE(PlayerPreferenceData::IsOpenPaymentTips.Get());
}

TEST_F(PurchaseTest, WithoutEnoughMoneyItLeadsToTheShop) {
    PlayerPreferenceData::IsOpenPaymentTips.Set(true);
    Buy(101);
    player.Tap("normalGroup");
    player.Wait(1);
    EXPECT_EQ(done, "not bought ");
    EXPECT_EQ(UIManager::GetCurrentUIName(), "Shop");
}

}  // namespace
