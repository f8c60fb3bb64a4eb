#include <cstdio>

#include "battle/screen/UseSkill.h"
#include "core/AudioManager.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "events/tasks/TaskModel.h"
#include "ui/windows/UIName.h"
#include "app/App.h"
#include "core/SoundPlayLogic.h"
#include "engine/Dice.h"
#include "engine/media/Audio.h"
#include "events/tutorial/GuideManager.h"
#include "server/host/GameServer.h"
#include "tests/support/BattlePlayer.h"
#include "tests/support/GameTest.h"
#include "tests/support/OnTheMap.h"
#include "tests/support/Pupil.h"
#include "tests/support/MarchPlayer.h"
#include "player/PlayerInfoModel.h"

namespace {

std::string OutName() { const char* n = getenv("LISTEN"); return n ? n : "/tmp/music/listen"; }

class Ear : public Module {
public:
    Ear() {
        Audio::Current().Record();
        raw_ = fopen((OutName() + ".f32").c_str(), "wb");
        log_ = fopen((OutName() + ".log").c_str(), "w");
    }
    ~Ear() override { fclose(raw_); fclose(log_); }
    double Now() const { return static_cast<double>(frames_) / kSoundRate; }
    void Note(const std::string& text) { fprintf(log_, "%.2f # %s\n", Now(), text.c_str()); fflush(log_); }
    void OnPhase(Phase phase) override {
        if (phase != Phase::Draw) return;
        const auto sound = Audio::Current().TakeRecording();
        fwrite(sound.data(), sizeof(float), sound.size(), raw_);
        if (AudioManager::Instance()) {
            std::vector<Handle<SoundPlayLogic>> now;
            for (const auto& each : AudioManager::Instance()->Owner().GetComponentsInChildren<SoundPlayLogic>()) now.emplace_back(each);
            for (const auto& each : now) {
                if (std::ranges::find(known_, each) != known_.end()) continue;
                const auto at = each->Owner().Position();
                fprintf(log_, "%.2f %s %.2f %.0f,%.0f\n", Now(), each->GetAudioName().c_str(), each->GetVolume(), at.x, at.z);
            }
            known_ = now;
            if (Now() > nextLook_) {
                nextLook_ = Now() + 0.5;
                fprintf(mix_, "%.2f", Now());
                for (const auto& each : now)
                    if (each->GetAudioName().starts_with("bgm") || each->GetAudioName().starts_with("ambience"))
                        fprintf(mix_, " %s=%.2f", each->GetAudioName().c_str(), each->GetVolume());
                fprintf(mix_, "\n");
            }
        }
        frames_ += sound.size() / 2;
    }

private:
    FILE *raw_, *log_, *mix_ = fopen((OutName() + ".mix").c_str(), "w");
    double nextLook_ = 0;
    size_t frames_ = 0;
    std::vector<Handle<SoundPlayLogic>> known_;
};

void Mute() {
    const char* m = getenv("MUTE");
    if (m && std::string(m) == "fx") AudioManager::IsPlayFxVolume(false);
    if (m && std::string(m) == "loud") { AudioManager::UpdateFxVolume(100); AudioManager::UpdateMusicVolume(100); }
    if (m && std::string(m) == "music") AudioManager::IsPlayMusicVolume(false);
}

class ListenTest : public GameTest {
protected:
    Pupil pupil{*this};
    BattlePlayer battle{*this};
    Ear& ear() { return Engine::Get<Ear>(); }
};

TEST_F(ListenTest, FirstMinutes) {
    Engine::Get<Ear>();
    LaunchAsNewPlayer();
    ear().Note("launched");
    int last = -1;
    pupil.beforeTouch = [&] {
        if (Pupil::Step() != last) { last = Pupil::Step(); ear().Note(fmt::format("step {} {}", last, TopWindow())); }
        if (SceneObject::FindComponent<ExpeditionPlotUI>()) { std::string d = Describe().substr(0, 160); std::ranges::replace(d, '\n', ' '); ear().Note("TALK " + d); }
        Wait(getenv("PAUSE") ? atof(getenv("PAUSE")) : 0.7);
    };
    pupil.FollowUntil([&] { return ear().Now() > (getenv("LONG") ? atof(getenv("LONG")) : 900); }, "15 minutes");
}

void Fight(GameTest& game, BattlePlayer& battle, Ear& ear, int mission, std::vector<int> heroes) {
    ear.Note(fmt::format("load {}", mission));
    battle.Load(mission, heroes);
    Mute();
    ear.Note("fight");
    for (double t = 0; t < 220 && game.CountSent("EndPve") == 0 && SceneObject::FindComponent<Battle>() && !game.Sees("Continue"); t += 1) {
        int most = 1;
        for (const auto& card : battle.screen->HeroBattleLanders())
            if (most > 0 && card->Skill->useSkill->IsEnoughEnergy && card->Skill->CurController() && card->Skill->CurController()->targetController) {
                card->Skill->ClickUseSkill();
                ear.Note("skill");
                --most;
            }
        for (const auto* cards : {&battle.screen->HeroBattleLanders(), &battle.screen->SoliderLanders()})
            for (const auto& card : *cards)
                if (most > 0 && card->Candown->IsActive()) { card->JoinBattle(); --most; }
        for (const auto& card : battle.screen->HeroBattleLanders())
            if (most > 0 && card->Skill->useSkill->IsEnoughEnergy && card->Skill->CurController() && card->Skill->CurController()->targetController) {
                card->Skill->ClickUseSkill();
                ear.Note("skill");
                --most;
            }
        game.Wait(1.2);
    }
    ear.Note("over");
    game.Wait(8);
}

TEST_F(ListenTest, Fight) {
    const int mission = atoi(getenv("MISSION"));
    const int level = atoi(getenv("LEVEL"));
    for (const int hero : {20001, 20007, 20003}) GiveHero(hero, level);
    GiveHero(20010);
    Start();
    Engine::Get<Ear>();
    Fight(*this, battle, ear(), mission, {20001, 20007, 20003});
}

TEST_F(ListenTest, City) {
    GiveRiches();
    GiveFullCity();
    Engine::Get<Ear>();
    Start();
    ear().Note("city");
    Wait(40);
    for (int block = 1; block <= 12; ++block) {
        try { ear().Note(fmt::format("plot {}", block)); TapPlot(block); Wait(1.5); Back(); Wait(1); } catch (const PlayError& e) { ear().Note("no"); }
    }
    BackToMainScreen();
    for (const char* b : {"Bag", "Heroes", "Shop", "Tasks", "Mail", "Alliance"}) {
        try { patience = 4; ear().Note(b); Tap(b); Wait(1.5); Back(); Wait(1); BackToMainScreen(); } catch (const PlayError&) { ear().Note("no"); }
    }
    patience = 15;
    ear().Note("wait");
    Wait(420);
    ear().Note("map");
    OnTheMap::FlyOut(*this);
    Wait(60);
    ear().Note("end");
}


TEST_F(ListenTest, Map) {
    MarchPlayer march{*this};
    march.GiveArmy();
    Engine::Get<Ear>();
    Start();
    ear().Note("city");
    Wait(20);
    ear().Note("out");
    OnTheMap::FlyOut(*this);
    ear().Note("map");
    Wait(15);
    for (int i = 0; i < 10; ++i) {
        ear().Note("drag");
        try { DragView(Vector2(i % 2 ? -300 : 300, i % 3 ? 150 : -150)); } catch (const PlayError&) {}
        Wait(2.5);
    }
    for (int k = 0; k < 3; ++k) {
        try {
            ear().Note("search");
            march.FitOutHunt();
            ear().Note("fitout");
            Wait(2);
            ear().Note("send");
            march.Send();
            Wait(60);
            ear().Note("waited");
        } catch (const PlayError& e) { ear().Note(std::string("no ") + std::string(e.what()).substr(0, 200)); BackToMainScreen(); }
    }
    Wait(240);
    try { ear().Note("home"); OnTheMap::FlyHome(*this); } catch (const PlayError& e) { ear().Note("no"); }
    Wait(60);
    ear().Note("end");
}


TEST_F(ListenTest, Evening) {
    constexpr double kEnd = 22 * 60;
    constexpr const char* kLeadOn[] = {"Pia, who heals her friends", "Use now", "speedBtn", "Join any", "Help everyone",
                                       "Open the building", "TouchObj", "Build_btn", "startFinishBtn", "march", "Attack",
                                       "Go", "Claim", "Confirm", "Into battle", "Fight", "backBtn"};
    Engine::Get<Ear>();
    AllowError("error code");
    LaunchAsNewPlayer();
    std::string last;
    const auto note = [&] {
        const std::string now = fmt::format("{}/{}", TopWindow(), Pupil::Step());
        if (now != last) ear().Note(now);
        last = now;
    };
    pupil.beforeTouch = [&] {
        Wait(SceneObject::FindComponent<ExpeditionPlotUI>() ? 2.0 : 1.2);
        note();
    };
    pupil.FollowUntil([] { return Pupil::Step() > 0; }, "the opening");
    pupil.FollowUntil([&] { return TopWindow() == UIName::UI_Chapter_fulltips; }, "the story");
    while (ear().Now() < kEnd) {
        if (pupil.Act()) continue;
        Wait(1.5);
        if (pupil.Act()) continue;
        note();
        const auto next = std::ranges::find_if(kLeadOn, [&](const char* button) { return Sees(button); });
        const bool staysOpen = TopWindow() == UIName::UI_SignIn7Days_win || TopWindow() == UIName::SecDaySendHero_win;
        try {
            if (TopWindow() == UIName::UI_ChangeName_win) {
                Type("FieldText", "Adalind");
                Tap("button_confirm");
                WaitForWindow(UIName::UI_City);
            } else if (TopWindow() == UIName::UI_City && !Sees("Attack"))
                Tap("taskTipsGo");
            else if (next != std::end(kLeadOn))
                Tap(*next);
            else
                Back();
            if (staysOpen) Back();
        } catch (const PlayError&) {
            if (TopWindow() != UIName::UI_City) Back();
        }
    }
}


TEST_F(ListenTest, Film) {
    Engine::Get<Ear>();
    LaunchAsNewPlayer();
    OpenScreen();
    for (int i = 0; i < 130 && ear().Now() < 58; ++i) {
        AutoPlayer::TakePicture(fmt::format("/tmp/nsound/film/{:05.2f}.png", ear().Now()));
        Wait(0.4);
    }
}

TEST_F(ListenTest, Talks) {
    Start();
    Engine::Get<Ear>();
    for (const int talk : {6552, 7552, 8552, 9552, 10532, 6602, 7031, 3011, 2011, 9511, 5101, 8511}) {
        ear().Note(fmt::format("talk {}", talk));
        UIManager::OpenMenuUI(UIName::UI_ExpeditionPlot, {talk, false, 0});
        Wait(3);
        for (int line = 1; line < 7 && SceneObject::FindComponent<ExpeditionPlotUI>(); ++line) {
            std::string d = Describe().substr(0, 130);
            std::ranges::replace(d, '\n', ' ');
            ear().Note("TALK " + d);
            Tap(Vector2(960, 700));
            Wait(3);
        }
    }
}
}  // namespace
