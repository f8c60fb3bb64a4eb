#pragma once
#include "core/Singleton.h"
#include "net/OvrenWebSocket.h"
#include "protocol/ErrorCode.h"
#include "protocol/Message.h"
#include "protocol/Protocol.h"
#include "protocol/VekCipher.h"

// Finds the type that a callback takes: Msg::Result for [](const Msg::Result&), Ref<Msg::Result> for [](const
// Ref<Msg::Result>&).
template <class Callback>
struct AnswerOf : AnswerOf<decltype(&Callback::operator())> {};
template <class Callback, class Result, class Answer>
struct AnswerOf<Result (Callback::*)(Answer) const> {
    using Type = std::remove_cvref_t<Answer>;
};
template <class Callback, class Result, class Answer>
struct AnswerOf<Result (Callback::*)(Answer)> : AnswerOf<Result (Callback::*)(Answer) const> {};
template <class T>
struct MessageOf {
    using Type = T;
};
template <class T>
struct MessageOf<Ref<T>> {
    using Type = T;
};

// The connection to the game server. Sends requests and passes each response to the request's callback. Passes each
// push to the models that have registered for its type.
//
// If a response is lost with the connection, the request is sent again while the player returns to the game, provided
// that the server can recognise it. Otherwise, or after several lost connections, its callback gets kConnectionLost. A
// read-only request changes nothing: it waits until the player is in the game, and is sent again.
class OvrenNetworkManager : public Singleton<OvrenNetworkManager> {
public:
    // Error code that the client itself gives to a callback if the connection is lost.
    static constexpr int kConnectionLost = 100001;

    void StartConnectWebSocket();
    void CloseNetWork();
    bool IsNetWork() const;  // whether the client is connected to the server
    bool IsKick = false;     // whether the server has removed this player; the client then doesn't reconnect by itself

    // Sends a request. `callback` takes the response: [](const Msg::Result& answer) { … }. With `isBlock` an overlay
    // covers the screen until the response arrives, with `isBlockNow` from the first moment. Without a connection
    // nothing is sent, and the callback gets a response with the error code kConnectionLost; if the response's type has
    // no field for error codes, the callback isn't called. `order` is a key of the request's own (RepeatedRequest): the
    // server carries out a request with this key only once, however often it arrives.
    template <class Callback>
    void SendMessageByWebSocket(std::string_view route, Msg::MessageView message, Callback callback,
                                bool isBlock = false, bool isBlockNow = false, uint64_t order = 0) {
        using Wanted = typename AnswerOf<Callback>::Type;
        using Answer = typename MessageOf<Wanted>::Type;
        auto call = [callback](const Ref<Answer>& answer) mutable {
            if constexpr (std::is_same_v<Wanted, Answer>)
                callback(*answer);
            else
                callback(answer);
        };
        Waiting waiting{.firstAttempt = order};
        waiting.answer = [call](std::string_view body) mutable {
            const auto answer = Msg::ParseFrom<Answer>(body);
            MakeNamesPlain(answer);
            call(answer);
        };
        waiting.fail = [call]() mutable {
            const auto answer = MakeRef<Answer>();
            if (SetErrorCode(*answer, kConnectionLost)) call(answer);
        };
        Send(route, message, std::move(waiting), isBlock, isBlockNow);
    }
    // Fetches data; the request changes nothing on the server. If the connection is lost, the request is sent again,
    // unless a FetchNowOrFail existed when it was made, or several connections have been lost with it.
    template <Msg::Message Answer>
    void AskByWebSocket(std::string_view route, Msg::MessageView question,
                        std::function<void(const Ref<Answer>&)> callback, bool isBlock) {
        const auto answer = [callback](std::string_view body) {
            const auto message = Msg::ParseFrom<Answer>(body);
            MakeNamesPlain(message);
            callback(message);
        };
        Send(route, question, {.answer = answer, .isReadOnly = true}, isBlock, false);
    }
    // Sends a request whose response doesn't matter. Without a connection, the request waits until the player is in the
    // game again.
    void SendMessageByWebSocket(std::string_view route, Msg::MessageView message, bool isBlock = false) {
        Send(route, message, {.answer = [](std::string_view) {}}, isBlock, false);
    }
    // While an instance exists, requests don't cover the screen with an overlay, because the player hasn't asked for
    // their responses.
    struct InBackground {
        InBackground() { ++Instance()->inBackground_; }
        ~InBackground() { --Instance()->inBackground_; }
    };
    // While an instance exists, read-only requests fail at once without a connection, and don't wait for a new one if
    // theirs is lost. The player is told so.
    struct FetchNowOrFail {
        FetchNowOrFail() { ++Instance()->fetchNowOrFail_; }
        ~FetchNowOrFail() { --Instance()->fetchNowOrFail_; }
    };
    // Returns whether a request of this route waits for its response, and the latest such request has this content.
    bool IsAsking(std::string_view route, Msg::MessageView message) const;
    bool IsAsking(uint64_t order) const;

