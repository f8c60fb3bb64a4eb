/*
 * Plays the opening film. After the first picture, lines of its text decide when to go on, so the
 * pictures keep to the film's pace.
 */
#include "Tour.h"
#include "core/OvrenUtils.h"
#include "ui/UIManager.h"

TOUR_STOP(49, Film) {
    constexpr int kOpening = 1;
    UIManager::CloseAllUi(true);
    OvrenUtils::OpenVideo(kOpening, nullptr);
    tour.Wait(3.2);
    tour.TakePicture("the opening film");
    tour.WaitFor("Below them lay a plain that no chart showed.");
    tour.Wait(1);
    tour.TakePicture("it goes on");
    tour.WaitFor("They called it Karnvelde.");
    tour.Wait(2);
    tour.TakePicture("and ends");
    tour.Tap("closeFilm");
    tour.Wait(1);
}
