#pragma once

// A place in a ranking: a medal for the first three, a number for the others.
class RankBadge : public Component {
public:
    void InitRankTitle(int rank);
    void ShowUnranked();

private:
    BOUND(RankBadge)
    Handle<Image> rankBg, rankImg;
    Handle<Text> rankTxt;
};