    // Registers an operation of `owner` for the pushes of its parameter's type, which is a const Msg::X& or a
    // Ref<Msg::X>.
    template <class Owner, class Argument>
    void AddWebSocketHandler(Owner* owner, void (Owner::*operation)(Argument)) {
        using Wanted = std::remove_cvref_t<Argument>;
        using Pushed = typename MessageOf<Wanted>::Type;
        Add(Pushed::Descriptor, ServerMsgHandler(owner, [owner, operation](const Msg::AnyMessage& message) {
                if constexpr (std::is_same_v<Wanted, Pushed>)
                    (owner->*operation)(*message.As<Pushed>());
                else
                    (owner->*operation)(message.As<Pushed>());
            }));
    }
    // Removes all handlers and waiting requests: their owners no longer exist.
    void ClearHandler();

    void HideBlockUI();

    void OnDestroy() override;

private:
    BOUND(OvrenNetworkManager)
    using ServerMsgHandler = Delegate<void(const Msg::AnyMessage&)>;
    struct Waiting {
        std::function<void(std::string_view body)> answer;
        // Calls the request's callback with kConnectionLost. If this function is empty, the request waits for a new
        // connection instead.
        std::function<void()> fail;
        bool isReadOnly = false;  // whether the request changes nothing, so that the server may answer it twice
        std::string route, body;
        // number by which the server recognises the request if it is repeated; 0 means none
        uint64_t firstAttempt = 0;
        int lostConnections = 0;  // number of connections that were lost while the request waited for its response
    };

    // Turns the names of players and alliances into plain text, so that no screen reads them as markup.
    static void MakeNamesPlain(Msg::AnyMessage message);

    void Send(std::string_view route, Msg::MessageView message, Waiting waiting, bool isBlock, bool isBlockNow);
    void Send(Waiting waiting);
    void Add(const Msg::MessageType& type, ServerMsgHandler handler);
    template <class Look>
    // Calls `look` for each request that waits for a response, and then for each that waits for a connection.
    void ForEachWaiting(const Look& look) const;

    void Connect();
    void ConnectionOpen();
    void ConnectionClose();
    void ConnectionError(const std::string& reason);
    void NetWorkRetry();
    void DispatchProto(std::span<const uint8_t> frame);
    void DispatchProto(const Package& package, bool isOpen);
    void DispatchData(std::string_view data, bool isOpen);
    void SendHandShakeACK(std::string_view body);
    void AnswerHeartbeat(std::string_view body);
    void ObeyKick();
    void DispatchPush(const std::string& route, const std::string& body);
    void DispatchAnswer(const ServerMessage& message);
    void LoseRequests();
    bool CanRetry(const Waiting& lost) const;
    void RepeatLostRequests();
    void SendNewRequests();
    void FailLostRequests();
    void Fail(const Waiting& lost);

    OvrenWebSocket mWebSocket;
    VekCipher CODEC;
    Protocol mProtocol{CODEC};
    int64_t session_ = 0;  // the server's number for this connection; 0 if the server can't recognise repeated requests
    bool isEntered_ = false;    // whether the player has entered the game, on this connection or an earlier one
    bool awaitsEntry_ = false;  // whether the player was in the game, lost the connection, and hasn't entered again
    uint32_t reqId = 0;
    std::map<uint32_t, Waiting> responseCallback;
    // Requests that wait for a connection. Orders that were sent before are repeated after the login, the other
    // requests once the player is in the game.
    std::vector<Waiting> lost_;
    std::unordered_map<const Msg::MessageType*, std::vector<ServerMsgHandler>> mHandlerDict;
    // Number of connections that have failed in a row. A connection that opens sets it to 0, unless more than
    // kMaxLostConnections have opened in vain (`openedInVain_`).
    int currentRetryCount = 0;
    // Number of connections that have opened since the server last answered `Enter` or refused a login.
    int openedInVain_ = 0;
    bool isShowBlockUI = false;
    int inBackground_ = 0, fetchNowOrFail_ = 0;
};
