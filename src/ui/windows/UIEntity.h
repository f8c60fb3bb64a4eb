#pragma once

// Records that are handed to windows among their parameters, in place of many loose values.
struct UIEntity {
    virtual ~UIEntity() = default;
};

struct NormalUiEntity : UIEntity {
    int32_t TypeId = 0, UseId = 0;
};
