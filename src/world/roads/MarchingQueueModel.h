#pragma once

#include "net/BaseModel.h"

// Has a place among the models, and holds nothing: the troops of the map are WorldRoadManager's.
class MarchingQueueModel : public BaseModel {
public:
    void InitAddServerMsgHandler() override {}
};
