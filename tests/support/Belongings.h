#pragma once
#include "city/bag/BagModel.h"
#include "city/screen/ResourceModel.h"
#include "net/ModelManager.h"

// Return what the player owns, as the client knows it.
inline int Held(int item) { return Model<BagModel>()->GetBagInfoForId(item)->count; }
inline int64_t Metal() { return Model<ResourceModel>()->GetResourceForType(1); }
