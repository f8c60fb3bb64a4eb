#pragma once

// If the response to a request is lost with the connection, the client sends the request again. So that the server
// doesn't carry it out twice, the repeated request contains a key of the first attempt. The key is in a field that no
// message has, so code that doesn't know it skips it.
class RepeatedRequest {
public:
    // Returns a key that no other request ever has. `session` is the number that the server gave to the connection.
    static uint64_t KeyOf(int64_t session, uint32_t id);

    // Returns the key of an order that the device stores until the response arrives, even if the game ends meanwhile.
    static uint64_t NewOrder();
    // Keys from NewOrder begin at this number; those from KeyOf are smaller.
    static constexpr uint64_t kFirstOrder = uint64_t{1} << 62;

    static void Mark(std::string& body, uint64_t firstAttempt);
    static std::optional<uint64_t> FirstAttemptOf(std::string_view body);
};
