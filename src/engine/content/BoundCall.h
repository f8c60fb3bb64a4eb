#pragma once
#include <string>
#include <vector>

#include "engine/Component.h"

namespace engine {

// A call that a template assigns to a control: click="OnChoose(2)". The operation is searched by name on the components
// of the control's object, then on those of its parents.
struct BoundCall {
    Handle<Component> target;  // if set, the operation is searched from this component on, instead of from the control
    std::string operation;
    Values arguments;  // if empty, the operation gets the control's own value, provided that it takes one
    bool isOn = true;

    void Run(Component& control, const Value& controlValue = {}) const;
};

// The calls that one event of a control makes, in order. Each can be switched off.
using BoundCalls = std::vector<BoundCall>;

void RunCalls(const BoundCalls& calls, Component& control, const Value& controlValue = {});

}  // namespace engine
