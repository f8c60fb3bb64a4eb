#pragma once
#include <concepts>
#include <stdexcept>
#include <variant>

namespace engine {

// Thrown when a text isn't valid JSON, or when a value doesn't have the requested type.
class WrongJson : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A JSON value. Members of an object keep their order.
//
//     const Json answer = Json::Parse(text);
//     if (answer["code"].AsInteger() == 0) Greet(answer["name"].AsText());
// Some servers write numbers, true and false as texts, so reading accepts both forms.
class Json {
public:
    using List = std::vector<Json>;
    using Members = std::vector<std::pair<std::string, Json>>;

    Json() = default;  // creates the JSON value null
    Json(std::nullptr_t) {}
    Json(bool value) : data_(value) {}
    template <std::integral T>
    Json(T value) {
        if constexpr (std::is_unsigned_v<T>)
            data_ = static_cast<uint64_t>(value);
        else
            data_ = static_cast<int64_t>(value);
    }
    Json(double value) : data_(value) {}
    Json(const char* text) : data_(std::string(text)) {}
    Json(std::string_view text) : data_(std::string(text)) {}
    Json(std::string text) : data_(std::move(text)) {}
    Json(List elements) : data_(std::move(elements)) {}
    Json(Members members) : data_(std::move(members)) {}
    static Json Object() { return Members(); }
    static Json Array() { return List(); }

    static Json Parse(std::string_view text);  // reads a JSON text; throws a WrongJson that says where the mistake is
    std::string ToText() const;                // returns the JSON in one line without spaces
    std::string ToIndentedText() const;

    bool IsNull() const { return std::holds_alternative<std::monostate>(data_); }
    bool IsText() const { return std::holds_alternative<std::string>(data_); }
    bool IsArray() const { return std::holds_alternative<List>(data_); }
    bool IsObject() const { return std::holds_alternative<Members>(data_); }

    // The functions from AsBool to AsNumber throw if the value can't be converted.
    bool AsBool() const;  // accepts the texts "true" and "false" in any case
    int64_t AsInteger() const;
    uint64_t AsUnsigned() const;
    double AsNumber() const;
    // Works for every value: numbers become digits, null an empty text, lists and objects JSON.
    std::string AsText() const;

    // `Elements` returns the parts of a list, `GetMembers` those of an object. For other values both return nothing.
    const List& Elements() const;
    const Members& GetMembers() const;
    size_t Count() const { return IsObject() ? GetMembers().size() : Elements().size(); }

    const Json* Find(std::string_view member) const;  // returns the member with this name, or nothing
    bool Has(std::string_view member) const { return Find(member) != nullptr; }
    const Json& operator[](std::string_view member) const;  // returns the member; throws if there is none
    const Json& operator[](const char* member) const { return (*this)[std::string_view(member)]; }
    const Json& operator[](size_t index) const;

    // Sets a member of an object; a new one is added at the end. If this value is null, it becomes an object first.
    void Set(std::string_view member, Json value);
    // Adds an element to a list. If this value is null, it becomes a list first.
    void Add(Json element);

    friend bool operator==(const Json&, const Json&) = default;

private:
    friend struct JsonWriter;
    std::variant<std::monostate, bool, int64_t, uint64_t, double, std::string, List, Members> data_;
};

// `ToJson` and `ReadJson` convert between C++ values and JSON. Classes need BOUND_RECORD. Their fields are written in
// the order of BIND and read by name.
Json ToJson(const void* value, const FieldType& type);
void ReadJson(const Json& json, void* value, const FieldType& type);

template <class T>
Json ToJson(const T& value) {
    return ToJson(&value, FieldTypeOf<T>());
}
// Returns a new value, read from the JSON. Fields that the JSON lacks keep their initial value.
template <class T>
T FromJson(const Json& json) {
    T value{};
    ReadJson(json, &value, FieldTypeOf<T>());
    return value;
}

}  // namespace engine
