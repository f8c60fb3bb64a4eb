#pragma once
#include "engine/OrderedMap.h"

// The table ServerConfig: the single values that tune the game. Each row has a key, the type of its value ("Int[]") and
// the value itself.
class ConfigTable {
public:
    // Returns the value with this key, or nothing. Lists are held as a Ref<std::vector<…>>.
    const engine::Value& GetConfigData(const std::string& key);

protected:
    // Returns the value with this key. A missing text or list is an empty one. A missing number is an error: 0 could be
    // a price.
    template <class T>
    T Get(const char* key) {
        const engine::Value& value = GetConfigData(key);
        if constexpr (std::is_reference_v<T>) {
            using List = std::remove_cvref_t<T>;
            static const List empty;
            return value ? *value.As<engine::Ref<List>>() : empty;
        } else {
            if (!value && !std::is_same_v<T, std::string>) ThrowMissing(key);
            return value.Or(T{});
        }
    }

private:
    void InitTable();
    [[noreturn]] static void ThrowMissing(const char* key);

    engine::OrderedMap<std::string, engine::Value> data_;
    int edition_ = 0;
};
