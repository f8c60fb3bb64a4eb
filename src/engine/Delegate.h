#pragma once
#include <algorithm>
#include <array>
#include <concepts>
#include <cstring>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/Object.h"
#include "engine/Ref.h"

namespace engine {

template <class Signature>
class Delegate;

// A function that can be kept, compared and called later, usually a member function with its object. Two delegates are
// equal if both function and object are equal. Once the object is destroyed, calling does nothing.
template <class Result, class... Arguments>
class Delegate<Result(Arguments...)> {
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    // Wraps a member function of `object`. It takes either all arguments of the delegate or none.
    template <std::derived_from<Object> T, class Operation>
    requires(std::is_member_function_pointer_v<Operation> &&
             (std::invocable<Operation, T*, Arguments...> || std::invocable<Operation, T*>))
        Delegate(T* object, Operation operation)
        : life_(object) {
        static_assert(sizeof(Operation) <= sizeof(operation_));
        if (life_.IsEmpty()) return;
        object_ = object;
        std::memcpy(operation_.data(), &operation, sizeof(Operation));
        call_ = [](const Delegate& self, Arguments... arguments) -> Result {
            Operation stored;
            std::memcpy(&stored, self.operation_.data(), sizeof(Operation));
            auto* target = static_cast<T*>(self.object_);
            if constexpr (std::invocable<Operation, T*, Arguments...>)
                return static_cast<Result>((target->*stored)(std::forward<Arguments>(arguments)...));
            else
                return static_cast<Result>((target->*stored)());
        };
    }
    template <class T, class Operation>
    requires std::is_member_function_pointer_v<Operation> Delegate(const Handle<T>& object, Operation operation)
        : Delegate(object.Get(), operation) {}

    // Wraps a function that is no longer called once `owner` is destroyed. The delegate equals only its own copies.
    template <std::derived_from<Object> Owner, class Function>
    requires(std::invocable<Function&, Arguments...> && !std::is_member_function_pointer_v<Function>)
        Delegate(Owner* owner, Function function)
        : life_(owner) {
        if (!life_.IsEmpty()) Keep(std::move(function));
    }

    // Wraps a function that belongs to no object. The delegate equals only its own copies. An empty std::function gives
    // an empty delegate.
    template <class Function>
    requires(std::invocable<Function&, Arguments...> && !std::same_as<std::remove_cvref_t<Function>, Delegate>)
        Delegate(Function function) {
        Keep(std::move(function));
    }

    explicit operator bool() const { return call_ && (life_.IsEmpty() || life_.IsAlive()); }

    Result operator()(Arguments... arguments) const {
        if (*this) return call_(*this, std::forward<Arguments>(arguments)...);
        if constexpr (!std::is_void_v<Result>) return Result{};
    }

    friend bool operator==(const Delegate& a, const Delegate& b) {
        return a.object_ == b.object_ && a.operation_ == b.operation_ && a.call_ == b.call_ && a.life_ == b.life_;
    }

private:
    template <class Function>
    void Keep(Function function) {
        if constexpr (requires { function.target_type(); })
            if (!function) return;
        function_ = MakeRef<Function>(std::move(function));
        object_ = function_.Get();
        call_ = [](const Delegate& self, Arguments... arguments) -> Result {
            return static_cast<Result>((*static_cast<Function*>(self.object_))(std::forward<Arguments>(arguments)...));
        };
    }

    LifeRef life_;
    void* object_ = nullptr;
    std::array<char, 2 * sizeof(void*)> operation_{};
    Result (*call_)(const Delegate&, Arguments...) = nullptr;
    Ref<void> function_;
};

// A list of delegates that are called in the order in which they were added.
template <class... Arguments>
class Signal {
public:
    using Handler = Delegate<void(Arguments...)>;

    void Add(Handler handler) {
        auto& handlers = Change();
        // Removes handlers of destroyed objects before the list grows. Otherwise a list that outlasts scenes would grow
        // with each scene.
        if (handlers.size() == handlers.capacity()) std::erase_if(handlers, [](const Handler& old) { return !old; });
        handlers.push_back(std::move(handler));
    }
    template <class T, class Operation>
    void Add(T* object, Operation operation) {
        Add(Handler(object, operation));
    }

    // Removes one handler: if several are equal, the one that was added last.
    void Remove(const Handler& handler) {
        if (!handlers_) return;
        auto found = std::find(handlers_->rbegin(), handlers_->rend(), handler);
        if (found == handlers_->rend()) return;
        const auto index = handlers_->rend() - found - 1;
        auto& handlers = Change();
        handlers.erase(handlers.begin() + index);
    }
    template <class T, class Operation>
    void Remove(T* object, Operation operation) {
        Remove(Handler(object, operation));
    }
    void Clear() { handlers_ = nullptr; }

    size_t Count() const { return handlers_ ? handlers_->size() : 0; }
    bool Has(const Handler& handler) const {
        return handlers_ && std::find(handlers_->begin(), handlers_->end(), handler) != handlers_->end();
    }

    // Calls all handlers that were in the list when the call began, even if one of them changes the list.
    void operator()(Arguments... arguments) const {
        CallWhile([] { return true; }, arguments...);
    }
    // Calls the handlers in order. Asks `goesOn` before each one, and stops when it returns false.
    template <class GoesOn>
    void CallWhile(const GoesOn& goesOn, Arguments... arguments) const {
        const auto snapshot = handlers_;
        if (!snapshot) return;
        for (const Handler& handler : *snapshot) {
            if (!goesOn()) return;
            handler(arguments...);
        }
    }

private:
    // Returns the list of handlers for changing it. If a call is running, copies the list first, so that the call keeps
    // its own.
    std::vector<Handler>& Change() {
        if (!handlers_)
            handlers_ = MakeRef<std::vector<Handler>>();
        else if (!handlers_.IsOnlyOwner())
            handlers_ = MakeRef<std::vector<Handler>>(*handlers_);
        return *handlers_;
    }

    Ref<std::vector<Handler>> handlers_;
};

}  // namespace engine
