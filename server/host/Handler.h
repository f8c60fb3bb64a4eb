#pragma once
#include <stdexcept>

#include "protocol/ErrorCode.h"
#include "protocol/RouteName.h"
#include "server/host/Add.h"
#include "server/host/World.h"

// The tools for a part of the game on the server. Each part has a file of its own, and nothing else has to know of it.
// server/city/OnlineRewardHandlers.cpp is a small one; docs/server.md explains it.
namespace server {

// The exception that refuses a request. The client gets the error code, and all changes of the request are undone.
class Refusal : public std::runtime_error {
public:
    explicit Refusal(int code);
    // `text` is one of the texts in the table ServerPrompt, such as "ErrorCode_TooEarly". The id of its row becomes the
    // error code, by which the client finds what it shows to the player.
    explicit Refusal(std::string_view text);
    const int code;
};

inline void Require(bool isSo, std::string_view otherwise) {
    if (!isSo) throw Refusal(otherwise);
}

// Returns `found`, such as the row of a table. Refuses the request if it is null.
template <class T>
T Known(T found, std::string_view otherwise = "ErrorCode_NoSuchThing") {
    Require(bool(found), otherwise);
    return found;
}

// Returns the first record of the list whose field has this value; null if there is none.
template <class T, class Value>
Ref<T> FindWith(const std::vector<Ref<T>>& list, Value T::* field, const std::type_identity_t<Value>& value) {
    const auto found = std::ranges::find(list, value, field);
    return found == list.end() ? nullptr : *found;
}

// Finds the types of request and response of a handler's function, `Answer(Player&, const Request&)`.
template <class Function>
struct HandlerTypes : HandlerTypes<decltype(&Function::operator())> {};
template <class Result, class Message>
struct HandlerTypes<Result (*)(Player&, const Message&)> {
    using Request = Message;
    using Answer = std::conditional_t<std::is_void_v<Result>, Msg::Result, Result>;
};
template <class Function, class Result, class Message>
struct HandlerTypes<Result (Function::*)(Player&, const Message&) const>
    : HandlerTypes<Result (*)(Player&, const Message&)> {};

// Handles one kind of request. The function takes the player and the request, and returns the response. If it returns
// nothing, the client gets a Msg::Result without an error. Pushes from the function arrive before the response. It may
// run more than once for a request (World::Attempt), so it must change
// nothing but the world's records (or, as its last step, an `Unsaved` object).
// The route is only given if it differs from the name of the request's message.
class Handler {
public:
    template <class Function>
    explicit Handler(Function function) : Handler(HandlerTypes<Function>::Request::Descriptor.name, function) {}

    template <class Function>
    Handler(std::string_view route, Function function) {
        using Request = typename HandlerTypes<Function>::Request;
        using Answer = typename HandlerTypes<Function>::Answer;
        const auto answer = [function](Player& player, std::string_view body) {
            const Ref<Request> request = Msg::ParseFrom<Request>(body);
            RequireModest(Request::Descriptor, request.Get());
            if constexpr (std::is_void_v<decltype(function(player, *request))>) {
                function(player, *request);
                return Msg::ToBytes(Msg::Result{});
            } else {
                return Msg::ToBytes(function(player, *request));
            }
        };
        const auto refuse = [](int code) {
            Answer answer;
            if (!SetErrorCode(answer, code)) SetStatus(answer, code);
            return Msg::ToBytes(answer);
        };
        Add(route, {answer, refuse});
    }

