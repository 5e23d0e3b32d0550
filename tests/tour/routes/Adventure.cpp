#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/views/CardRelicUnlockShowView.h"
#include "client/features/adventure/map/views/LevelWndView.h"
#include "client/features/adventure/map/views/LoadGameWnd.h"
#include "client/features/adventure/map/views/MatchingView.h"
#include "client/features/adventure/map/views/MopUpView.h"
#include "client/features/adventure/map/views/MultiFightViews.h"
#include "client/features/adventure/map/views/PopupDispatcher.h"
#include "client/features/adventure/map/views/RegionMainView.h"
#include "client/features/adventure/map/views/RegionUnlockView.h"
#include "client/features/adventure/map/views/RewardView.h"
#include "client/features/heroes/collection/CardRelicController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "tour/Tour.h"

namespace client {

TOUR(Adventure, Beginner, Beginner) {
    game.Tap("nextBtn");
    tour.Look(UIID::HallView, "locked-region");
    game.Tap("previousBtn");
    tour.Look(UIID::HallView, "region");
    game.Tap("btnExplore");
    tour.Look(UIID::RegionMainView, "beginner");
    game.Tap("ListLevelItems/1");
    tour.Visit(UIID::LevelWndView);
    game.Tap("BtnRegionDes");
    tour.Visit(UIID::RegionMainView, "description");
    PopupDispatcher::ShowLevelWarningPopupView(3, {});
    tour.Look(UIID::PopupDispatcher, "warning");
    game.Tap("BtnRecommend");
    tour.Visit(UIID::PopupDispatcher, "recommendation");
}

TOUR(Adventure, Advanced, Advanced) {
    RegionMainView::Show(1);
    game.Settle();
    game.Run(1);
    game.Tap("BtnModeSelect");
    tour.Look(UIID::RegionMainView, "difficulties");
    game.Tap("ListModes/1");
    game.Tap("ListLevelItems/1");
    tour.Look(UIID::LevelWndView, "challenge");
    game.Tap("BtnSetChallenge");
    game.Tap("ListCustomChallenge/0/btnInfo");
    tour.Visit(UIID::LevelWndView, "settings");
    tour.Leave(UIID::RegionMainView);
    tour.Look(UIID::HallView, "chapter");
    game.Tap("BtnChapterSelelctor");
    tour.Visit(UIID::ChapterSelectorView);
}

TOUR(Adventure, Shows, Advanced) {
    RegionUnlockView::Show(2);
    tour.Visit(UIID::RegionUnlockView);
    CardRelicController& cards = CardRelicController::Instance();
    CardRelicUnlockShowView::Show({cards.GetRelicCardByID(7), cards.GetRelicCardByID(8)});
    tour.Visit(UIID::CardRelicUnlockShowView);
    const StuffData::Stuffs gems{StuffFactory::GenerateToken(config::Token::Gem, 30)};
    AdventureController::Instance().SetRewardViewData({{.EffectName = "UEF_Stars", .StarNum = 3, .Rewards = gems}});
    RewardView::Show(tour.IsEnglish() ? "The Pillow Woods" : "枕头林");
    tour.Visit(UIID::RewardView);
    LoadGameWnd::Show(2, 1, {}, {});
    tour.Look(UIID::LoadGameWnd);
    game.Tap("BtnGiveUp");
    LoadGameWnd::Show(111, 10, {}, {});
    tour.Look(UIID::LoadGameWnd, "last time");
    game.Tap("BtnEnd");
}

TOUR(Adventure, Parties, Advanced) {
    MopUpView::Show(config::PlayMode::Racing, StuffFactory::GenerateToken(config::Token::Energy, 5), {});
    tour.Visit(UIID::MopUpView);
    MatchingView::Show({});
    tour.Visit(UIID::MatchingView);
    MultiFightView::Show(MultiFightViewType::PVE);
    tour.Look(UIID::MultiFightView);
    game.Tap("btnJoin");
    tour.Visit(UIID::MultiFightWaitingView, "join");
    game.Tap("btnCreate");
    tour.Visit(UIID::MultiFightWaitingView, "create");
}

} // namespace client
