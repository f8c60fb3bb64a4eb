#pragma once
#include "gds/ActivityCenter.h"

// The head of an activity's page, with a large figure that shows what the activity is about.
class ActivityHead : public Component {
public:
    void Show(const Ovren::GDS::ActivityCenter& activity);

private:
    BOUND(ActivityHead)
    Handle<Image> figure;
};
