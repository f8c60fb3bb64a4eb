#pragma once
#include "patches/Loose.h"

// An operation of the game that patches can call and replace.
struct PatchableOperation {
    const char* signature;  // as the compiler writes it: "void City::Open(int)"
    const ScriptType* result;
    // Types of the parameters; the list ends with null. For a member function, the object comes first.
    const ScriptType* const* parameters;
    Value (*invoke)(const Ref<void>* given);

    LooseFunction AsFunction() const;
};

// A function that replaces an operation.
struct Patch {
    LooseFunction function;
    // While the patch runs, the operation does its original work, so that the patch can call the operation.
    bool isRunning = false;
};

// Holds the patch of one operation, or null if it has none. The operation checks its slot before it does anything else.
// All slots lie next to each other in memory.
struct alignas(16) PatchSlot {
    Patch* patch;
    const PatchableOperation* operation;

    static std::span<PatchSlot> All();
    // Finds an operation by its class and name: Find("City", "Open"). If several have this name, the parameters must be
    // added, as in "Open(int)"; otherwise throws WrongValue. Returns null if there is none.
    static PatchSlot* Find(std::string_view type, std::string_view operation);
    static bool HasClass(std::string_view type);

    // Calls the patch with the operation's arguments and returns its result. If the patch fails, logs that and returns
    // null; the operation then does its own work.
    Ref<void> Run(std::initializer_list<const void*> given);
};

// The slot of an operation. tools/PatchWeaver.cpp inserts it at the beginning of each one during the build. There are
// thousands of operations, so the macro is written to cost the compiler as little as possible.
#define PATCH_SLOT(result, types, given, ...)   \
    PATCH_OPERATION(result, types, __VA_ARGS__) \
    if (patchSlot.patch) [[unlikely]]           \
        if (const Ref<void> patched = patchSlot.Run({PATCH_LIST given})) return UnwrapPatch<PATCH_LIST result>(patched);

// The slot of a routine (a coroutine). The routine looks for a patch only when it starts, and the patch replaces all
// its steps.
#define PATCH_ROUTINE_SLOT(result, types, given, ...) \
    PATCH_OPERATION(result, types, __VA_ARGS__)       \
    if (patchSlot.patch && patchSlot.Run({PATCH_LIST given})) co_return;

#define PATCH_LIST(...) __VA_ARGS__
// clang-format off
#define PATCH_OPERATION(result, types, ...)                                                            \
    static constexpr const ScriptType* patchTypes[]{PATCH_LIST types nullptr};                          \
    static constexpr PatchableOperation patchable{                                                     \
        __PRETTY_FUNCTION__, LooseResult<PATCH_LIST result>::type, patchTypes,                         \
        []([[maybe_unused]] const engine::Ref<void>* given) -> engine::Value { return __VA_ARGS__; }}; \
    [[gnu::section("patch_slots")]] static constinit PatchSlot patchSlot{nullptr, &patchable};
// clang-format on

// Starts a routine that a patch has called, on the routine's component. Throws WrongValue if there is no component.
void StartForPatch(Component* owner, Routine routine);
Routine NoSteps();
// Converts the original version of a patched callback, so that the patch can call it.
LooseFunction CallbackForPatch(const Ref<void>& function, Value (*call)(void* function, const Ref<void>* given),
                               const ScriptType* const* parameters);
template <>
struct LooseResult<Routine> : LooseResult<void> {};

// Templates that depend on the types of an operation. Each source compiles its own copy of them, because a class may be
// defined in one source and only declared in another.
namespace {

template <class T>
constexpr const ScriptType* PatchType = &LooseTypeOf<std::remove_cvref_t<T>>::kType;

// Converts the object to which an operation belongs. A shared record is passed itself, not copied like a parameter,
// because the operation may change it.
template <class T>
struct PatchOwnerType {
    static Ref<void> Take(const Value& value) {
        if (value.Is<Ref<T>>()) return value.As<Ref<T>>();
        return LooseTypeOf<T>::kType.take(value);
    }
    static constexpr ScriptType kType{.give = LooseTypeOf<T>::kType.give, .take = &Take};
};
template <class T>
constexpr const ScriptType* PatchOwner = &PatchOwnerType<T>::kType;

// A copy of a number, for the patch. If the patch got a pointer to the operation's own variable, the compiler couldn't
// keep that variable in a register.
template <class T>
struct PatchCopy {
    T value;
    operator const void*() const { return &value; }
};
template <class T>
[[gnu::always_inline]] inline auto PatchGiven(const T& value) {
    if constexpr (std::is_scalar_v<T>)
        return PatchCopy<T>{value};
    else
        return static_cast<const void*>(&value);
}

template <class T>
T&& PatchTaken(const Ref<void>& value) {
    return static_cast<T&&>(*static_cast<std::remove_reference_t<T>*>(value.Get()));
}

// Converts the result of a call to a Value: `call(), PatchReturn()` works even if the call returns void. A Routine that
// the call returns is started.
struct PatchReturn {
    PatchReturn() = default;
    PatchReturn(Component* owner) : owner(owner) {}
    PatchReturn(const void*) {}
    operator Value() const { return {}; }

