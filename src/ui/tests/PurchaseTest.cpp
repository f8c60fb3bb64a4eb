#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "core/PlayerPreferenceData.h"
#include "net/ModelManager.h"
#include "tests/support/AutoPlayer.h"
#include "ui/tests/WindowTest.h"

namespace {

class PurchaseTest : public WindowTest {
protected:
    PurchaseTest() {
        WriteWindow("Shop", "TypeMenu");
        purse->GameMoney = 100;
        ModelManager::GetInstance().RegisterModel(purse);
    }
    ~PurchaseTest() override { ModelManager::GetInstance().UnRegisterModel(); }

    void Buy(int price) {
        OvrenUtils::OpenPurchaseUi(
            price, [this] { done += "bought "; }, {.Desc = "Finish?", .confirmName = "Pay"},
            [this] { done += "not bought "; });
    }
    const Ref<ResourceModel> purse = MakeRef<ResourceModel>();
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

// The price that the player has read may differ from the price when the player confirms.
TEST_F(PurchaseTest, ThePlayerPaysWhatHeHasReadOrIsAskedAnew) {
    int price = 10;
    const Purchase purchase{.price = [&] { return price; },
                            .buy = [&] { done += fmt::format("paid {} ", price); },
                            .cancelled = [&] { done += "nothing "; }};
    const auto offer = [&](int now, int shown) {
        done.clear();
        price = now;
        purchase.Offer(shown);
        player.Wait(0.3);
    };
    offer(10, 10);
    price = 12;
    player.Tap("costGroup");
    player.WaitFor("12");
    player.Wait(1);
    EXPECT_EQ(done, "");
    price = 7;  // a lower price is shown without asking again
    player.WaitFor("7");
    player.Tap("costGroup");
    player.Wait(1);
    EXPECT_EQ(done, "paid 7 ");

    PlayerPreferenceData::IsOpenPaymentTips.Set(true);
    for (const auto& [now, shown, expected] :
         {std::tuple(10, 10, "paid 10 "), {5, 10, "paid 5 "}, {0, 0, "paid 0 "}, {-1, 10, "nothing "}, {11, 10, ""}}) {
        offer(now, shown);
        EXPECT_EQ(done, expected) << now << " where he has read " << shown;
    }
    price = -1;  // the offer has ended
    player.Wait(2);
    EXPECT_EQ(done, "nothing ");
    EXPECT_EQ(UIManager::GetCurrentUIName(), "");

    offer(101, 101);
    purse->GameMoney = 500;
    player.Tap("normalGroup");
    player.Wait(1);
    EXPECT_EQ(UIManager::GetCurrentUIName(), "Shop") << "whatever has come meanwhile";
    EXPECT_EQ(done, "nothing ");
}

}  // namespace
