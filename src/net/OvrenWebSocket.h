#pragma once
#include <span>
#include <string>
#include <string_view>

namespace engine {
class WebSocket;
}

// The connection to one of the game's servers. Each new connection uses the next server. Messages of the previous
// connection are then ignored.
class OvrenWebSocket {
public:
    Delegate<void()> openCallback, closeCallback;  // closeCallback is only called after Close()
    Delegate<void(const std::string& reason)> errorCallback;
    Delegate<void(std::span<const uint8_t> frame)> binaryCallback;

    void StartConnectServer();
    bool SendMessage(std::string_view bytes);  // returns false if the connection isn't open
    void Close();
    bool IsOpen() const;

private:
    Ref<engine::WebSocket> mWebSocket;
};
