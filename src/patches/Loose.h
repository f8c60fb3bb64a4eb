#pragma once
#include "protocol/Message.h"

// Patches don't know C++ types. The arguments and results of operations are converted to loosely typed values for them,
// and back.

// A callback with loosely typed values, from the game or from a patch.
struct LooseFunction {
    std::function<Value(const Values& arguments)> call;
};

// Converts values of one type: `give` for patches, `take` from patches.
struct ScriptType {
    Value (*give)(const void* value);
    // Converts a patch's value into a new C++ value; an object isn't copied. Throws WrongValue if the value doesn't fit
    // the type.
    Ref<void> (*take)(const Value& value);
};

// Converts a patch's value into a C++ object for code that gets only a pointer or reference to it and may keep that.
// The object exists until the program ends; equal values return the same object.
Ref<void> TakeLasting(const ScriptType& type, const Value& value);

Value GiveObject(const Object* object);
Object& TakeObject(const Value& value);
[[noreturn]] void RefuseToTake(const std::type_info& type);

// A class derived from Object, or an interface (an abstract class) that such classes implement.
template <class T>
concept AnyObject = std::derived_from<T, Object> || std::is_abstract_v<T>;
// Types whose fields patches can access. Patches get them as shared records.
template <class T>
concept OpenRecord = Msg::Message<T> || engine::BoundClass<T>;
template <class T>
concept List = std::is_base_of_v<std::vector<typename T::value_type>, T>;

template <class T>
struct Callback : std::false_type {};

// Whether this source contains the definition of a type. In sources that only declare it, patches can't use it.
template <class T>
concept HasSize = requires {
    sizeof(T);
};
template <class T>
struct IsKnown : std::bool_constant<std::is_void_v<T> || HasSize<T>> {};
template <class T>
struct IsKnown<T*> : IsKnown<std::remove_cv_t<T>> {};
template <template <class...> class Holder, class... Held>  // for example Handle<City>
struct IsKnown<Holder<Held...>> : std::conjunction<IsKnown<Held>...> {};
template <class Result, class... Parameters>  // the signature of a callback
struct IsKnown<Result(Parameters...)> : std::conjunction<IsKnown<Result>, IsKnown<std::remove_cvref_t<Parameters>>...> {
};

// Whether values can be copied. The compiler's own check is true even for a list of things that can't be copied.
template <class T>
struct CanCopy
    : std::bool_constant<std::copy_constructible<T> && !std::is_pointer_v<T> && !std::ranges::enable_view<T> &&
                         (std::is_trivially_copyable_v<T> || std::is_aggregate_v<T> || std::is_empty_v<T> ||
                          std::is_same_v<T, Value>)> {};
template <template <class...> class Holder, class... Held>
struct CanCopy<Holder<Held...>>
    : std::conjunction<std::bool_constant<std::copy_constructible<Holder<Held...>>>, CanCopy<Held>...> {};
template <class T>
struct CanCopy<Ref<T>> : std::true_type {};

// A pointer to a type that patches can use.
template <class T>
concept Pointer = std::is_pointer_v<T> && HasSize<std::remove_pointer_t<T>>;

template <class T, bool isKnown = IsKnown<T>::value>
struct LooseTypeOf {
    static constexpr bool isValue = Callback<T>::value || OpenRecord<T> || List<T> || CanCopy<T>::value || Pointer<T>;

    static Value Give(const T& value) {
        if constexpr (AnyObject<T>) {
            return GiveObject(dynamic_cast<const Object*>(&value));
        } else if constexpr (engine::IsHandle<T>::value) {
            // `value` may be a handle of an interface; the patch gets the object that implements it.
            return engine::Cast<Object>(value);
        } else if constexpr (std::same_as<T, const char*>) {
            return value ? Value(value) : Value();
        } else if constexpr (Pointer<T>) {
            return value ? LooseTypeOf<std::remove_cv_t<std::remove_pointer_t<T>>>::Give(*value) : Value();
        } else if constexpr (std::convertible_to<T, std::string_view>) {
            return std::string_view(value);
        } else if constexpr (Callback<T>::value) {
            return value ? Callback<T>::Give(value) : Value();
        } else if constexpr (OpenRecord<T> && std::copy_constructible<T>) {
            return MakeRef<T>(value);
        } else if constexpr (List<T>) {
            Values list;
            for (const typename T::value_type& element : value)
                list.push_back(LooseTypeOf<typename T::value_type>::Give(element));
            return list;
        } else if constexpr (CanCopy<T>::value) {
            return value;
        } else {
            return {};
        }
    }

