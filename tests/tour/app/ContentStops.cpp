#include "app/LoadingErrorPanel.h"
#include "tests/tour/Tour.h"

TOUR_STOP(ContentErrors) {
    tour.Start();
    LoadingErrorPanel::OpenTwoButton(AppResource::ErrorType::Web, nullptr, nullptr);
    tour.Wait(0.2);
    tour.TakePicture("content error");
    tour.Tap("Cancel");
    LoadingErrorPanel::OpenOneButton(AppResource::ErrorType::Storage, nullptr);
    tour.Tap("Download");
}
