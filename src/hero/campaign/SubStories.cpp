#include "hero/campaign/SubStories.h"

#include "ui/widgets/LoopScrollRect.h"

BIND(SubStoryAmbushUi)
TEMPLATES(SubStoryAmbushUi, "SubStoryAmbush_win")
BIND(SubStoryGroundUi)
TEMPLATES(SubStoryGroundUi, "SubStoryGround_win")
BIND(SubStroyItemInfo)
BIND(StoryReview, scrollView)
TEMPLATES(StoryReview, "StoryReview")

void StoryReview::InitUIData(const Values&) { scrollView->RefillCells(); }
