#pragma once
#include <span>
#include <string>
#include <string_view>

namespace engine {
class WebSocket;
}

// The connection to one of the game's servers; each new one goes to the next of them. Whatever the one before still has
// to say is not heard any more.
class OvrenWebSocket {
public:
    Delegate<void()> openCallback, closeCallback;  // closed: as we asked
    Delegate<void(const std::string& reason)> errorCallback;
    Delegate<void(std::span<const uint8_t> frame)> binaryCallback;

    void StartConnectServer();
    bool SendMessage(std::string_view bytes);  // false while it is not open
    void Close();
    bool IsOpen() const;

private:
    Ref<engine::WebSocket> mWebSocket;
};