    struct Actions {
        std::function<std::string(Player& player, std::string_view body)> answer;
        std::function<std::string(int code)> refuse;
    };
    static const Actions* Find(std::string_view route);

private:
    // Stores the error code in a response that has no field of its own for it. Some responses about the map have a
    // field `state` or `result` instead, in which 0 means success. A response without either stays empty, such as a
    // list.
    template <class Answer>
    static void SetStatus(Answer& answer, int code) {
        if constexpr (requires { answer.state = code; })
            answer.state = code;
        else if constexpr (requires { answer.result = code; })
            answer.result = code;
    }
    // Throws a Refusal if one of the message's texts or lists is longer than any that the game's client sends.
    static void RequireModest(const Msg::MessageType& type, const void* message);
    static void Add(std::string_view route, Actions actions);
};

// Sets the first content of each new record of a class. The function takes (Player&, T&), or (World&, int64_t id, T&)
// if the record belongs to an alliance or to the world:
//     static const Beginning<Storehouse> storehouse([](Player& player, Storehouse& first) { … });
template <class T>
class Beginning {
public:
    template <class Function>
    explicit Beginning(Function function) {
        KindOf<T>().begin = [function](World& world, int64_t id, void* record) {
            if constexpr (std::is_invocable_v<Function, Player&, T&>) {
                Player player(world, id);
                function(player, *static_cast<T*>(record));
            } else {
                function(world, id, *static_cast<T*>(record));
            }
        };
    }
};

// Marks T as a record of which the client holds a copy: the client gets it when the player enters the game, and after
// each change. The optional function fills a new record, as in `Beginning`.
template <Msg::Message T>
class Mirror {
public:
    Mirror() {
        KindOf<T>().isMirrored = true;
        MirroredKinds().push_back(&KindOf<T>());
    }
    template <class Function>
    explicit Mirror(Function function) : Mirror() {
        Beginning<T> beginning(std::move(function));
    }
};

// Something that happens later, even if the player is away or the server is off at that time:
//
//     static const Timer built("Built", [](Player& player, int64_t plot) { … });
//     built.Start(player, plot, player.Now() + 600);
//
// Running timers are stored by name, so never change a name. `number` tells timers with the same name and owner apart,
// here by the plot of land. Starting a running timer again changes its time. A timer of the whole world takes the World
// in place of a player.
// A timer whose function fails, also by `Require`, is tried again after an hour, then once a day.
class Timer {
public:
    template <class Function>
    Timer(std::string name, Function function) : name_(std::move(name)) {
        Add(name_, [function](World& world, int64_t owner, int64_t number) {
            if constexpr (std::is_invocable_v<Function, Player&, int64_t>) {
                Player player(world, owner);
                function(player, number);
            } else {
                function(world, number);
            }
        });
    }
    void Start(Player& player, int64_t number, int64_t time) const {
        player.world.StartTimer(name_, player.uid, number, time);
    }
    void Stop(Player& player, int64_t number) const { player.world.StopTimer(name_, player.uid, number); }
    std::optional<int64_t> End(Player& player, int64_t number) const {
        return player.world.TimerEnd(name_, player.uid, number);
    }
    void Start(World& world, int64_t number, int64_t time) const { world.StartTimer(name_, 0, number, time); }
    void Stop(World& world, int64_t number) const { world.StopTimer(name_, 0, number); }
    std::optional<int64_t> End(World& world, int64_t number) const { return world.TimerEnd(name_, 0, number); }

    // Starts the timer, unless it is running already.
    template <class Owner>
    void StartOnce(Owner& owner, int64_t number, int64_t time) const {
        if (!End(owner, number)) Start(owner, number, time);
    }

    static std::vector<std::string> Names();  // the names of all timers of the game
    static const World::TimerAction& ActionOf(const std::string& name);

private:
    static void Add(const std::string& name, World::TimerAction action);
    std::string name_;
};

// A list to which any file can add a function, by a static object of this class. `List` only tells lists with the same
// signature apart, and needs no definition:
//     using OnSwap = Registry<struct OnSwapList, void(Player& player, int one, int other)>;
template <class List, class Signature>
struct Registry {
    struct Action : std::function<Signature> {
        Action() = default;
        template <class Function>
            requires(!std::is_same_v<Function, Action>)
        Action(Function function, std::source_location place = std::source_location::current())
            : std::function<Signature>(std::move(function)), place(place) {}
        // Runs `part`, which calls this registered function. If `part` fails, the whole transaction is repeated without
        // it (World::Attempt).
        void Attempt(World& world, int64_t uid, const std::function<void()>& part) const {
            world.Attempt(this, uid, part, place);
        }

    private:
        std::source_location place;  // where the function is registered, for the log
    };
    explicit Registry(Action action) { All().push_back(std::move(action)); }
    static std::vector<Action>& All() {
        static std::vector<Action> all;
        return all;
    }
    // Calls each function. If one fails, the whole transaction is repeated without it.
    template <class... Arguments>
    static void RunAll(World& world, int64_t uid, Arguments&&... arguments) {
        for (const auto& action : All()) action.Attempt(world, uid, [&] { action(arguments...); });
    }
};

// A registry of functions that are called for a player at a certain moment.
template <class List>
struct Moment : Registry<List, void(Player& player)> {
    using Registry<List, void(Player& player)>::Registry;
    static void Run(Player& player) { Moment::RunAll(player.world, player.uid, player); }
};

// Registers a function that is called at a login with the right token, before the player enters the game. `Require`
// leaves out only this function; it doesn't refuse the login.
using OnLogin = Registry<struct OnLoginList, void(Player& player, const Msg::Login& login)>;
// Registers a function that is called when the player enters the game. `Require` leaves out only this function:
//     static const OnEnter greet([](Player& player) { … });
using OnEnter = Moment<struct OnEnterList>;

// Registers a function that is called when a day of the server has begun: at midnight if the player is online,
// otherwise at the player's next login. `days` is the number of days that have begun since the last call. It is 0 if
// the clock has been set back.
struct OnNewDay : Registry<OnNewDay, void(Player& player, int days)> {
    template <class Function>
    explicit OnNewDay(Function function, std::source_location place = std::source_location::current())
        : Registry({WithDays(function), place}) {}
    static void Run(Player& player, int days) { RunAll(player.world, player.uid, player, days); }

private:
    template <class Function>
    static auto WithDays(Function function) {
        return [function](Player& player, int days) {
            if constexpr (std::is_invocable_v<Function, Player&, int>)
                function(player, days);
            else
                function(player);
        };
    }
};

}  // namespace server
