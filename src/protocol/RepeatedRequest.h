#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A request whose answer got lost with the connection is sent again. So that nothing is done twice, it then names
// the first attempt, in a field that no message has: who does not know it skips it.
class RepeatedRequest {
public:
    // Names a request for good. `session` is the number that the server gave the connection.
    static uint64_t KeyOf(int64_t session, uint32_t id);

    // The same for an order that the device keeps until it is answered, also when the game ends meanwhile.
    static uint64_t NewOrder();
    static constexpr uint64_t kFirstOrder = uint64_t{1} << 62;  // connections are not numbered that high

    static void Mark(std::string& body, uint64_t firstAttempt);
    static std::optional<uint64_t> FirstAttemptOf(std::string_view body);
};
