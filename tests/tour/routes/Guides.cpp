// The tutorial's targets in the hall.
#include "tour/Tour.h"

#include "battle/shell/IComplexShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "client/features/progress/guide/RoomGuideHelper.h"
#include "client/support/ShownRun.h"

namespace client {

// Follows the tutorial from the first quest reward to the start of a level. The fodder is granted
// up front, so the player holds it when the walk reaches the upgrade button. Most scenes are
// captured just before the tap on the control that the step leads to.
TOUR(Guides, Hall, Beginner, .hasTutorial = true, .commands = {"give $player Fodder 1 15"}) {
    game.ReturnToHall();
    game.Run(1);
    tour.Scene("reward");
    game.Tap("ComQuest/BtnLv");
    game.Run(1);
    game.Tap("QuestGuideView/BtnType1");
    game.Run(1);
    tour.Scene("claim");
    game.Tap("questGuideList/0/BtnReward");
    game.Run(3);
    game.ReturnToHall();
    tour.Scene("heroes");
    game.Tap("BtnHero");
    game.Run(1);
    tour.Scene("hero-page");
    game.Tap("BtnImprove");
    game.Run(1);
    tour.Scene("milk");
    game.Tap("ImproveTab/BtnUpgrade");
    game.Run(2);
    tour.Scene("back");
    game.Tap("BtnAdventure");
    game.Run(1);
    tour.Scene("explore");
    game.Tap("btnExplore");
    game.Run(1);
    tour.Scene("level");
    game.Tap("ListLevelItems/1");
    game.Run(1);
    tour.Scene("start");
}

TOUR(Guides, Later, Beginner, .hasTutorial = true, .commands = {"quest $player 1 Rewarded"}) {
    game.ReturnToHall();
    game.Command("pass $player 3");
    // The commands change the player's progress on the server; the new login makes the client
    // start from that progress.
    game.LogInAgain();
    game.Run(2);
    game.ReturnToHall();
    game.Run(1);
    tour.Scene("later");
}

// The pop-ups and bars of the tutorials during a run.
TOUR(Guides, Lessons, Advanced) {
    using enum battle::UIType;
    // One lesson ID serves all five kinds of guide, so the captures differ by the pop-up or bar
    // and not by its text.
    constexpr int32_t HowToStrike = 321;
    ShownRun run(game, {.level = 3, .rooms = {102}});
    run.PlayUntil(ShownRun::IsFighting);
    battle::IComplexShows& shows = *battle::Shows::GameShows()->ComplexShows();
    // The helper turns the battle's UI type into the name of the client view to capture. Closing
    // by the same type before the next one opens keeps the guides from overlapping.
    for (const battle::UIType type : {GuidePopup_0, GuidePopup_1, GuidePopup_2, GuideTips_Top, GuideTips_Mid}) {
        shows.OpenUI(type, HowToStrike, "LessonWalk");
        tour.Look(NamedView(RoomGuideHelper::GetUIID(type)));
        shows.CloseUI(type);
    }
}

} // namespace client
