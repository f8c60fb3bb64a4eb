#include <sys/wait.h>
#include <unistd.h>

#include <regex>

#include "engine/text/Text.h"
#include "protocol/RouteName.h"
#include "rules/TerritoryRules.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/territory/Estate.h"
#include "server/city/Buffs.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kHour = 3600, kPatience = 3;  // seconds

// Who leaves the game lying open over midnight finds the times of one who opens the same window then.
//
// All windows are left at the same moment, an hour before midnight: each by a copy of this process, in which alone the
// time goes on. The copy has both ends of the game's connection, and this process waits until it has ended.
class AwayTest : public GameTest {
protected:
    using Texts = std::map<std::string, std::string>;  // by the way through the window's objects
    struct Screen {
        std::string name;
        std::function<void()> open;  // from the main screen
    };

    AwayTest() {
        GiveRiches();
        GiveFullCity();
        Change([](server::Player& player) {
            server::Alliance::Found(player.world, {.name = "Ashen Gate", .tag = "ASH", .flag = "103_3_5_104"},
                                    player.uid);
        });
        Start();
        Pass(2 * 24 * kHour);  // until more has begun
        PassUntilHour(23);
        BackToMainScreen();
        Change([](server::Player& player) {
            const int64_t alliance = server::Alliance::Of(player).Id();
            player.world.Get<Msg::AllianceWarehouseInfo>(alliance).time =
                static_cast<int32_t>(player.Now() + 8 * kHour);
            player.world.Get<server::Structures>(0).gone.push_back(
                {.alliance = alliance, .id = TerritoryRules::kHeadquarters, .returns = player.Now() + 6 * kHour});
            for (const int buff : {2, 3}) server::StartBuff(player, buff, 9 * kHour);
        });
        Ask(RouteName::Research, Msg::Research{.techId = 101});
        Ask<Msg::UpdateItemData>(RouteName::RecruitHero, Msg::RecruitHero{.type = 1, .count = 1, .free = true});
        Wait(1);
    }

    static std::function<void()> Window(std::string_view name, const Values& parameters = {}) {
        return [name, parameters] { UIManager::OpenMenuUI(name, parameters); };
    }
    std::function<void()> Taps(std::vector<std::string> elements) {
        return [this, elements] {
            for (const std::string& element : elements) Tap(element);
        };
    }

    // What is wrong with the times; nothing when all is well.
    std::string LeaveOpen(const Screen& screen) {
        int answer[2];
        if (pipe(answer) != 0) return "no pipe";
        std::fflush(nullptr);
        const pid_t copy = fork();
        if (copy == 0) {
            const std::string wrong = SpendTheNight(screen);
            [[maybe_unused]] const auto written = write(answer[1], wrong.data(), wrong.size());
            _exit(0);  // nothing is closed: this process still needs it
        }
        close(answer[1]);
        std::string wrong;
        char part[4096];
        for (ssize_t size; (size = read(answer[0], part, sizeof part)) > 0;) wrong.append(part, size);
        close(answer[0]);
        int status = 0;
        waitpid(copy, &status, 0);
        return status == 0 ? wrong : fmt::format("the copy ended with {}", status);
    }

private:
    std::string SpendTheNight(const Screen& screen) {
        try {
            Show(screen);
            if (!std::ranges::any_of(ShownTexts(), [](const auto& text) { return !TimesIn(text.second).empty(); }))
                return "it shows no time";
            Pass(2 * kHour);
            Wait(kPatience);
            const Texts left = ShownTexts();
            BackToMainScreen();
            Show(screen);
            std::string wrong = Difference(left, ShownTexts());
            for (const std::string& complaint : Complaints()) wrong += complaint + "\n";
            return wrong;
        } catch (const std::exception& failure) {
            return failure.what();
        }
    }

    void Show(const Screen& screen) {
        screen.open();
        Wait(2);
    }

    static void Collect(const SceneObject& object, const std::string& path, Texts& texts) {
        if (!object.IsActive()) return;
        if (const auto text = object.GetComponent<Text>()) texts[path] = text->GetText();
        for (int index = 0; const SceneObject* child : object.Children())
            Collect(*child, fmt::format("{}/{}#{}", path, child->Name(), index++), texts);
    }
    static Texts ShownTexts() {
        Texts texts;
        Collect(UIManager::GetCurrentUI()->Owner(), "", texts);
        return texts;
    }

    // Such as "1d 02:03:04", in seconds.
    static std::vector<int> TimesIn(const std::string& text) {
        static const std::regex time("(?:(\\d+)d )?(-?\\d+):(-?\\d\\d):(-?\\d\\d)");
        std::vector<int> found;
        for (std::sregex_iterator match(text.begin(), text.end(), time), end; match != end; ++match) {
            const auto part = [&](int group) { return (*match)[group].matched ? std::stoi((*match)[group]) : 0; };
            found.push_back(((part(1) * 24 + part(2)) * 60 + part(3)) * 60 + part(4));
        }
        return found;
    }

    static std::string Difference(const Texts& left, const Texts& anew) {
        std::string difference;
        for (const auto& [path, text] : left) {
            const auto now = anew.find(path);
            if (now == anew.end()) continue;
            const std::vector<int> before = TimesIn(text), after = TimesIn(now->second);
            if (!std::ranges::equal(before, after, [](int a, int b) { return std::abs(a - b) <= 3 * kPatience; }))
                difference += fmt::format("\"{}\" in place of \"{}\" at {}\n", text, now->second, path);
        }
        return difference;
    }
};

TEST_F(AwayTest, TimesAreRightAfterTwoHoursAndAMidnight) {
    std::vector<Screen> screens = {
        {"the main screen", [] {}},
        {"packs", Taps({"Shop", "points/Packs"})},
        {"the pass", Window(UIName::UI_WarPass)},
        {"boosts", Window(UIName::UI_CityBuff)},
        {"what helps him", Taps({"buffBg"})},
        {"the tasks of the day", Taps({"Tasks", "Today"})},
        {"the heroes who can come", Window(UIName::UI_Gacha)},
        {"the profile", Taps({"portrait"})},
        {"the alliance", Taps({"Alliance"})},
        {"its supplies", Window(UIName::UI_AllianceSupply)},
        {"its depot", Window(UIName::UI_AllianceDepot_win)},
        {"its technologies", Window(UIName::UI_AllianceTech, {2})},
        {"its land", Window(UIName::UI_Alliance, {2, 0})},
        {"research", Taps({"research"})},
    };
    for (const char* activity : {"Contest of the plain", "The first week", "Builders' days", "Swarm!", "Best fighters"})
        screens.push_back({activity, [this, name = std::string("loopScrollRect/") + activity] {
                               Tap("activity");
                               ScrollTo(name, "loopScrollRect");
                               Tap(name);
                           }});
    for (const Screen& screen : screens) {
        const std::string wrong = LeaveOpen(screen);
        EXPECT_TRUE(wrong.empty()) << screen.name << ": " << wrong;
    }
}

}  // namespace
