#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/Singleton.h"
#include "net/OvrenWebSocket.h"
#include "protocol/ErrorCode.h"
#include "protocol/Message.h"
#include "protocol/Protocol.h"
#include "protocol/VekCipher.h"

// The message that a callback wants: void(const Msg::Result&) or void(const Ref<Msg::Result>&).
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

// The one way to the game server: sends requests, hands each answer to its callback and each push to the
// models that asked for its kind of message.
//
// A request whose answer gets lost with the connection is sent again on the player's way back into the game, if the
// server knows how to tell it from a new one. Otherwise, or when it has lost several connections, its callback gets
// kConnectionLost. A question changes nothing: it waits until the player is in the game, and is asked anew.
class OvrenNetworkManager : public Singleton<OvrenNetworkManager> {
public:
    static constexpr int kConnectionLost = 100001;  // an error code like those of the server

    void StartConnectWebSocket();
    void CloseNetWork();
    bool IsNetWork() const;  // connected
    bool IsKick = false;     // the server has removed this player: no new attempt

    // Sends a request. `callback` takes the answer: [](const Msg::Result& answer) { … }. With `isBlock` the
    // screen waits for the answer, with `isBlockNow` from the first moment. Without a connection nothing is sent, and
    // the callback gets kConnectionLost. An `order` has its own number (RepeatedRequest): the server does it once,
    // however often it comes.
    template <Msg::Message Request, class Callback>
    void SendMessageByWebSocket(std::string_view route, const Request& message, Callback callback, bool isBlock = false,
                                bool isBlockNow = false, uint64_t order = 0) {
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
    // Asks for what the server only tells. `callback` gets the answer, however late it comes.
    template <Msg::Message Answer, Msg::Message Question>
    void AskByWebSocket(std::string_view route, const Question& question,
                        std::function<void(const Ref<Answer>&)> callback, bool isBlock) {
        const auto answer = [callback](std::string_view body) {
            const auto message = Msg::ParseFrom<Answer>(body);
            MakeNamesPlain(message);
            callback(message);
        };
        Send(route, question, {.answer = answer, .isReadOnly = true}, isBlock, false);
    }
    // Tells the server something. Without a connection it waits for the next one.
    template <Msg::Message Request>
    void SendMessageByWebSocket(std::string_view route, const Request& message, bool isBlock = false) {
        Send(route, message, {.answer = [](std::string_view) {}}, isBlock, false);
    }
    // While one lives, no request makes the screen wait: the player has not asked for what it brings.
    struct InBackground {
        InBackground() { ++Instance()->inBackground_; }
        ~InBackground() { --Instance()->inBackground_; }
    };
    // While one lives, questions do not wait for a connection, and end with theirs. The player is told so.
    struct FetchNowOrFail {
        FetchNowOrFail() { ++Instance()->fetchNowOrFail_; }
        ~FetchNowOrFail() { --Instance()->fetchNowOrFail_; }
    };
    // Whether the last request of this route still waits for its answer, and says the very same.
    bool IsAsking(std::string_view route, Msg::MessageView message) const;
    bool IsAsking(uint64_t order) const;

    // The operation of `owner` gets each push of its kind of message: void OnX(const Msg::X&), or with Ref<Msg::X>.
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
    // Forgets all who listen, and all who wait: what belonged to them is gone.
    void ClearHandler();

    void HideBlockUI();

    void OnDestroy() override;

private:
    BOUND(OvrenNetworkManager)
    using ServerMsgHandler = Delegate<void(const Msg::AnyMessage&)>;
    struct Waiting {
        std::function<void(std::string_view body)> answer;
        std::function<void()> fail;  // nothing: it can wait for a connection, and nobody has to hear of its end
        bool isReadOnly = false;     // never taken for a repeated one
        std::string route, body;
        uint64_t firstAttempt = 0;  // its name; 0: it has none yet
        int lostConnections = 0;    // under way on them; 0: the server has never seen it
    };

    // How players call themselves and their alliances is text and never markup, whoever shows it.
    static void MakeNamesPlain(Msg::AnyMessage message);

    void Send(std::string_view route, Msg::MessageView message, Waiting waiting, bool isBlock, bool isBlockNow);
    void Send(Waiting waiting);
    void Add(const Msg::MessageType& type, ServerMsgHandler handler);
    template <class Look>
    void ForEachWaiting(const Look& look) const;  // those that are lost come last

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
    int64_t session_ = 0;     // the server's number for this connection; 0 when it does not recognise repeated requests
    bool isEntered_ = false;  // the player has come into the game, by this connection or an earlier one
    bool awaitsEntry_ = false;  // the player was in the game, and isn't yet again by this connection
    uint32_t reqId = 0;
    std::map<uint32_t, Waiting> responseCallback;
    std::vector<Waiting> lost_;  // to be sent again before the player enters; and new ones, for when he is in the game
    std::unordered_map<const Msg::MessageType*, std::vector<ServerMsgHandler>> mHandlerDict;
    int currentRetryCount = 0;  // errors since a connection was last open
    int openedInVain_ = 0;      // connections that have opened since a login was last answered
    bool isShowBlockUI = false;
    int inBackground_ = 0, fetchNowOrFail_ = 0;
};
