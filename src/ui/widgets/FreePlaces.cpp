/*
 * Compares the list's count with the last one each frame, and switches outlines only after a
 * change.
 */
#include "ui/widgets/FreePlaces.h"

#include "ui/widgets/LoopScrollRect.h"

BIND(FreePlaces, list)

void FreePlaces::OnLateFrame() {
    if (std::exchange(shownFor_, list->totalCount) == list->totalCount) return;
    const auto places = Owner().GetComponentsInChildren<Graphic>();
    const bool isShort = list->totalCount > 0 && list->totalCount <= std::ssize(places);
    // With six places and two items, outlines 2 to 5 show.
    for (int i = 0; i < std::ssize(places); ++i) places[i]->SetEnabled(isShort && i >= list->totalCount);
}
