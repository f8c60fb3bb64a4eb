#include "engine/content/BoundCall.h"

namespace engine {

void BoundCall::Run(Component& control, const Value& controlValue) const {
    if (!isOn) return;
    const Component& start = target ? *target : control;
    for (Handle<SceneObject> object = &start.Owner(); object; object = object->Parent()) {
        for (Component* component : object->Components()) {
            const Member* member = component->GetClass().FindMember(operation);
            if (!member || member->IsField()) continue;
            const Values values = arguments.empty() ? Values{controlValue} : arguments;
            Guarded(*component, operation.c_str(), [&] { member->call(*component, member->operation, values); });
            return;
        }
    }
    LogError("{} ({}): nothing above it has the operation {}", control.GetClass().Name(), control.Owner().Path(),
             operation);
}

void RunCalls(const BoundCalls& calls, Component& control, const Value& controlValue) {
    const BoundCalls snapshot = calls;
    for (const BoundCall& call : snapshot) call.Run(control, controlValue);
}

}  // namespace engine
