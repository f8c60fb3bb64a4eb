#include "hero/campaign/SubStories.h"

#include "ui/widgets/LoopScrollRect.h"

BIND(SubStoryAmbushUi)
BIND(SubStoryGroundUi)
BIND(SubStroyItemInfo)
BIND(StoryReview, scrollView)

void StoryReview::InitUIData(const Values&) { scrollView->RefillCells(); }
