#include "net/OvrenWebSocket.h"

#include "core/OvrenConstant.h"
#include "engine/web/WebSocket.h"

// Returns the address for a web socket: "wss://host/" for "https://host/".
static std::string SocketAddress(std::string address) {
    for (const std::string_view scheme : {"http://", "https://"})
        if (address.starts_with(scheme)) address.erase(0, scheme.size());
    return "wss://" + address;
}

void OvrenWebSocket::StartConnectServer() {
    if (mWebSocket) {
        mWebSocket->onOpen.Clear();
        mWebSocket->onMessage.Clear();
        mWebSocket->onError.Clear();
        mWebSocket->onClosed.Clear();
    }
    mWebSocket = WebSocket::Connect(SocketAddress(OvrenConstant::SERVER_URL.Next()));
    mWebSocket->onOpen.Add(openCallback);
    mWebSocket->onMessage.Add(binaryCallback);
    mWebSocket->onError.Add(errorCallback);
    mWebSocket->onClosed.Add(closeCallback);
}

bool OvrenWebSocket::SendMessage(std::string_view bytes) { return IsOpen() && mWebSocket->Send(AsBytes(bytes)); }

void OvrenWebSocket::Close() {
    if (mWebSocket) mWebSocket->Close();
}

bool OvrenWebSocket::IsOpen() const { return mWebSocket && mWebSocket->IsOpen(); }
