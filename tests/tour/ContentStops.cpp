/*
 * Opens the error panel with two buttons, then with one, and taps a button on each.
 */
#include "Tour.h"
#include "app/LoadingErrorPanel.h"

TOUR_STOP(130, ContentErrors) {
    LoadingErrorPanel::OpenTwoButton(AppResource::ErrorType::Web, nullptr, nullptr);
    tour.Wait(0.2);
    tour.TakePicture("content error");
    tour.Tap("Cancel");
    LoadingErrorPanel::OpenOneButton(AppResource::ErrorType::Storage, nullptr);
    tour.Tap("Download");
}
