#pragma once

// The base of records that are passed to windows as a single parameter instead of many values.
struct UIEntity {
    virtual ~UIEntity() = default;
};

struct NormalUiEntity : UIEntity {
    int32_t TypeId = 0, UseId = 0;
};
