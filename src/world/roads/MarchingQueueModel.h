#pragma once

#include "net/BaseModel.h"

// An empty model: WorldRoadManager holds the marches of the map.
class MarchingQueueModel : public BaseModel {
public:
};
