#include "city/scene/random/RandomEventTips.h"

#include "city/scene/random/RandomEventModel.h"
#include "net/ModelManager.h"

BIND(RandomEventTips, state1, state2, Click)

void RandomEventTips::Init(EventMark mark) {
    state1->Owner().SetActive(mark == EventMark::Question);
    state2->Owner().SetActive(mark == EventMark::Story);
}

void RandomEventTips::Click() { Model<RandomEventModel>()->OpenEvent(); }
