/*
 * These routes show the challenge page of the hall and the modes behind it: branch levels, tales,
 * endless mode and element regions. A beginner's account shows the locked page, and the other
 * routes use an advanced one. Most steps tap through the views as a player would, while the
 * endless route writes its progress straight into the client's data and then opens the windows
 * that show it.
 */
#include "client/features/adventure/challenge/views/BranchLevelPopupView.h"
#include "client/features/adventure/challenge/views/BranchRegionMainView.h"
#include "client/features/adventure/challenge/views/ElementRegionMainView.h"
#include "client/features/adventure/challenge/views/InfiniteModeMainWnd.h"
#include "client/features/adventure/challenge/views/InfiniteModeRelicSelectorWnd.h"
#include "client/features/adventure/challenge/views/InfiniteModeResumeWnd.h"
#include "client/features/adventure/challenge/views/PlotRegionView.h"
#include "client/features/adventure/map/InfiniteModeData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/hall/home/views/HallView.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "tour/Tour.h"

namespace client {

TOUR(Challenge, Page, Beginner, .commands = {"pass $player 3"}) {
    HallView::Current()->SwitchToPage(HallNavItem::Challenge, false);
    game.Run(1);
    tour.Look("HallView", "challenge-locked");
    PlotRegionView::Show();
    tour.Look("PlotRegionView", "beginner");
}

TOUR(Challenge, SideWays, Advanced) {
    HallView::Current()->SwitchToPage(HallNavItem::Challenge, false);
    game.Run(1);
    tour.Look("HallView", "challenge");
    game.Tap("ComBranchLevel");
    tour.Look("BranchRegionMainView");
    game.Tap("ListRegion/0/ListGroup1/0");
    game.Tap("ListCustomChallenge/0/btnDifficultyIncrease");
    tour.Look("BranchChallengeLevelView");
    // Going back after the difficulty was raised brings up a question. It has to be answered
    // before the region list can be tapped again.
    game.PressBack();
    game.Tap("MessageBoxView/btnNo");
    game.Tap("ListRegion/0/ListGroup1/2");
    tour.Visit("BranchLevelView");
    game.Tap("BtnInfMode");
    tour.Look("BranchRegionMainView", "endless");
}

TOUR(Challenge, LevelPopup, Advanced, .keepsPopups = true) {
    game.ReturnToHall();
    BranchLevelPopupView::Show(33);
    tour.Visit("BranchLevelPopupView");
}

TOUR(Challenge, Tales, Advanced) {
    PlotRegionView::Show();
    tour.Look("PlotRegionView");
    game.Tap("ListRegion/0/ListGroup1/0");
    tour.Visit("PlotLevelView");
}

TOUR(Challenge, Endless, Advanced) {
    const auto mode = RegionController::Instance().TryGetInfiniteModeData(1);
    // The client's own record is filled before the selector opens. Relic 52 is both among the four
    // waiting relics and already in use, and the taps below need at least two entries in the list.
    mode->ReachedFloor = 12;
    mode->ReceivedRewardIndexList = {0};
    mode->WaitForUseRelicList = {{52, 0, 0, 1}, {71, 0, 0, 1}, {82, 0, 0, 1}, {131, 0, 0, 1}};
    mode->InUsedRelicList = {{52, 0, 0, 1}};
    InfiniteModeRelicSelectorWnd::Show(1, true);
    game.Run(1);
    game.Tap("ListRelics/0");
    tour.Look("InfiniteModeRelicSelectorWnd");
    game.Tap("ListRelics/1/BtnInfo");
    tour.Look("InfiniteModeRelicSelectorWnd", "relic");
    game.Tap("BtnLater");
    InfiniteModeMainWnd::Show(1);
    tour.Look("InfiniteModeMainWnd");
    game.Tap("ListRelics/0");
    tour.Look("InfiniteModeMainWnd", "relic");
    tour.Leave("InfiniteModeMainWnd");
    mode->BreakPoint = InfBreakPoint{.CurFloor = 9, .ResumeCount = 1};
    // One hero for each of three statuses, all with 60 of 100 HP, so that the status is what tells
    // them apart. Only the first element names std::pair, and the type of the others follows from
    // it.
    for (const auto& [hero, status] : {std::pair{1, battle::HeroStatus::Battle},
                                       {2, battle::HeroStatus::Dead},
                                       {3, battle::HeroStatus::NotAppeared}})
        mode->BreakPoint->Heroes.push_back(
            {.HeroID = hero, .Level = 10, .Status = status, .BattleData = {.CurHP = 60, .MaxHP = 100}});
    for (const int32_t relic : {52, 71, 82}) mode->BreakPoint->Relics.push_back({.ID = relic, .Level = 1});
    InfiniteModeResumeWnd::Show(1);
    tour.Visit("InfiniteModeResumeWnd");
    // Raises the count to the configured limit and opens the window again for the state without
    // resumes left. Reading the limit from the configuration keeps this right when the number
    // changes.
    mode->BreakPoint->ResumeCount = config::Global::Define()->ArchiveDataReadsMaxNum;
    InfiniteModeResumeWnd::Show(1);
    tour.Visit("InfiniteModeResumeWnd", "used up");
}

TOUR(Challenge, Elements, Advanced) {
    ElementRegionMainView::Show();
    tour.Look("ElementRegionMainView");
    // Picks the third region, as list positions count from 0, before asking for its help.
    game.Tap("ListElementRegionItem/2");
    game.Tap("BtnSpecialInfo");
    tour.Visit("ElementRegionMainView", "help");
}

} // namespace client
