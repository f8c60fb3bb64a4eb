#pragma once
#include <memory>
#include <string>

#include "engine/Delegate.h"
#include "engine/data/Bytes.h"

namespace engine {

// A lasting connection to a server that carries binary messages both ways, always encrypted.
//
// It connects in the next frame, so there is time to listen. Its events come in the network part of a
// frame, never inside one of the calls below. It stays connected even if nobody keeps it.
class WebSocket : public Object {
public:
    static Ref<WebSocket> Connect(const std::string& address);  // "wss://host:port/"

    bool IsOpen() const;
    bool Send(std::span<const uint8_t> message);  // false when it is not open
    void Close();

    Signal<> onOpen;
    Signal<std::span<const uint8_t>> onMessage;
    // Just one of these comes at the end: it was closed as we asked, or it ended for any other reason.
    Signal<> onClosed;
    Signal<const std::string&> onError;

    struct Link;
    explicit WebSocket(std::weak_ptr<Link> link);

private:
    std::weak_ptr<Link> link_;
};

}  // namespace engine
