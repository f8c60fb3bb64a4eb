#include "rules/OfficeRules.h"

#include "gds/HeroArchaeology.h"
#include "gds/HeroColour.h"
#include "gds/HeroNew.h"
#include "gds/HeroOfficial.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "rules/HeroValues.h"
#include "rules/Shares.h"

namespace OfficeRules {

int SeatsOf(const Ovren::GDS::HeroOfficial& office, int shipLevel) {
    const auto& seats = office.GetNum();
    return seats.empty() ? 0 : seats[std::clamp<int>(shipLevel, 1, std::ssize(seats)) - 1];
}

int ValueOf(const std::vector<int32_t>& ratios, const Msg::Hero& hero) {
    float sum = 0;
    for (int attribute = 0; attribute < std::ssize(ratios); ++attribute)
        if (ratios[attribute] >= 1)
            sum += static_cast<float>(HeroValues::AttributeOf(hero, attribute)) * 100 /
                   static_cast<float>(ratios[attribute]);
    return static_cast<int>(std::ceil(sum));
}

bool Demand::IsMetBy(const Msg::Hero& hero) const {
    if (kind == Level) return hero.level >= value;
    if (kind == Star) return hero.star >= value;
    if (kind == Duty) {
        const auto row = HeroNewManager::Instance()->GetDataByID(hero.heroId);
        return row && row->GetGrowthType() == value;
    }
    const auto colour =
        HeroColourManager::Instance()->GetDataByID(HeroValues::RowOf(hero.heroId, HeroValues::QualityOf(hero)));
    return (colour ? colour->GetColourShow() : 0) >= value;
}

std::vector<Demand> DemandsOf(const Ovren::GDS::HeroArchaeology& task) {
    std::vector<Demand> demands;
    const auto add = [&](Demand::Kind kind, const std::vector<int32_t>& values, const std::vector<int32_t>& counts) {
        for (size_t i = 0; i < values.size(); ++i)
            demands.push_back({kind, values[i], i < counts.size() ? counts[i] : 0});
    };
    add(Demand::Quality, task.GetHeroQuality(), task.GetHeroQualityNum());
    add(Demand::Level, task.GetHeroLevel(), task.GetHeroLevelNum());
    add(Demand::Star, task.GetHeroStar(), task.GetHeroStarNum());
    add(Demand::Duty, task.GetHeroProfession(), task.GetHeroProfessionNum());
    return demands;
}

int MostTasks(int effect) { return ServerConfigManager::Instance()->GetHeroArchaeologyNum() + effect; }

int SecondsOf(const Ovren::GDS::HeroArchaeology& task, int shorterBy) {
    return static_cast<int>(int64_t{task.GetTime()} * (kWholeShare - shorterBy) / kWholeShare);
}

int ResetPrice(int resetTimes) {
    const auto offer = ShopManager::Instance()->GetDataByID(ServerConfigManager::Instance()->GetAgainExploreID());
    return (offer ? offer->GetDiscountPrice() : 0) + resetTimes * 100;
}

int64_t NextReset(int64_t now) {
    constexpr int64_t kHalfDay = 12 * 3600;
    return (now / kHalfDay + 1) * kHalfDay;
}

}  // namespace OfficeRules
