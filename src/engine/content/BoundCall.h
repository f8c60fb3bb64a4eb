#pragma once
#include <string>
#include <vector>

#include "engine/Component.h"

namespace engine {

// What a template says that a control does: click="OnChoose(2)". The operation is found by name on the
// nearest component above the control that has it.
struct BoundCall {
    Handle<Component> target;
    std::string operation;
    Values arguments;  // empty: the operation gets the control's own value, if it takes one

    void operator()(const Value& controlValue = {}) const;
};

// All that one event of a control does, in order. Each can be switched off.
using BoundCalls = std::vector<BoundCall>;

}  // namespace engine
