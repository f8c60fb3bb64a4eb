#pragma once
#include "engine/data/Bytes.h"

namespace engine {

// Requests a file or other data from a web server. The request doesn't start before the next network phase of a frame,
// so its settings can be changed after the call:
//
//     auto request = HttpRequest::Get(address, Delegate<void(HttpRequest&)>(this, &News::OnAnswer));
//     request->timeout = 20;
//
// The handler is called in the network phase of a frame. It is called once when the request ends in any way. If the
// response is streamed, it is also called whenever a part has arrived.
// The request goes on even if nothing refers to it.
class HttpRequest : public Object {
public:
    enum class State {
        Queued,
        Processing,
        Finished,  // the response is complete, but its status may be an error
        Error,
        Aborted,
        ConnectionTimedOut,
        TimedOut,
    };
    using Handler = Delegate<void(HttpRequest&)>;

    // Requests the content of an address, which may also be that of a file in the package; see Files.
    static Ref<HttpRequest> Get(std::string address, Handler handler = {});

    Handler handler;
    double connectTimeout = 20;  // seconds of real time that connecting to the server may take
    double timeout = 60;         // seconds for the whole response; if it is streamed, the longest time without new data
    uint64_t firstByte = 0;      // position of the first byte to request, for continuing an interrupted download
    size_t streamed = 0;         // if above 0, the handler is called for each part of at least this many bytes
    uint64_t largest = 64 << 20;  // most bytes of a response; a longer one ends with an error
    std::map<std::string, std::string> headers;

    void Abort();

    State GetState() const { return state_; }
    bool IsDone() const { return state_ > State::Processing; }
    bool IsSuccess() const { return state_ == State::Finished && status_ >= 200 && status_ < 300; }
    const std::string& ErrorText() const { return error_; }
    const std::string& Address() const { return address_; }

    // HTTP status of the response; 0 until its body begins or the request has finished.
    int Status() const { return status_; }
    std::string Header(std::string_view name) const;
    uint64_t Received() const { return received_; }  // bytes of the response's body that have arrived so far
    // The body of the response. If it is streamed: the bytes that have arrived since the last TakeBody.
    const Bytes& Body() const { return body_; }
    std::string_view Text() const { return AsText(body_); }
    Bytes TakeBody() { return std::exchange(body_, {}); }

    struct Transfer;
    explicit HttpRequest(std::string address);
    ~HttpRequest() override;

private:
    friend class HttpClient;
    void End(State state, std::string error = "");

    std::string address_;
    State state_ = State::Queued;
    int status_ = 0;
    uint64_t received_ = 0;
    Bytes body_;
    std::map<std::string, std::string> answerHeaders_;  // headers of the response, with their names in lower case
    std::string error_;
    std::unique_ptr<Transfer> transfer_;
};

}  // namespace engine
