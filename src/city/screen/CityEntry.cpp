#include "city/screen/CityEntry.h"

#include "city/buildings/BuildingInfoModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(CityEntry, window, page, fromShip, icon, label, ready, Open)

bool CityEntry::HasComeWith(int shipLevel) { return Model<BuildingInfoModel>()->GetShipLevel() >= shipLevel; }

bool CityEntry::IsPlayerNew() {
    constexpr int kLevelWithMarks = 7, kNotOnFirstDay = 10;  // quick players reach level 7 on the first evening
    return !HasComeWith(Model<HeroModel>()->IsFirstDay() ? kNotOnFirstDay : kLevelWithMarks);
}

void CityEntry::Show(bool isOffered) { Owner().SetActive(isOffered && HasComeWith(fromShip)); }

bool CityEntry::IsReady() const { return ready->IsActive(); }
void CityEntry::ShowReady(bool isReady) { ready->SetActive(isReady); }
void CityEntry::ShowText(const std::string& text) {
    label->SetText(text);
    label->Owner().Parent()->SetActive(!text.empty());
}
void CityEntry::SetPicture(const Ref<Sprite>& picture) { icon->SetSprite(picture); }
void CityEntry::Open() { UIManager::OpenMenuUI(window, page < 0 ? Values() : Values{page}); }
