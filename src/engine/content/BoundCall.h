#pragma once
#include <string>
#include <vector>

#include "engine/Component.h"

namespace engine {

// What a template says that a control does: click="OnChoose(2)". The operation is found by name on the
// nearest component that has it, from the control's object upwards.
struct BoundCall {
    Handle<Component> target;  // begins the search here instead of at the control
    std::string operation;
    Values arguments;  // empty: the operation gets the control's own value, if it takes one
    bool isOn = true;

    void Run(Component& control, const Value& controlValue = {}) const;
};

// All that one event of a control does, in order. Each can be switched off.
using BoundCalls = std::vector<BoundCall>;

void RunCalls(const BoundCalls& calls, Component& control, const Value& controlValue = {});

}  // namespace engine
