#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/data/Bytes.h"
#include "server/host/Identity.h"

namespace server {

// What a client asks for.
struct Request {
    std::string method, path;                           // the path without its query
    std::map<std::string, std::string> query, headers;  // names of headers in lower case
    std::string body;
};

// What it gets. A client that asks for the rest of a file gets it without the handler's help.
struct Answer {
    int status = 200;
    std::string body;
    std::map<std::string, std::string> headers;

    // Bad manners, so that tests can see how a client copes with them.
    std::optional<std::string> raw;       // these bytes in place of a proper answer
    size_t cutAfter = std::string::npos;  // the connection breaks after so many bytes
    size_t bytesPerPoll = 0;              // above 0: it comes slowly
};

// The server's end of a web socket.
class Socket {
public:
    virtual ~Socket() = default;
    virtual void Send(std::span<const uint8_t> message) = 0;
    virtual void Close() = 0;
    virtual void Cut() = 0;                       // without a word, as when a cable is pulled
    virtual void SendRaw(std::string bytes) = 0;  // past the protocol
    std::function<void(std::span<const uint8_t>)> onMessage;
    std::function<void()> onEnd;
};

// A web server on this machine: HTTP and web sockets on one port, each with or without TLS. It only works
// inside Poll, so a test can run it beside the game in one thread.
class WebServer {
public:
    explicit WebServer(int port = 0, Identity identity = Identity::Make());  // port 0: any that is free
    ~WebServer();

    // What one client may cost. Whoever goes beyond it is dropped.
    struct Limits {
        size_t largestMessage = 32 << 20;  // bytes
        size_t mostUnread = SIZE_MAX;      // bytes that wait for him on a web socket
        size_t mostVisits = 500;           // connections that are no web sockets, of all clients together
        double patience = 60;              // seconds of the machine for a request and its answer
    } limits;

    std::function<Answer(const Request&)> onRequest;
    std::function<void(std::shared_ptr<Socket>, const Request&)> onSocket;
    std::function<bool()> hasRoomForSocket = [] { return true; };  // else the client is told so

    void Poll(double patience = 0);  // waits up to so many seconds for something to do
    int Port() const;
    std::string Address(const std::string& scheme) const;  // "https://localhost:1234/"
    // What clients have to trust.
    const std::string& Certificate() const;

    struct Work;

private:
    std::unique_ptr<Work> work_;
};

}  // namespace server
