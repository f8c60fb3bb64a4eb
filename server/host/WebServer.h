#pragma once
#include "engine/data/Bytes.h"
#include "server/host/Identity.h"

namespace server {

// A client's request.
struct WebRequest {
    std::string method, path;                           // HTTP method, and path without the query
    std::map<std::string, std::string> query, headers;  // names of headers in lower case
    std::string body;
};

// The response to a request. `body` is always the whole file: if the client asks only for the rest of it, the server
// removes the beginning.
struct WebAnswer {
    int status = 200;
    std::string body;
    std::map<std::string, std::string> headers;

    // Faults that a test can add to the response, to see how a client copes with them.
    std::optional<std::string> raw;       // bytes that are sent instead of a proper response
    size_t cutAfter = std::string::npos;  // number of bytes after which the connection breaks
    size_t bytesPerPoll = 0;              // bytes that each Poll sends of a slow response; 0 means all at once
};

// The server's end of a web socket.
class Socket {
public:
    virtual ~Socket() = default;
    virtual void Send(std::span<const uint8_t> message) = 0;
    virtual void Close() = 0;
    virtual void Cut() = 0;                       // breaks the connection without closing it, as when a cable is pulled
    virtual void SendRaw(std::string bytes) = 0;  // sends these bytes as they are, without the web socket's protocol
    std::function<void(std::span<const uint8_t>)> onMessage;
    std::function<void()> onEnd;
};

// A web server on this machine: HTTP and web sockets on one port, each with or without TLS. It only works
// inside Poll, so a test can run it beside the game in one thread.
class WebServer {
public:
    explicit WebServer(int port = 0, Identity identity = Identity::Make());  // port 0 means any free port
    ~WebServer();

    // Limits for what clients can cost the server. A connection that exceeds one is closed.
    struct Limits {
        size_t largestMessage = 32 << 20;  // bytes
        size_t maxUnread = SIZE_MAX;       // bytes that a client may leave unread on a web socket
        // Connections that are no web sockets, of all clients together; beyond this number, the idlest one is closed.
        size_t maxVisits = 500;
        double patience = 60;  // seconds of real time for a request and its response
    } limits;

    std::function<WebAnswer(const WebRequest&)> onRequest;
    std::function<void(std::shared_ptr<Socket>, const WebRequest&)> onSocket;
    // Asked before a web socket is opened. If the function returns false, the client is told that the server is full.
    std::function<bool()> hasRoomForSocket = [] { return true; };

    // Serves the clients. If there is nothing to do, waits up to `patience` seconds for a client.
    void Poll(double patience = 0);
    int Port() const;
    std::string Address(const std::string& scheme) const;  // returns for example "https://localhost:1234/"
    // Returns the certificate that clients have to trust, as a PEM text.
    const std::string& Certificate() const;

    struct Work;

private:
    std::unique_ptr<Work> work_;
};

}  // namespace server