    static T Take(const Value& value) {
        if constexpr (std::same_as<T, std::string_view> || std::same_as<T, const char*>) {
            // Keeps the text until the program ends, because the function that gets the view or pointer may store it.
            static std::set<std::string> lasting;
            return lasting.insert(value.As<std::string>()).first->c_str();
        } else if constexpr (Pointer<T>) {
            const ScriptType& type = LooseTypeOf<std::remove_cv_t<std::remove_pointer_t<T>>>::kType;
            return value ? static_cast<T>(TakeLasting(type, value).Get()) : nullptr;
        } else if constexpr (Callback<T>::value) {
            return value ? Callback<T>::Take(value.As<LooseFunction>()) : T();
        } else if constexpr (OpenRecord<T>) {
            return *value.As<Ref<T>>();
        } else if constexpr (List<T>) {
            T list;
            for (const Value& element : value.Or(Values()))
                list.push_back(LooseTypeOf<typename T::value_type>::Take(element));
            return list;
        } else if constexpr (CanCopy<T>::value) {
            return value.As<T>();
        } else {
            RefuseToTake(typeid(T));
        }
    }

    static constexpr ScriptType kType{.give = [](const void* value) { return Give(*static_cast<const T*>(value)); },
                                      .take = [](const Value& value) -> Ref<void> {
                                          if constexpr (AnyObject<T>)
                                              return Ref<T>(Ref<T>(), &dynamic_cast<T&>(TakeObject(value)));
                                          else if constexpr (isValue)
                                              return MakeRef<T>(Take(value));
                                          else
                                              RefuseToTake(typeid(T));
                                      }};
};

template <class T>
struct LooseTypeOf<T, false> {
    static Value Give(const T&) { return {}; }
    static T Take(const Value&) { RefuseToTake(typeid(T*)); }
    static constexpr ScriptType kType{.give = [](const void*) { return Value(); },
                                      .take = [](const Value&) -> Ref<void> { RefuseToTake(typeid(T*)); }};
};

template <>
struct LooseTypeOf<void, true> {
    static Ref<void> TakeNothing(const Value&) { return MakeRef<bool>(); }
    static constexpr ScriptType kType{.give = [](const void*) { return Value(); }, .take = &TakeNothing};
};

// Converts the result of a function, which may be a reference.
template <class Result>
struct LooseResult {
    static constexpr const ScriptType* type = &LooseTypeOf<Result>::kType;
};
template <class Result>
struct LooseResult<Result&> {
    using Type = LooseTypeOf<std::remove_cv_t<Result>>;
    static constexpr ScriptType kType{.give = Type::kType.give,
                                      .take = [](const Value& value) { return TakeLasting(Type::kType, value); }};
    static constexpr const ScriptType* type = &kType;
};

// `TakeAll` converts the arguments that a patch passes to a function; `CallWith` calls the function with them. The list
// of types ends with null.
std::vector<Ref<void>> TakeAll(const ScriptType* const* types, const Values& arguments);

template <class Result, class... Parameters, class Function>
Value CallWith(const Function& function, const Ref<void>* arguments) {
    const auto call = [&]<size_t... I>(std::index_sequence<I...>)->Result {
        return std::invoke(function, static_cast<Parameters&&>(
                                         *static_cast<std::remove_reference_t<Parameters>*>(arguments[I].Get()))...);
    };
    if constexpr (std::is_void_v<Result>)
        return call(std::index_sequence_for<Parameters...>()), Value();
    else
        return LooseTypeOf<std::remove_cvref_t<Result>>::Give(call(std::index_sequence_for<Parameters...>()));
}

template <template <class> class Kind, class Result, class... Parameters>
struct Callback<Kind<Result(Parameters...)>> : std::true_type {
    using Function = Kind<Result(Parameters...)>;
    static constexpr const ScriptType* kParameters[]{&LooseTypeOf<std::remove_cvref_t<Parameters>>::kType..., nullptr};

    static Value Give(const Function& function) {
        return LooseFunction{[function](const Values& arguments) {
            return CallWith<Result, Parameters...>(function, TakeAll(kParameters, arguments).data());
        }};
    }
    static Function Take(const LooseFunction& function) {
        return [function](Parameters... arguments) -> Result {
            const Value result = function.call({LooseTypeOf<std::remove_cvref_t<Parameters>>::Give(arguments)...});
            if constexpr (!std::is_void_v<Result>) return LooseTypeOf<Result>::Take(result);
        };
    }
};

// Conversions that most sources need are instantiated once, to save build time.
#define COMMON_LOOSE_TYPES(each)                                                                                    \
    each(bool) each(int32_t) each(int64_t) each(uint32_t) each(uint64_t) each(float) each(double) each(std::string) \
        each(std::string_view) each(Vector2) each(Vector3) each(Value) each(Values) each(std::vector<int>)          \
            each(Handle<SceneObject>) each(Delegate<void()>) each(std::function<void()>)
#define DECLARE_LOOSE_TYPE(...) extern template struct LooseTypeOf<__VA_ARGS__>;
COMMON_LOOSE_TYPES(DECLARE_LOOSE_TYPE)
