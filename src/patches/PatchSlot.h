#pragma once
#include "patches/Loose.h"

// An operation of the game that patches can call and replace.
struct PatchableOperation {
    const char* signature;  // as the compiler writes it: "void City::Open(int)"
    const LooseType* result;
    std::span<const LooseType* const> parameters;  // of a member function, its object comes first
    Value (*invoke)(const PatchableOperation& operation, const Ref<void>* arguments);

    LooseFunction AsFunction() const;
};

// What runs in place of an operation.
struct Patch {
    LooseFunction function;
    bool isRunning = false;  // then the operation is itself again, so that the patch can call it
};

// What each operation looks at first. All slots stand one after the other.
struct alignas(16) PatchSlot {
    Patch* patch;
    const PatchableOperation* operation;

    static std::span<PatchSlot> All();
    // Find("City", "Open"), or "Open(int)" if there are several. Nothing for an unknown one.
    static PatchSlot* Find(std::string_view type, std::string_view operation);
    static bool HasClass(std::string_view type);

    // What the patch gives. Nothing when it fails; that is logged, and the operation does its work itself.
    Ref<void> Run(const void* const* arguments);
};

// The build puts this at the head of each operation; see tools/PatchWeaver.cpp.
#define PATCH_SLOT(type, pointer, ...)                                                              \
    static constexpr PatchPoint<void type> patchPoint{__PRETTY_FUNCTION__, pointer};                \
    [[gnu::section("patch_slots")]] static constinit PatchSlot patchSlot{nullptr, &patchPoint};     \
    if (patchSlot.patch) [[unlikely]]                                                               \
        if (const Ref<void> patchResult = patchPoint.Replace(patchSlot __VA_OPT__(, ) __VA_ARGS__)) \
            return patchPoint.Unwrap(patchResult);

// A routine looks at its slot when it begins. The patch runs in place of all its steps.
#define PATCH_ROUTINE_SLOT(type, pointer, ...)                                                  \
    static constexpr PatchPoint<void type> patchPoint{__PRETTY_FUNCTION__, pointer};            \
    [[gnu::section("patch_slots")]] static constinit PatchSlot patchSlot{nullptr, &patchPoint}; \
    if (patchSlot.patch && patchPoint.Replace(patchSlot __VA_OPT__(, ) __VA_ARGS__)) co_return;

// A routine that a patch calls runs on its component. Throws WrongValue when there is none.
void StartForPatch(Component* owner, Routine routine);
Routine NoSteps();

// The parts that depend on an operation's types. A class may be known in one source and only announced in another, so
// each source has its own.
namespace {

template <class Result>
Result UnwrapPatch(const Ref<void>& result) {
    if constexpr (!std::is_void_v<Result>)
        return static_cast<Result&&>(*static_cast<std::remove_reference_t<Result>*>(result.Get()));
}

template <class Pointer, class Result, class... Parameters>
struct TypedOperation : PatchableOperation {
    static constexpr bool isRoutine = std::is_same_v<Result, Routine>;

    constexpr TypedOperation(const char* signature, Pointer pointer)
        : PatchableOperation{signature, LooseResult<std::conditional_t<isRoutine, void, Result>>::type, kParameters,
                             &Invoke},
          pointer(pointer) {}

    // Numbers are copied, so that the operation itself can keep them in registers.
    template <class T>
    using Passed = std::conditional_t<std::is_scalar_v<T>, T, const std::remove_reference_t<T>&>;

    [[gnu::cold, gnu::noinline]] static Ref<void> Replace(PatchSlot& slot, Passed<Parameters>... arguments) {
        const void* const addresses[] = {&arguments..., nullptr};
        return slot.Run(addresses);
    }
    static Result Unwrap(const Ref<void>& result) {
        if constexpr (isRoutine)
            return NoSteps();
        else
            return UnwrapPatch<Result>(result);
    }

private:
    static Value Invoke(const PatchableOperation& operation, const Ref<void>* arguments) {
        const Pointer function = static_cast<const TypedOperation&>(operation).pointer;
        if constexpr (isRoutine) {
            const auto start = [function](auto&&... given) {
                StartForPatch(OwnerOf(given...), std::invoke(function, static_cast<decltype(given)>(given)...));
            };
            return CallWith<void, Parameters...>(start, arguments);
        } else {
            return CallWith<Result, Parameters...>(function, arguments);
        }
    }
    static Component* OwnerOf() { return nullptr; }
    template <class First, class... Others>
    static Component* OwnerOf(First& first, Others&...) {
        if constexpr (std::is_convertible_v<First*, Component*>) return &first;
        return nullptr;
    }

    static constexpr std::array<const LooseType*, sizeof...(Parameters)> kParameters{
        &LooseTypeOf<std::remove_cvref_t<Parameters>>::kType...};
    Pointer pointer;
};

template <class Type>
struct PatchPoint;
template <class Result, class... Parameters>
struct PatchPoint<void(Result (*)(Parameters...))> : TypedOperation<Result (*)(Parameters...), Result, Parameters...> {
    using PatchPoint::TypedOperation::TypedOperation;
};
template <class Result, class Class, class... Parameters>
struct PatchPoint<void(Result (Class::*)(Parameters...))>
    : TypedOperation<Result (Class::*)(Parameters...), Result, Class&, Parameters...> {
    using PatchPoint::TypedOperation::TypedOperation;
};
template <class Result, class Class, class... Parameters>
struct PatchPoint<void(Result (Class::*)(Parameters...) const)>
    : TypedOperation<Result (Class::*)(Parameters...) const, Result, const Class&, Parameters...> {
    using PatchPoint::TypedOperation::TypedOperation;
};

// ---- Callbacks ----

template <size_t size>
struct PatchName {
    constexpr PatchName(const char (&name)[size]) { std::copy_n(name, size, text); }
    char text[size];
};

// A callback that an operation hands on. Its patch gets the callback itself first, and can call it.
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
        const LooseFunction callback = AsFunction();
        const void* const addresses[] = {&callback, &arguments...};
        return slot_.Run(addresses);
    }
    LooseFunction AsFunction() const {
        if constexpr (std::copy_constructible<Function>)
            return {[function = function_](const Values& arguments) mutable { return Call(function, arguments); }};
        else
            return {[this](const Values& arguments) { return Call(function_, arguments); }};
    }
    static Value Call(Function& function, const Values& arguments) {
        return CallWith<Result, Parameters...>(function, TakeAll(std::span(kParameters).subspan(1), arguments).data());
    }
    [[noreturn]] static Value Refuse(const PatchableOperation& operation, const Ref<void>*) {
        throw WrongValue(fmt::format("only the patch of {} can call it", operation.signature));
    }

    static constexpr std::array<const LooseType*, sizeof...(Parameters) + 1> kParameters{
        &LooseTypeOf<LooseFunction>::kType, &LooseTypeOf<std::remove_cvref_t<Parameters>>::kType...};
    static constexpr PatchableOperation kOperation{name.text, &LooseTypeOf<Result>::kType, kParameters, &Refuse};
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

// The build puts this around each of them.
template <PatchName name, class Function>
auto WithSlot(Function function) {
    return PatchableCallback<name, Function, typename SignatureOf<decltype(&Function::operator())>::Type>(
        std::move(function));
}

}  // namespace
