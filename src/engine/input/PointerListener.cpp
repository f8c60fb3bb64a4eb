#include "engine/input/PointerListener.h"

namespace engine {

BIND(PointerListener, enter, exit, down, up, click, beginDrag, drag, endDrag, drop)

bool PointerListener::HandlesPress() const {
    return IsAwaited(down, onPointerDown) || IsAwaited(up, onPointerUp) || IsAwaited(click, onPointerClick);
}

bool PointerListener::HandlesDrag() const {
    return IsAwaited(beginDrag, onBeginDrag) || IsAwaited(drag, onDrag) || IsAwaited(endDrag, onEndDrag) ||
           onInitializePotentialDrag.Count() > 0;
}

bool PointerListener::HandlesKeys() const {
    for (const Handlers* handlers : {&onSelect, &onDeselect, &onUpdateSelected, &onMove, &onSubmit, &onCancel})
        if (handlers->Count() > 0) return true;
    return false;
}

void PointerListener::Tell(const BoundCalls& calls, const Handlers& handlers) {
    RunCalls(calls, *this, &Owner());
    handlers(&Owner());
}

}  // namespace engine
