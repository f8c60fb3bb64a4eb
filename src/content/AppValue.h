#pragma once

// A store of small values with their keys. Numbers and texts are stored separately, so both may use one key.
class AppValue {
public:
    bool IsRenew = false;  // whether a value has changed since the last save

    void SetInt(const std::string& key, int32_t value);
    void SetFloat(const std::string& key, float value);  // ignores a change of up to 0.001
    void SetString(const std::string& key, const std::string& value);

    int32_t GetInt(const std::string& key, int32_t defaultValue) const;
    float GetFloat(const std::string& key, float defaultValue) const;
    std::string GetString(const std::string& key, const std::string& defaultValue) const;

    bool IsInt(const std::string& key) const { return m_ints.contains(key); }
    bool IsFloat(const std::string& key) const { return m_floats.contains(key); }
    bool IsString(const std::string& key) const { return m_strings.contains(key); }

    void DeleteInt(const std::string& key) { IsRenew |= m_ints.erase(key) > 0; }
    void DeleteFloat(const std::string& key) { IsRenew |= m_floats.erase(key) > 0; }
    void DeleteString(const std::string& key) { IsRenew |= m_strings.erase(key) > 0; }
    void Clear();
    // Adds the values of another store, except those whose keys this store already has.
    void Merge(const AppValue& value);

protected:
    // Maximum number of values of each type; a save file has no room for more.
    static constexpr size_t kMaxOfAKind = 65'535;

    std::map<std::string, int32_t> m_ints;
    std::map<std::string, float> m_floats;
    std::map<std::string, std::string> m_strings;

private:
    template <class T>
    void Set(std::map<std::string, T>& values, const std::string& key, const T& value);
};
