#include <future>

#include "tests/support/OnlineTest.h"
#include "tests/support/SmallClient.h"

using DevicesTest = OnlineTest;

TEST_F(DevicesTest, ALoginOnASecondDeviceEndsTheGameOnTheFirst) {
    const auto play = [port = server->Port()] {
        const auto ask = [](SmallClient& device) { device.Ask("Area.GetServerTime", Msg::ServerTimeInfo{}); };
        SmallClient first(port, "player", "secret"), second(port, "player", "secret");
        ask(second);
        EXPECT_ANY_THROW(ask(first));
    };
    auto devices = std::async(std::launch::async, play);
    while (devices.wait_for(std::chrono::seconds(0)) != std::future_status::ready) Work(0);
    devices.get();
}
