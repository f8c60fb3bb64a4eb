/*
 * Keeps three maps and notes in IsRenew whether they have changed. Both the setters and Merge
 * store through Set, which keeps the limit on the number of values and raises the flag.
 */
#include "content/AppValue.h"

#include "core/OvrenDebug.h"

namespace {

// Compared with the stored value, so small steps add up: after 1.0, a 1.0008 is ignored, but a
// following 1.0016 is stored.
constexpr float kSameFloat = 0.001f;

template <class T>
T Get(const std::map<std::string, T>& values, const std::string& key, const T& defaultValue) {
    const auto found = values.find(key);
    return found == values.end() ? defaultValue : found->second;
}

}  // namespace

void AppValue::SetInt(const std::string& key, int32_t value) {
    // IsInt comes first, because the brackets would insert a missing key with 0, past the limit in
    // Set and without raising IsRenew.
    if (IsInt(key) && m_ints[key] == value) return;
    Set(m_ints, key, value);
}
void AppValue::SetFloat(const std::string& key, float value) {
    if (IsFloat(key) && std::abs(m_floats[key] - value) <= kSameFloat) return;
    Set(m_floats, key, value);
}
void AppValue::SetString(const std::string& key, const std::string& value) {
    if (IsString(key) && m_strings[key] == value) return;
    Set(m_strings, key, value);
}

template <class T>
void AppValue::Set(std::map<std::string, T>& values, const std::string& key, const T& value) {
    // A full map still accepts new values for keys that it has.
    if (values.size() >= kMaxOfAKind && !values.contains(key))
        return OvrenDebug::LogError("[AppValue] no room for another value: " + key);
    values[key] = value;
    IsRenew = true;
}

int32_t AppValue::GetInt(const std::string& key, int32_t defaultValue) const { return Get(m_ints, key, defaultValue); }
float AppValue::GetFloat(const std::string& key, float defaultValue) const { return Get(m_floats, key, defaultValue); }
std::string AppValue::GetString(const std::string& key, const std::string& defaultValue) const {
    return Get(m_strings, key, defaultValue);
}

void AppValue::Clear() {
    m_ints.clear();
    m_floats.clear();
    m_strings.clear();
    IsRenew = true;
}

void AppValue::Merge(const AppValue& value) {
    // Going through Set raises IsRenew only if something is added. Values without room are logged
    // and skipped.
    const auto merge = [this](auto& mine, const auto& others) {
        for (const auto& [key, other] : others)
            if (!mine.contains(key)) Set(mine, key, other);
    };
    merge(m_ints, value.m_ints);
    merge(m_floats, value.m_floats);
    merge(m_strings, value.m_strings);
}
