#pragma once
#include "engine/data/Bytes.h"

namespace engine {

// An encrypted connection to a server for binary messages in both directions.
//
// It connects in the next network phase of a frame, so that listeners can be added after the call. Its events also come
// in that phase, never during one of the calls below. It stays connected even if nothing refers to it.
class WebSocket : public Object {
public:
    static Ref<WebSocket> Connect(const std::string& address);  // `address` has the form "wss://host:port/"

    bool IsOpen() const;
    bool Send(std::span<const uint8_t> message);  // returns false if the connection isn't open
    void Close();

    Signal<> onOpen;
    Signal<std::span<const uint8_t>> onMessage;
    // Exactly one of these two signals is emitted at the end: `onClosed` after `Close`, `onError` in all other cases.
    Signal<> onClosed;
    Signal<const std::string&> onError;

    struct Link;
    explicit WebSocket(std::weak_ptr<Link> link);

private:
    std::weak_ptr<Link> link_;
};

}  // namespace engine
