#pragma once
#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

#include "engine/Math.h"
#include "engine/Object.h"
#include "engine/Ref.h"

namespace engine {

// Thrown when a value is read as a type that it can't be converted to.
class WrongValue : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A loosely typed value: a window's parameter, an event's argument, a field of a template.
//
// `As<T>()` converts between the kinds of numbers, and between a handle and its base or derived class;
// it throws WrongValue where that makes no sense. `Is<T>()` asks for the exact kind.
class Value {
public:
    // A shared record whose class is known only at run time, by `type`.
    struct Record {
        Ref<void> record;
        const std::type_info* type = nullptr;
        bool operator==(const Record& other) const { return record == other.record; }
    };

    Value() = default;
    Value(std::nullptr_t) {}
    Value(bool value) : data_(value) {}
    Value(int32_t value) : data_(value) {}
    Value(int64_t value) : data_(value) {}
    Value(uint32_t value) : data_(static_cast<int64_t>(value)) {}
    Value(uint64_t value) : data_(static_cast<int64_t>(value)) {}
    Value(float value) : data_(value) {}
    Value(double value) : data_(value) {}
    Value(const char* value) : data_(std::string(value)) {}
    Value(std::string_view value) : data_(std::string(value)) {}
    Value(std::string value) : data_(std::move(value)) {}
    Value(Vector2 value) : data_(Vector3(value, 0)) {}
    Value(Vector3 value) : data_(value) {}
    template <class T>
    requires std::is_enum_v<T> Value(T value) : data_(static_cast<int32_t>(value)) {}
    template <class T>
    Value(const Handle<T>& handle) {
        if (handle) data_ = Handle<Object>(handle);
    }
    template <std::derived_from<Object> T>
    Value(T* object) : Value(Handle<T>(object)) {}
    Value(const void*) = delete;  // without this line, any other pointer would be converted to a bool
    Value(Record record) : data_(std::move(record)) {}
    template <class T>
    Value(const Ref<T>& ref) {
        if (ref) data_ = Record{ref, &typeid(T)};
    }
    // Stores a copy of a value of any other type, such as a Delegate. The copy never changes.
    template <class T>
    requires(!std::is_arithmetic_v<T> && !std::is_enum_v<T> && !std::is_pointer_v<T> && !std::is_array_v<T> &&
             !std::is_same_v<T, Value>) Value(T value)
        : data_(Record{MakeRef<T>(std::move(value)), &typeid(Boxed<T>)}) {}

    bool IsNothing() const { return data_.index() == 0; }
    explicit operator bool() const { return !IsNothing(); }
    bool IsNumber() const;

    // Returns whether the value has this type without a conversion: Is<int32_t>(), Is<std::string>(),
    // Is<Ref<HeroData>>().
    template <class T>
    bool Is() const;
    template <class T>
    T As() const;
    // Returns the value if it has this type without a conversion, otherwise an empty one: Maybe<Ref<HeroData>>().
    template <class T>
    T Maybe() const {
        return Is<T>() ? As<T>() : T();
    }
    // Returns the value, or `otherwise` if the value is empty.
    template <class T>
    T Or(T otherwise) const {
        return IsNothing() ? std::move(otherwise) : As<T>();
    }

    Record AsRecord() const;  // returns the shared record; an empty one if the value holds something else

    // Returns the value as readable text: numbers in their shortest form, texts unchanged.
    std::string ToText() const;

    bool operator==(const Value& other) const;

private:
    template <class T>
    struct Boxed {};
    template <class T>
    struct Traits;

    [[noreturn]] void Refuse(const std::type_info& wanted) const;
    bool AsBool() const;
    int64_t AsInteger() const;
    double AsNumber() const;

    std::variant<std::monostate, bool, int32_t, int64_t, float, double, std::string, Vector3, Handle<Object>, Record>
        data_;
};

// A list of loose values. Reading past its end gives an empty value; writing there makes the list longer.
class Values : public std::vector<Value> {
public:
    using std::vector<Value>::vector;
    const Value& operator[](size_t index) const {
        static const Value nothing;
        return index < size() ? data()[index] : nothing;
    }
    Value& operator[](size_t index) {
        if (index >= size()) resize(index + 1);
        return data()[index];
    }
};

// Reads values of all types that have no Traits of their own, such as a Delegate. A Value stores them as a copy.
template <class T>
struct Value::Traits {
    static bool Is(const Value& value) {
        const Record* box = std::get_if<Record>(&value.data_);
        return box && *box->type == typeid(Boxed<T>);
    }
    static T As(const Value& value) {
        if (!Is(value)) value.Refuse(typeid(T));
        return *static_cast<const T*>(std::get<Record>(value.data_).record.Get());
    }
};

template <class T>
struct Value::Traits<Ref<T>> {
    static bool Is(const Value& value) {
        const Record* box = std::get_if<Record>(&value.data_);
        return box && *box->type == typeid(T);
    }
    static Ref<T> As(const Value& value) {
        if (value.IsNothing()) return nullptr;
        if (!Is(value)) value.Refuse(typeid(Ref<T>));
        const Ref<void>& record = std::get<Record>(value.data_).record;
        return Ref<T>(record, static_cast<T*>(record.Get()));
    }
};

template <class T>
struct Value::Traits<Handle<T>> {
    static bool Is(const Value& value) {
        const auto* handle = std::get_if<Handle<Object>>(&value.data_);
        return handle && dynamic_cast<T*>(handle->Get());
    }
    static Handle<T> As(const Value& value) {
        if (value.IsNothing()) return nullptr;
        const auto* handle = std::get_if<Handle<Object>>(&value.data_);
        if (!handle || (*handle && !Is(value))) value.Refuse(typeid(Handle<T>));
        return Cast<T>(*handle);
    }
};

template <class T>
bool Value::Is() const {
    if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string> || std::is_same_v<T, Vector3>)
        return std::holds_alternative<T>(data_);
    else
        return Traits<T>::Is(*this);
}

template <class T>
T Value::As() const {
    if constexpr (std::is_same_v<T, Value>) {
        return *this;
    } else if constexpr (std::is_same_v<T, bool>) {
        return AsBool();
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        return static_cast<T>(AsInteger());
    } else if constexpr (std::is_floating_point_v<T>) {
        return static_cast<T>(AsNumber());
    } else if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, Vector3>) {
        if (const T* value = std::get_if<T>(&data_)) return *value;
        Refuse(typeid(T));
    } else if constexpr (std::is_same_v<T, Vector2>) {
        return Vector2(As<Vector3>());
    } else {
        return Traits<T>::As(*this);
    }
}

}  // namespace engine