    Component* owner = nullptr;
};
template <class Result>
Value operator,(const Result& result, PatchReturn) {
    return LooseTypeOf<Result>::Give(result);
}
inline Value operator,(Routine routine, PatchReturn end) {
    return StartForPatch(end.owner, std::move(routine)), Value();
}

template <class Result>
Result UnwrapPatch(const Ref<void>& result) {
    if constexpr (std::is_same_v<Result, Routine>)
        return NoSteps();
    else if constexpr (!std::is_void_v<Result>)
        return PatchTaken<Result>(result);
}

// ---- Callbacks ----

template <size_t size>
struct PatchName {
    constexpr PatchName(const char (&name)[size]) { std::copy_n(name, size, text); }
    char text[size];
};

// A callback with a patch slot, which an operation passes on. If the callback is patched, the patch gets the original
// one as its first argument, and can call it.
template <PatchName name, class Function, class Signature>
class PatchableCallback;
template <PatchName name, class Function, class Result, class... Parameters>
class PatchableCallback<name, Function, Result(Parameters...)> {
public:
    explicit PatchableCallback(Function function) : function_(std::move(function)) {}

    Result operator()(Parameters... arguments) const {
        if (slot_.patch) [[unlikely]]
            if (const Ref<void> result = Replace(arguments...)) return UnwrapPatch<Result>(result);
        return function_(std::forward<Parameters>(arguments)...);
    }

    using Plain = Result (*)(Parameters...);
    operator Plain() const requires std::convertible_to<Function, Plain> { return function_; }

private:
    [[gnu::cold, gnu::noinline]] Ref<void> Replace(const std::remove_reference_t<Parameters>&... arguments) const {
        Ref<void> function(Ref<void>(), &function_);
        // The patch gets a copy of the original callback, which it may keep and call later.
        if constexpr (std::copy_constructible<Function>) function = MakeRef<Function>(function_);
        const auto call = &Call<std::index_sequence_for<Parameters...>>;
        const LooseFunction callback = CallbackForPatch(function, call, kParameters + 1);
        return slot_.Run({&callback, &arguments...});
    }
    template <class Indices>
    static Value Call(void* function, const Ref<void>* given) {
        return [&]<size_t... I>(std::index_sequence<I...>)->Value {
            return (*static_cast<Function*>(function))(PatchTaken<Parameters>(given[I])...), PatchReturn();
        }
        (Indices());
    }

    static constexpr const ScriptType* kParameters[]{PatchType<LooseFunction>, PatchType<Parameters>..., nullptr};
    static constexpr PatchableOperation kOperation{name.text, &LooseTypeOf<Result>::kType, kParameters, nullptr};
    [[gnu::section("patch_slots")]] static inline constinit PatchSlot slot_{nullptr, &kOperation};

    mutable Function function_;
};

template <class Call>
struct SignatureOf;
template <class Function, class Result, class... Parameters>
struct SignatureOf<Result (Function::*)(Parameters...)> {
    using Type = Result(Parameters...);
};
template <class Function, class Result, class... Parameters>
struct SignatureOf<Result (Function::*)(Parameters...) const> {
    using Type = Result(Parameters...);
};

// Adds a slot to a callback. During the build, tools/PatchWeaver.cpp puts this function around each callback.
template <PatchName name, class Function>
auto WithSlot(Function function) {
    return PatchableCallback<name, Function, typename SignatureOf<decltype(&Function::operator())>::Type>(
        std::move(function));
}

}  // namespace
