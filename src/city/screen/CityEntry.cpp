/*
 * Controls one entry button: whether it is visible, its red point, label and picture, and the
 * window it opens. The static checks turn the main ship's level and the story's progress into
 * rules that the whole main screen can share.
 */
#include "city/screen/CityEntry.h"

#include "city/buildings/BuildingInfoModel.h"
#include "events/tasks/TaskModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(CityEntry, window, page, fromShip, icon, label, ready, Open)

bool CityEntry::HasComeWith(int shipLevel) { return Model<BuildingInfoModel>()->GetShipLevel() >= shipLevel; }

bool CityEntry::IsPlayerNew() {
    // Quick players reach level 8 on the first evening. On the next morning, the hero who arrives then is news enough.
    constexpr int kLevelWithMarks = 9, kNotOnFirstDay = 10;
    // At level 9, a player counts as new on the first day, because 10 is needed then, but no
    // longer on the second.
    return !HasComeWith(Model<HeroModel>()->IsFirstDay() ? kNotOnFirstDay : kLevelWithMarks);
}

bool CityEntry::IsQuiet() { return IsPlayerNew() || Model<TaskModel>()->IsDebutOpen(); }

// An offer alone isn't enough: with fromShip at 5, the entry stays hidden at ship level 4.
void CityEntry::Show(bool isOffered) { Owner().SetActive(isOffered && HasComeWith(fromShip)); }

bool CityEntry::IsReady() const { return ready->IsActive(); }
void CityEntry::ShowReady(bool isReady) { ready->SetActive(isReady); }
void CityEntry::ShowText(const std::string& text) {
    label->SetText(text);
    label->Owner().Parent()->SetActive(!text.empty());
}
void CityEntry::SetPicture(const Ref<Sprite>& picture) { icon->SetSprite(picture); }
void CityEntry::Open() { UIManager::OpenMenuUI(window, page < 0 ? Values() : Values{page}); }
