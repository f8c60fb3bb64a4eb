#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/Delegate.h"
#include "engine/data/Bytes.h"

namespace engine {

// Asks a web server for a file or an answer. It starts in the next frame, so its settings can follow:
//
//     auto request = HttpRequest::Get(address, Delegate<void(HttpRequest&)>(this, &News::OnAnswer));
//     request->timeout = 20;
//
// The handler is called in the network part of a frame: when parts of a streamed answer have arrived, and
// once when the request ends in whatever way. A request goes on even if nobody keeps it.
class HttpRequest : public Object {
public:
    enum class State {
        Queued,
        Processing,
        Finished,  // answered, perhaps with an error status
        Error,
        Aborted,
        ConnectionTimedOut,
        TimedOut,
    };
    using Handler = Delegate<void(HttpRequest&)>;

    // Also takes the address of a file in the package, as Files knows it.
    static Ref<HttpRequest> Get(std::string address, Handler handler = {});

    Handler handler;
    double connectTimeout = 20;   // in seconds of real time
    double timeout = 60;          // until the whole answer is here; when streamed, until the next part is
    uint64_t firstByte = 0;       // asks for the rest of a file from here on
    size_t streamed = 0;          // above 0: calls the handler for each part of at least so many bytes
    uint64_t largest = 64 << 20;  // bytes of the answer; a longer one ends as an error
    std::map<std::string, std::string> headers;

    void Abort();

    State GetState() const { return state_; }
    bool IsDone() const { return state_ > State::Processing; }
    bool IsSuccess() const { return state_ == State::Finished && status_ >= 200 && status_ < 300; }
    const std::string& ErrorText() const { return error_; }
    const std::string& Address() const { return address_; }

    int Status() const { return status_; }  // 0 until the server has answered
    std::string Header(std::string_view name) const;
    uint64_t Received() const { return received_; }  // bytes of the body so far
    // The body; of a streamed answer what has arrived since it was taken last.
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
    std::map<std::string, std::string> answerHeaders_;  // names in lower case
    std::string error_;
    std::unique_ptr<Transfer> transfer_;
};

}  // namespace engine
