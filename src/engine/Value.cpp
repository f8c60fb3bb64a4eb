/*
 * Converts a loose value to a bool, a number or text, and compares two values. The code relies on
 * the order of the types in data_: 0 is empty, 1 a bool, 2 to 5 are numbers, 6 is text, 7 a
 * vector, 8 a handle and 9 a record. Conversions that fail end in Refuse, which throws.
 */
#include "engine/Value.h"

namespace engine {

void Value::Refuse(const std::type_info& wanted) const {
    throw WrongValue(fmt::format("a value holding \"{}\" was read as {}", ToText(), ReadableName(wanted)));
}

bool Value::IsNumber() const { return data_.index() >= 2 && data_.index() <= 5; }

Value::Record Value::AsRecord() const {
    const auto* record = std::get_if<Record>(&data_);
    return record ? *record : Record();
}

bool Value::AsBool() const {
    if (const bool* value = std::get_if<bool>(&data_)) return *value;
    if (IsNumber()) return AsNumber() != 0;
    Refuse(typeid(bool));
}

int64_t Value::AsInteger() const {
    if (const auto* value = std::get_if<int32_t>(&data_)) return *value;
    // Returned directly, because a detour through double would round integers beyond 2^53.
    if (const auto* value = std::get_if<int64_t>(&data_)) return *value;
    if (const bool* value = std::get_if<bool>(&data_)) return *value;
    // Fractions are cut off towards zero, so -2.7 becomes -2. NaN fails both comparisons below and
    // is refused like a number out of range.
    if (IsNumber()) {
        const double number = AsNumber();
        // An int64_t can hold numbers from -2^63 to just below 2^63.
        if (number >= -9223372036854775808.0 && number < 9223372036854775808.0) return static_cast<int64_t>(number);
    }
    Refuse(typeid(int64_t));
}

double Value::AsNumber() const {
    switch (data_.index()) {
        case 1: return std::get<bool>(data_);
        case 2: return std::get<int32_t>(data_);
        case 3: return static_cast<double>(std::get<int64_t>(data_));
        case 4: return std::get<float>(data_);
        case 5: return std::get<double>(data_);
        default: Refuse(typeid(double));
    }
}

std::string Value::ToText() const {
    switch (data_.index()) {
        case 0: return "";
        case 1: return std::get<bool>(data_) ? "True" : "False";
        case 2: return fmt::format("{}", std::get<int32_t>(data_));
        case 3: return fmt::format("{}", std::get<int64_t>(data_));
        case 4: return fmt::format("{}", std::get<float>(data_));
        case 5: return fmt::format("{}", std::get<double>(data_));
        case 6: return std::get<std::string>(data_);
        case 7: {
            const Vector3& vector = std::get<Vector3>(data_);
            return fmt::format("({}, {}, {})", vector.x, vector.y, vector.z);
        }
        case 8: {
            const Object* object = std::get<Handle<Object>>(data_).Get();
            return object ? ReadableName(typeid(*object)) : "";
        }
        default: return ReadableName(*std::get<Record>(data_).type);
    }
}

bool Value::operator==(const Value& other) const {
    // Numbers of different kinds are compared as doubles: the integer 1 equals 1.0f, but 0.1f
    // doesn't equal 0.1. A bool isn't a number here, so true doesn't equal 1. Two values of the
    // same kind are compared exactly.
    if (IsNumber() && other.IsNumber() && data_.index() != other.data_.index()) return AsNumber() == other.AsNumber();
    return data_ == other.data_;
}

}  // namespace engine
