/*
 * Draws a place in a ranking as a medal or as a number.
 */
#include "events/activities/RankBadge.h"

#include "content/AssetManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(RankBadge, rankBg, rankImg, rankTxt)

void RankBadge::InitRankTitle(int rank) {
    AssetManager& assets = *AssetManager::Instance();
    const bool hasMedal = rank >= 1 && rank <= 3;
    // Both elements are switched each time, since a reused badge may go from rank 2 to rank 7 and
    // must lose its medal.
    rankImg->Owner().SetActive(hasMedal);
    rankTxt->Owner().SetActive(!hasMedal);
    rankTxt->SetText(std::to_string(rank));
    if (!hasMedal) return rankBg->SetSprite(assets.LoadSpriteFromAtlas("UI_pnl_Blue", AssetManager::Atlas_Pannel));
    rankImg->SetSprite(
        assets.LoadSpriteFromAtlas(fmt::format("Activity_ico_Ranking{}", rank), AssetManager::Atlas_Activity));
    rankBg->SetSprite(
        assets.LoadSpriteFromAtlas(fmt::format("Activity_pnl_Ranking{}", rank), AssetManager::Atlas_Activity));
}

void RankBadge::ShowUnranked() {
    // Rank 0 selects the look without a medal. It also writes "0", so the text has to be replaced
    // afterwards.
    InitRankTitle(0);
    rankTxt->SetText(Word("UI.ExceedLimit"));
}
