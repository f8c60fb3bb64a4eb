/*
 * Opens a window with 10,000 made-up players and pictures its list at rest, with a selected cell
 * and while it glides. InitUIData hands the numbers to the scroll view, and ChangeData writes an
 * item's texts into a cell.
 */
#include "engine/content/Assets.h"
#include "tests/tour/Tour.h"
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

// A ranking of 10,000 players.

namespace {

class CommanderCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override {
        BaseItemDataCanSelect::ChangeData(index, item);
        playerName->SetText(fmt::format("Commander {}", item.As<int>()));
        rank->SetText(fmt::format("Rank {}", index + 1));
        // Falls by 731 with each rank and stays above zero: the last index, 9999, gives 1,690,731.
        power->SetText(fmt::format("{}", 9'000'000 - 731 * index));
    }

private:
    BOUND(CommanderCell)
    Handle<Image> portrait;
    Handle<Text> playerName, rank, power;
};
BIND(CommanderCell, portrait, playerName, rank, power)

class CommanderRankingUI : public BaseUI {
public:
    void InitUIData(const Values&) override {
        std::vector<int> players;
        // As 10,007 is prime, the numbers are scattered but none comes twice: 0, 7919, 5831 and so
        // on.
        for (int i = 0; i < 10'000; ++i) players.push_back(i * 7919 % 10'007);
        LoopScroll->RegisterHandler([this](Handle<BaseItemData>) { LoopScroll->RefreshCellsInPlaying(); });
        FillCells(LoopScroll, players);
        season->SetText("Season 12");
    }

private:
    BOUND(CommanderRankingUI)
    Handle<Text> season;
    Handle<LoopScrollRect> LoopScroll;
};
BIND(CommanderRankingUI, season, LoopScroll)

}  // namespace

TOUR_STOP(LongList) {
    // Comes before the window is opened, so that its files in this folder can be found.
    Assets::Current().AddFolder("tests/tour/exhibitions");
    tour.Start();
    UIManager::OpenMenuUI("CommanderRanking_win");
    tour.WaitFor("Rank 1");
    tour.Wait(0.5);
    tour.TakePicture("a list of ten thousand");
    tour.Tap("Rank 3");
    tour.TakePicture("a selected cell");
    // Five quick swipes follow each other without a wait, so the list is still moving at the next
    // picture.
    for (int i = 0; i < 5; ++i) tour.Swipe("LoopScroll", {0, 400}, 0.1);
    tour.Wait(0.2);
    tour.TakePicture("the same while it glides");
    tour.Wait(2);
    tour.Tap("close");
    tour.WaitUntilGone("LoopScroll");
}
