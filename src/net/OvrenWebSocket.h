#pragma once

namespace engine {
class WebSocket;
}

// The web socket to the game server. Each new connection uses the next of the server's addresses. Late messages of the
// previous connection are ignored.
class OvrenWebSocket {
public:
    // After Close(), closeCallback is called. If the connection ends in any other way, errorCallback is called instead.
    Delegate<void()> openCallback, closeCallback;
    Delegate<void(const std::string& reason)> errorCallback;
    Delegate<void(std::span<const uint8_t> frame)> binaryCallback;

    void StartConnectServer();
    bool SendMessage(std::string_view bytes);  // returns false if the connection isn't open
    void Close();
    bool IsOpen() const;

private:
    Ref<engine::WebSocket> mWebSocket;
};
