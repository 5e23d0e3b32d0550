// Sharing a run, the rating prompt and the community channels.
#include "client/features/social/community/views/CommunityMainView.h"
#include "client/features/social/rating/views/FavorableViews.h"
#include "client/features/social/share/views/ShareMainView.h"
#include "config/enums/ShareType.h"
#include "tour/Tour.h"

namespace client {

TOUR(Share, Views, Advanced) {
    ShareMainView::Show(ShareController::Instance().GetShare(config::ShareType::RacingPassFloor18, 102));
    tour.Visit("ShareMainView");
    // The push fills in the community's channels and a reward of 50 for following. It has to
    // arrive before the view is opened, which then has them to list.
    game.Command(
        R"(push $player UpdateCommunitySetting {"communityInfo": {"DiscordUrl": "https://nodford.example/d",)"
        R"( "QQGroupEntry": "1", "FollowEnterpriseWeChat": "1"}, "followEnterpriseWechat": [{"type": 0, "id": 1, "num": 50}]})");
    CommunityMainView::Show();
    tour.Look("CommunityMainView", "channel");
    // Index 2 is the third entry, and tapping it turns the view from the channel to its rewards.
    game.Tap("ListCommunity/2");
    tour.Visit("CommunityMainView", "rewards");
    FavorableCommentView::Show(1);
    tour.Look("FavorableCommentView");
    // The suggestion form is reached by complaining in the rating prompt, so both windows are seen
    // in one go.
    game.Tap("BtnComplain");
    tour.Visit("FavorableSuggestionView");
}

} // namespace client
