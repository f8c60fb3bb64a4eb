#pragma once
#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/Value.h"
#include "engine/content/Asset.h"

// A class whose fields or operations are used by name, in templates or calls, registers them with these two lines:
//
//     class Door : public Component {            // Door.h
//     public:
//         void Open(int speed);
//     private:
//         BOUND(Door)
//         Handle<Text> label;
//     };
//
//     BIND(Door, label, Open)                    // Door.cpp
// A template then fills the field by its name, and its controls call the operation by its name. A name that ends in an
// underscore is registered without it: `speed_` as "speed".
// Every component needs both lines, if only as BIND(Door). Records inside templates use BOUND_RECORD in place of BOUND.
#define BOUND(Class)                                                                      \
    friend struct ::engine::ClassAccess;                                                  \
                                                                                          \
public:                                                                                   \
    static const ::engine::ClassInfo& StaticClass();                                      \
    const ::engine::ClassInfo& GetClass() const override { return Class::StaticClass(); } \
                                                                                          \
private:

#define BOUND_RECORD(Class)              \
    friend struct ::engine::ClassAccess; \
                                         \
public:                                  \
    static const ::engine::ClassInfo& StaticClass();

#define BIND(Class, ...)                                                                                  \
    const ::engine::ClassInfo& Class::StaticClass() {                                                     \
        static_assert(::engine::NamesAllFields<Class>(#__VA_ARGS__), "BIND lacks a field of the record"); \
        static const ::engine::ClassInfo& info = ::engine::ClassInfo::Register(                           \
            ::engine::ClassAccess::Describe<Class>(#Class), {__VA_OPT__(BIND_EACH(Class, __VA_ARGS__))}); \
        return info;                                                                                      \
    }                                                                                                     \
    [[maybe_unused]] static const ::engine::ClassInfo& BIND_JOIN(bound, __COUNTER__) = Class::StaticClass();

#define BIND_JOIN(a, b) BIND_JOIN_(a, b)
#define BIND_JOIN_(a, b) a##b
#define BIND_PARENS ()
#define BIND_EXPAND(...) BIND_EXPAND4(BIND_EXPAND4(BIND_EXPAND4(BIND_EXPAND4(__VA_ARGS__))))
#define BIND_EXPAND4(...) BIND_EXPAND3(BIND_EXPAND3(BIND_EXPAND3(BIND_EXPAND3(__VA_ARGS__))))
#define BIND_EXPAND3(...) BIND_EXPAND2(BIND_EXPAND2(BIND_EXPAND2(BIND_EXPAND2(__VA_ARGS__))))
#define BIND_EXPAND2(...) BIND_EXPAND1(BIND_EXPAND1(BIND_EXPAND1(BIND_EXPAND1(__VA_ARGS__))))
#define BIND_EXPAND1(...) __VA_ARGS__
#define BIND_EACH(Class, ...) __VA_OPT__(BIND_EXPAND(BIND_ONE(Class, __VA_ARGS__)))
#define BIND_ONE(Class, member, ...) \
    ::engine::DescribeMember<Class>(#member, &Class::member) __VA_OPT__(, BIND_AGAIN BIND_PARENS(Class, __VA_ARGS__))
#define BIND_AGAIN() BIND_ONE

namespace engine {

class ClassInfo;
class Collider;
class Component;
struct ClassAccess;

// What a component does on a canvas. An object gets its rectangle (UIRect) with the first component whose role isn't
// None.
enum class CanvasRole : uint8_t { None, Layout, Modifier, Graphic, Canvas, Group, Mask };

// The kind of a field, and functions that read and write it as a loosely typed value.
struct FieldType {
    enum class Kind {
        Bool,
        Integer,
        Number,
        Text,
        Vector,
        Color,
        Enumeration,
        Object,
        Component,
        Record,
        List,
        Asset,
        Other
    };
    Kind kind = Kind::Other;
    const std::type_info* type = nullptr;  // the field's type; for an asset, the class that the reference points to
    const ClassInfo& (*boundClass)() = nullptr;  // for a component or record: its bound class, if it has one
    const FieldType* element = nullptr;          // for a list: the type of its elements
    std::span<const std::string_view> names;     // for an enumeration: the name of each value, by number

    Value (*get)(const void* field) = nullptr;
    // Throws WrongValue if the value can't be converted to the field's type.
    void (*set)(void* field, const Value& value) = nullptr;
    void (*copy)(void* to, const void* from) = nullptr;
    // Converts a text from an XML file to a value of this type. Null unless the type has a static function Parse.
    Value (*parse)(std::string_view text) = nullptr;
    // Assets only: converts an asset of any class to a value for this field; the value is empty if the class doesn't
    // fit.
    Value (*fromAsset)(const Ref<Asset>& asset) = nullptr;
    // Lists only. `append` adds an empty element and returns it, `count` returns the number of elements, `at` returns
    // one element.
    void* (*append)(void* list) = nullptr;
    size_t (*count)(const void* list) = nullptr;
    void* (*at)(void* list, size_t index) = nullptr;
};

template <class T>
const FieldType& FieldTypeOf();

inline constexpr int kMaxEnumerators = 64;  // only the values 0 to 63 of an enumeration can be used by name

// A field or an operation of a bound class.
struct Member {
    std::string_view name;

    // For a field: its type, and its offset in the object in bytes.
    const FieldType* field = nullptr;
    size_t offset = 0;

    // For an operation: its address, a function that calls it, and the types of its parameters.
    using Operation = std::array<char, 2 * sizeof(void*)>;
    Operation operation{};
    Value (*call)(Component& target, const Operation& operation, const Values& arguments) = nullptr;
    std::span<const std::type_info* const> parameters;

    bool IsField() const { return field != nullptr; }
};

// Description of a bound class: its name, how to create an instance, its fields and operations.
class ClassInfo {
public:
    struct Basics {
        std::string_view name;
        const std::type_info* type = nullptr;
        // Creates an instance, and returns it as a Component* or Object* if the class derives from one. Null if the
        // class is abstract or has no default constructor.
        void* (*create)() = nullptr;
        bool isComponent = false;
        // Whether the class overrides OnFrame, OnLateFrame, OnFixedStep and OnTriggerStay. The engine doesn't call
        // these functions otherwise.
        bool hasFrame = false, hasLateFrame = false, hasFixedStep = false, hasTriggerStay = false;
        int order = 0;  // classes with a lower order get their frame callbacks first
        CanvasRole canvasRole = CanvasRole::None;
    };

    static const ClassInfo& Register(const Basics& basics, std::initializer_list<Member> members);
    static const ClassInfo* Find(std::string_view name);
    static const ClassInfo* Find(const std::type_info& type);
    static std::vector<const ClassInfo*> All();

    const Basics& operator*() const { return basics_; }
    const Basics* operator->() const { return &basics_; }
    const std::string& Name() const { return name_; }
    // Returns the nearest base class that is bound; null if there is none.
    const ClassInfo* Base() const;
    bool IsA(const ClassInfo& other) const;
    // Returns the members of this class without those of its bases, in the order in which BIND names them.
    const std::vector<Member>& Members() const { return members_; }
    // Returns the member with this name, of this class or its bases; null if there is none.
    const Member* FindMember(std::string_view name) const;

private:
    std::string name_;
    Basics basics_;
    std::vector<Member> members_;
};

// ---- BIND names all fields of a record, unless the record has a constant kIsPartlyBound. A missing field would be
// lost when the server restarts. ----

struct AnyField {
    template <class T>
    operator T() const;
};
template <class Record>
struct AnyBase {
    template <class T>
    requires(std::is_base_of_v<T, Record> && !std::is_same_v<T, Record>) operator T() const;
};

// Returns the number of the record's own fields: of the values that it can be created from, without its base.
template <class Record, class... Values>
consteval size_t CountFields() {
    if constexpr (requires { Record{Values()..., AnyField()}; })
        return CountFields<Record, Values..., AnyField>();
    else
        return sizeof...(Values) - requires { Record{AnyBase<Record>()}; };
}

// `names` is the list in BIND. A class with a constructor or private fields is no record.
template <class Class>
consteval bool NamesAllFields(std::string_view names) {
    if constexpr (std::is_aggregate_v<Class> && !requires { Class::kIsPartlyBound; })
        return CountFields<Class>() == (names.empty() ? 0 : std::ranges::count(names, ',') + 1);
    else
        return true;
}

// ---- How BIND reads a class. Of the code below, use only BoundClass, IsHandle and FieldTypeOf elsewhere. ----

template <class T>
concept BoundClass = requires {
    T::StaticClass();
};

// A friend of every bound class, so that BIND also finds overrides that are private or protected.
struct ClassAccess {
    template <class T>
    static ClassInfo::Basics Describe(std::string_view name) {
        ClassInfo::Basics basics;
        basics.name = name;
        basics.type = &typeid(T);
        basics.isComponent = std::is_base_of_v<Component, T>;
        if constexpr (std::is_default_constructible_v<T>) {
            if constexpr (std::is_base_of_v<Component, T>)
                basics.create = []() -> void* { return static_cast<Component*>(new T()); };
            else if constexpr (std::is_base_of_v<Object, T>)
                basics.create = []() -> void* { return static_cast<Object*>(new T()); };
            else
                basics.create = []() -> void* { return new T(); };
        }
        if constexpr (std::is_base_of_v<Component, T>) {
            using Inherited = void (Component::*)();
            basics.hasFrame = !std::is_same_v<decltype(&T::OnFrame), Inherited>;
            basics.hasLateFrame = !std::is_same_v<decltype(&T::OnLateFrame), Inherited>;
            basics.hasFixedStep = !std::is_same_v<decltype(&T::OnFixedStep), Inherited>;
            using Trigger = void (Component::*)(Collider&);
            basics.hasTriggerStay = !std::is_same_v<decltype(&T::OnTriggerStay), Trigger>;
            if constexpr (requires { T::kFrameOrder; }) basics.order = T::kFrameOrder;
            if constexpr (requires { T::kCanvasRole; }) basics.canvasRole = T::kCanvasRole;
        }
        return basics;
    }
};

template <class Class, class M, class Declaring>
requires(!std::is_function_v<M>) Member DescribeMember(std::string_view name, M Declaring::*field) {
    Member member;
    member.name = name;
    member.field = &FieldTypeOf<M>();
    // A pointer to a field holds the field's offset from the beginning of its object, so its bits are read as that
    // number.
    member.offset = std::bit_cast<size_t>(static_cast<M Class::*>(field));
    return member;
}

template <class Class, class Result, class Declaring, class... Parameters>
Member DescribeMember(std::string_view name, Result (Declaring::*operation)(Parameters...)) {
    using Stored = Result (Component::*)(Parameters...);
    static constexpr std::array<const std::type_info*, sizeof...(Parameters)> parameters = {
        &typeid(std::remove_cvref_t<Parameters>)...};
    Member member;
    member.name = name;
    member.parameters = parameters;
    const auto stored = static_cast<Stored>(static_cast<Result (Class::*)(Parameters...)>(operation));
    std::memcpy(member.operation.data(), &stored, sizeof(stored));
    member.call = [](Component& target, const Member::Operation& bytes, const Values& arguments) -> Value {
        Stored stored;
        std::memcpy(&stored, bytes.data(), sizeof(stored));
        return [&]<size_t... I>(std::index_sequence<I...>)->Value {
            if constexpr (std::is_constructible_v<Value, Result>)
                return (target.*stored)(arguments[I].template As<std::remove_cvref_t<Parameters>>()...);
            else
                return (target.*stored)(arguments[I].template As<std::remove_cvref_t<Parameters>>()...), Value();
        }
        (std::index_sequence_for<Parameters...>());
    };
    return member;
}

template <class T>
struct IsHandle : std::false_type {};
template <class T>
struct IsHandle<Handle<T>> : std::true_type {
    using Target = T;
};
template <class T>
struct IsAsset : std::false_type {};
template <std::derived_from<Asset> T>
struct IsAsset<Ref<T>> : std::true_type {
    using Target = T;
};
template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<std::vector<T>> : std::true_type {
    using Element = T;
};

// Returns the name of an enumeration's value, taken from the compiler's own description of this function.
template <auto Constant>
constexpr std::string_view EnumeratorName() {
    const std::string_view text = __PRETTY_FUNCTION__;  // such as "… [Constant = Fruit::Apple]"
    const size_t start = text.find("Constant = ") + 11;
    const std::string_view name = text.substr(start, text.find_first_of(";]", start) - start);
    const std::string_view word = name.substr(name.find_last_of(":)") + 1);
    // The compiler describes a number that has no enumerator as "(Fruit)7".
    return word[0] >= '0' && word[0] <= '9' ? "" : word;
}

template <class T, int... Numbers>
std::span<const std::string_view> EnumeratorNames(std::integer_sequence<int, Numbers...>) {
    static constexpr std::array<std::string_view, sizeof...(Numbers)> names = {
        EnumeratorName<static_cast<T>(Numbers)>()...};
    return names;
}

// Returns the object in the value if `isWanted` accepts it. If the value holds a scene object that isn't accepted,
// returns the first accepted component on that object or below it. Throws WrongValue if there is none; an empty value
// gives an empty handle.
Handle<Object> FindTarget(const Value& value, bool (*isWanted)(Object& object));

template <class T>
FieldType MakeFieldType() {
    FieldType type;
    type.type = &typeid(T);
    if constexpr (std::is_copy_assignable_v<T>)
        type.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    if constexpr (requires(std::string_view text) { Value(T::Parse(text)); })
        type.parse = [](std::string_view text) { return Value(T::Parse(text)); };
    if constexpr (IsList<T>::value) {
        using Element = typename IsList<T>::Element;
        type.kind = FieldType::Kind::List;
        type.element = &FieldTypeOf<Element>();
        if constexpr (!std::is_same_v<Element, bool>) {
            type.append = [](void* list) -> void* { return &static_cast<T*>(list)->emplace_back(); };
            type.at = [](void* list, size_t index) -> void* { return &(*static_cast<T*>(list))[index]; };
        }
        type.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
        type.get = [](const void* field) { return Value(*static_cast<const T*>(field)); };
        type.set = [](void* field, const Value& value) { *static_cast<T*>(field) = value.As<T>(); };
    } else if constexpr (IsHandle<T>::value) {
        using Target = typename IsHandle<T>::Target;
        type.kind = std::is_base_of_v<Component, Target> ? FieldType::Kind::Component : FieldType::Kind::Object;
        if constexpr (BoundClass<Target>) type.boundClass = &Target::StaticClass;
        type.get = [](const void* field) { return Value(*static_cast<const T*>(field)); };
        type.set = [](void* field, const Value& value) {
            *static_cast<T*>(field) = Cast<Target>(
                FindTarget(value, [](Object& object) { return dynamic_cast<Target*>(&object) != nullptr; }));
        };
    } else {
        if constexpr (std::is_same_v<T, bool>)
            type.kind = FieldType::Kind::Bool;
        else if constexpr (std::is_enum_v<T>) {
            type.kind = FieldType::Kind::Enumeration;
            type.names = EnumeratorNames<T>(std::make_integer_sequence<int, kMaxEnumerators>());
        } else if constexpr (std::is_integral_v<T>)
            type.kind = FieldType::Kind::Integer;
        else if constexpr (std::is_floating_point_v<T>)
            type.kind = FieldType::Kind::Number;
        else if constexpr (std::is_same_v<T, std::string>)
            type.kind = FieldType::Kind::Text;
        else if constexpr (std::is_same_v<T, Vector2> || std::is_same_v<T, Vector3>)
            type.kind = FieldType::Kind::Vector;
        else if constexpr (std::is_same_v<T, Color>)
            type.kind = FieldType::Kind::Color;
        else if constexpr (IsAsset<T>::value) {
            type.kind = FieldType::Kind::Asset;
            type.type = &typeid(typename IsAsset<T>::Target);
            type.fromAsset = [](const Ref<Asset>& asset) { return Value(Cast<typename IsAsset<T>::Target>(asset)); };
        } else if constexpr (BoundClass<T>) {
            type.kind = FieldType::Kind::Record;
            type.boundClass = &T::StaticClass;
        }
        if constexpr (std::is_copy_constructible_v<T>) {
            type.get = [](const void* field) { return Value(*static_cast<const T*>(field)); };
            type.set = [](void* field, const Value& value) { *static_cast<T*>(field) = value.As<T>(); };
        }
    }
    return type;
}

template <class T>
const FieldType& FieldTypeOf() {
    static const FieldType type = MakeFieldType<T>();
    return type;
}

}  // namespace engine
