#pragma once

constexpr const char* kCacheClearList = "ScriptableObject/CacheClear/CacheClear.asset";

// The folders of downloaded content that AppAssetManager::CacheClear deletes, read from
// ScriptableObject/CacheClear/CacheClear.asset. The content has no such file so far.
class CacheClearScriptableObject : public Asset {
public:
    std::vector<std::string> paths;
    BOUND_RECORD(CacheClearScriptableObject)
};
