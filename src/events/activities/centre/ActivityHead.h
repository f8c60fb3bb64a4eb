#pragma once
#include "gds/ActivityCenter.h"

// The head of an activity's page: a ground in the activity's colour, and a large figure that shows what it is about.
class ActivityHead : public Component {
public:
    void Show(const Ovren::GDS::ActivityCenter& activity);

private:
    BOUND(ActivityHead)
    Handle<Image> ground, figure;
    Handle<SceneObject> band;  // behind the texts, if they stand before a scene
};
