#pragma once

namespace engine {

// A call that an XML file assigns to a control: click="OnChoose(2)". The operation is searched by name on the
// components of the control's object, then on those of its parents.
struct BoundCall {
    // If set, the search for the operation begins at the object of this component instead of at the control's object.
    Handle<Component> target;
    std::string operation;
    Values arguments;  // arguments of the call; if empty, the operation gets the control's new value, if it takes one
    bool isOn = true;

    void Run(Component& control, const Value& controlValue = {}) const;
};

// The calls that one event of a control makes, in order. Each can be switched off.
using BoundCalls = std::vector<BoundCall>;

void RunCalls(const BoundCalls& calls, Component& control, const Value& controlValue = {});

}  // namespace engine
