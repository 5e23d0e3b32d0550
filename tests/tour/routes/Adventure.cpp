/*
 * Walks through the adventure windows in four tours. The beginner's tour starts in the hall and
 * gets along mostly by taps, while the others open views directly, some of them with ready-made
 * data. After a Look the next tap still works in the same view; a Visit is the last step in a view
 * before the tour moves on. The order of steps matters, since a tap needs its view to be open.
 */
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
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
    tour.Look("HallView", "locked-region");
    game.Tap("previousBtn");
    tour.Look("HallView", "region");
    game.Tap("btnExplore");
    tour.Look("RegionMainView", "beginner");
    game.Tap("ListLevelItems/1");
    tour.Visit("LevelWndView");
    game.Tap("BtnRegionDes");
    tour.Visit("RegionMainView", "description");
    PopupDispatcher::ShowLevelWarningPopupView(3, {});
    tour.Look("PopupDispatcher", "warning");
    game.Tap("BtnRecommend");
    tour.Visit("PopupDispatcher", "recommendation");
}

TOUR(Adventure, Advanced, Advanced) {
    RegionMainView::Show(1);
    // The view gets time to settle and play on before its mode button is tapped.
    game.Settle();
    game.Run(1);
    game.Tap("BtnModeSelect");
    tour.Look("RegionMainView", "difficulties");
    game.Tap("ListModes/1");
    game.Tap("ListLevelItems/1");
    tour.Look("LevelWndView", "challenge");
    game.Tap("BtnSetChallenge");
    game.Tap("ListCustomChallenge/0/btnInfo");
    tour.Visit("LevelWndView", "settings");
    // Region 1 is left first, so that the next steps deal with the view of region 3 alone.
    tour.Leave("RegionMainView");
    RegionMainView::Show(3);
    game.Settle();
    game.Run(1);
    tour.Visit("RegionMainView", "finished");
    tour.Look("HallView", "chapter");
    game.Tap("BtnChapterSelelctor");
    tour.Visit("ChapterSelectorView");
}

TOUR(Adventure, Shows, Advanced) {
    LevelWndView::Show(2);
    // The unlock message belongs to the level view, which therefore has to be open already. The
    // scene is taken at 1.8, while the message is playing, and the rest runs on before the back
    // press.
    SendViewCmd(UICMD::BackToLevelViewAndShowInfModeUnlock, Action());
    game.Run(1.8);
    tour.Scene("endless-news");
    game.Run(3);
    game.PressBack();
    game.Run(1);
    RegionUnlockView::Show(2);
    tour.Visit("RegionUnlockView");
    CardRelicController& cards = CardRelicController::Instance();
    CardRelicUnlockShowView::Show({cards.GetRelicCardByID(7), cards.GetRelicCardByID(8)});
    tour.Visit("CardRelicUnlockShowView");
    const StuffData::Stuffs gems{StuffFactory::GenerateToken(config::Token::Gem, 30)};
    // Show takes only a title, so the stars and rewards have to be with the controller before it
    // is called.
    AdventureController::Instance().SetRewardViewData({{.EffectName = "UEF_Stars", .StarNum = 3, .Rewards = gems}});
    // The title is passed as finished text, so the tour picks the language itself.
    RewardView::Show(tour.IsEnglish() ? "The Pillow Woods" : "枕头林");
    tour.Visit("RewardView");
    LoadGameWnd::Show(2, 1, {}, {});
    tour.Look("LoadGameWnd");
    game.Tap("BtnGiveUp");
    game.Tap("MessageBoxView/btnYes");
    // Other numbers bring up the "last time" state. The first window had to be given up and
    // confirmed before this one is shown.
    LoadGameWnd::Show(111, 10, {}, {});
    tour.Look("LoadGameWnd", "last time");
    game.Tap("BtnEnd");
}

TOUR(Adventure, Parties, Advanced) {
    MopUpView::Show(config::PlayMode::Racing, StuffFactory::GenerateToken(config::Token::Energy, 5), {});
    tour.Visit("MopUpView");
    MatchingView::Show({});
    tour.Visit("MatchingView");
    MultiFightView::Show(MultiFightViewType::PVE);
    tour.Look("MultiFightView");
    // Joining and creating lead to the same waiting view, so the visit after joining has to be
    // over before btnCreate is tapped.
    game.Tap("btnJoin");
    tour.Visit("MultiFightWaitingView", "join");
    game.Tap("btnCreate");
    tour.Visit("MultiFightWaitingView", "create");
}

} // namespace client
