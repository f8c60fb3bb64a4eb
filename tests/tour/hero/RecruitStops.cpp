#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "protocol/RouteName.h"
#include "rules/ItemId.h"
#include "server/city/Bag.h"
#include "server/hero/Heroes.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// The player calls heroes, once and ten times.

static void Look(Tour& tour, const char* picture, double seconds) {
    tour.Wait(seconds);
    tour.TakePicture(picture);
}

static void Greet(Tour& tour) {
    for (int heroes = 0; heroes < 10 && UIManager::GetCurrentUIName() == UIName::UI_GetHeroShow; ++heroes) {
        tour.Wait(2);
        tour.Tap("heroName");
        tour.Wait(1.5);
    }
}

TOUR_STOP(Recruitment) {
    tour.GiveFullCity();
    tour.Start();
    tour.Change([](server::Player& player) {
        server::Bag(player).Give(ItemId::Ticket, 3);
        server::Bag(player).Give(ItemId::GoldenTicket, 12);
    });
    tour.BackToMainScreen();
    tour.TapPlot(11);
    if (tour.TopWindow() != UIName::UI_Gacha) tour.Tap("Call heroes");
    Look(tour, "calling heroes", 1);
    tour.Tap("who#2");
    Look(tour, "who can come", 1);
    tour.Tap("close");
    tour.Wait(1);
    tour.Tap("OneButton");
    Look(tour, "somebody comes", 3.9);
    Look(tour, "he jumps down", 2.3);
    Look(tour, "a new hero is introduced", 2);
    Greet(tour);
    Look(tour, "what one call has brought", 1);
    tour.Tap("againPanel/MoreDescText");
    tour.Wait(7);
    Greet(tour);
    Look(tour, "what a few calls have brought", 1);
    tour.Tap("Confirm");
    tour.Tap("rescueToggle");
    tour.Tap("OneButton#2");
    Look(tour, "the sky is searched", 2);
    tour.Tap("rescue");
    tour.Wait(4);
    Greet(tour);
    tour.Tap("Call 10 times");
    tour.Tap("rescue");
    tour.Wait(5);
    Greet(tour);
    Look(tour, "what ten calls have brought", 2.5);
    tour.Tap("Confirm");
    Look(tour, "the pools after some calls", 1);
}

TOUR_STOP(SupplyCalls) {
    tour.GiveFullCity();
    tour.Start();
    tour.Ask<Msg::UpdateItemData>(RouteName::RecruitHero, Msg::RecruitHero{.count = 1, .free = true});
    tour.GiveItem(ItemId::Ticket, 5);
    // All heroes but one have all stars, and so does this one in the second picture.
    for (const int last : {20001, 0}) {
        tour.Change([=](server::Player& player) {
            for (const auto& [id, row] : HeroNewManager::Instance()->GetAllDataDict()) {
                if (!row->GetIsPlayer()) continue;
                if (!server::Heroes(player).Has(id)) server::Heroes(player).Join(id);
                server::Heroes(player).Get(id).star =
                    id == last ? 5 : ServerConfigManager::Instance()->GetHeroStarMax();
            }
            player.Push(player.Get<Msg::HeroInfo>());
        });
        tour.BackToMainScreen();
        tour.TapPlot(11);
        if (tour.TopWindow() != UIName::UI_Gacha) tour.Tap("Call heroes");
        Look(tour, last ? "a single hero still answers" : "calls bring supplies", 1);
    }
    tour.Tap("who#2");
    Look(tour, "the supplies that calls bring", 1);
    tour.Tap("close");
    tour.Tap("OneButton");
    Look(tour, "a supply call is answered", 1.5);
}

TOUR_STOP(SecondDay) {
    tour.Start();
    tour.Tap("SecHeroNew");
    Look(tour, "the gift for the second day", 1);
    tour.Tap("Skills/Skills#2");
    Look(tour, "a skill of its hero", 1);
    tour.BackToMainScreen();
    tour.GiveItem(5007016, 10);
    Look(tour, "shards are enough for a hero", 1);
}
