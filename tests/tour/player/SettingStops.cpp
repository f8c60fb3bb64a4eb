#include "core/PlayerPreferenceData.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

TOUR_STOP(PictureQuality) {
    tour.Start();
    PlayerPreferenceData::GetImageQuality.Set(2);
    UIManager::OpenMenuUI("FrameQualitySetting_win");
    tour.Wait(0.5);
    tour.Tap("High");
    tour.Wait(0.2);
    tour.TakePicture("picture quality");
    tour.Tap("close");
    tour.WaitUntilGone("High");
}
