// The shopkeepers' windows, and the views of a story.
#include "tour/Tour.h"

#include "battle/rundata/RGDataManager.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "client/features/progress/guide/RoomGuideHelper.h"
#include "client/run/InputDispacher.h"
#include "client/support/KeeperRun.h"
#include "config/enums/Token.h"

namespace client {

namespace {

// Fills the pockets before the keeper is met, so that the window opens with silver, dice and
// relics already there. Giving them after Meet would leave the first look with empty pockets.
void MeetWithFullPockets(KeeperRun& run, NamedView view) {
    run.Give(config::Token::Silver, 150);
    run.Give(config::Token::Dice, 2);
    run.GiveRelics(7);
    run.Meet(view);
}

// Picks the first row and then confirms it; the confirm button needs a picked relic.
// RelicChooseView must already be open.
void PutFirstRelicIn(TestGame& game) {
    game.Tap("RelicChooseView/list/0");
    game.Tap("BtnChoose");
}

} // namespace

TOUR(Rooms, Shop, Advanced) {
    constexpr int32_t Fight = 102; // the next keeper would speak in the same bubble
    KeeperRun run(game, {KeeperRun::Shop, Fight});
    // The speech bubble comes up before the shop window, so it is looked at first, and only then
    // are the pockets filled and the keeper met.
    run.PlayUntil([&] { return game.IsOpen("NPCDialogView"); });
    game.Run(1.5);
    tour.Look("NPCDialogView");
    MeetWithFullPockets(run, "RelicRoomView");
    game.Tap("showcaseList/0/buyButton");
    game.Tap("showcaseList/1/goodsHold");
    tour.Look("RelicRoomView");
    run.Play(4);
}

TOUR(Rooms, Healer, Advanced) {
    // Two healers are needed because each visit shows a different state: the gift at the first,
    // and the free and paid healing at the second.
    KeeperRun run(game, {KeeperRun::Healer, KeeperRun::Healer});
    MeetWithFullPockets(run, "HealRoomView");
    tour.Look("HealRoomView", "gift");
    game.Tap("buyButton");
    run.Play(1);
    // Life drops to a fifth before the second meeting, so there is something to heal.
    run.SetLife(0.2f);
    run.Meet("HealRoomView");
    tour.Look("HealRoomView", "free");
    game.Tap("freeBtn");
    // The free healing has just been used, so the same window now asks for payment.
    tour.Look("HealRoomView", "paid");
    run.Play(2);
}

TOUR(Rooms, Swapper, Advanced) {
    KeeperRun run(game, {KeeperRun::Swapper});
    MeetWithFullPockets(run, "RelicChangeView");
    // The empty place in the showcase opens the choice of relic, and PutFirstRelicIn then fills
    // it; BtnBuy comes after that because the swap needs a relic to give.
    game.Tap("showcaseList/0");
    tour.Look("RelicChooseView");
    PutFirstRelicIn(game);
    tour.Look("RelicChangeView");
    game.Tap("BtnBuy");
    game.Run(1.2);
    tour.Look("RelicChangeView", "changed");
    game.Tap("BtnGet");
}

TOUR(Rooms, Weapons, Advanced) {
    KeeperRun run(game, {KeeperRun::Enhancer, KeeperRun::WeaponShop});
    MeetWithFullPockets(run, "WeaponEnhanceView");
    game.Tap("showcaseList/0");
    tour.Look("WeaponEnhanceView", "enchant");
    game.Tap("EnchantBtn");
    tour.Look("WeaponEnhanceView", "result");
    // One enchantment was made before the loop. Rounds 1 and 2 take the weapon back, pick it again
    // and add one more, which makes three; round 3 only picks it again, so that the window shows
    // what it offers for a weapon with three.
    for (int affixes = 1; affixes <= 3; affixes++) {
        game.Tap("WeaponEnhanceView/GetBtn");
        game.Run(0.3);
        game.Tap("showcaseList/0");
        if (affixes < 3) game.Tap("EnchantBtn");
        game.Run(0.3);
    }
    tour.Look("WeaponEnhanceView", "reset");
    // Both keepers use the same view, so the first window must be gone before the second meeting.
    // Otherwise the next look could still show the enhancer instead of the shop.
    run.PlayUntil([&] { return !game.IsOpen("WeaponEnhanceView"); });
    run.Meet("WeaponEnhanceView");
    game.Tap("showcaseList/0/goodsHold");
    tour.Look("WeaponEnhanceView", "shop");
    run.Play(2);
}

TOUR(Rooms, Choices, Advanced) {
    KeeperRun run(game, {KeeperRun::Pillow, KeeperRun::RelicBuyer});
    MeetWithFullPockets(run, "SelectiveRoomView");
    tour.Look("SelectiveRoomView");
    game.Tap("BtnChoice1");
    game.Run(2);
    tour.Look("SelectiveRoomView", "result");
    // The relic buyer opens the same view as the pillow, so the route waits until the first one
    // has closed.
    run.PlayUntil([&] { return !game.IsOpen("SelectiveRoomView"); });
    run.Meet("SelectiveRoomView");
    game.Tap("BtnChoice0");
    game.Run(0.5);
    tour.Look("SelectiveRoomView", "invest");
    run.Play(2);
}

TOUR(Rooms, Gifts, Advanced) {
    KeeperRun run(game, {KeeperRun::RelicGiver, KeeperRun::FreeWeaponShop});
    run.Meet("SelectiveRoomView");
    game.Tap("BtnChoice0");
    game.Run(2);
    tour.Look("SelectiveRoomView", "relics");
    // This wait makes sure that the choice of relics is over before the weapon keeper is met.
    run.PlayUntil([&] { return !game.IsOpen("SelectiveRoomView"); });
    run.Meet("WeaponEnhanceView");
    game.Tap("showcaseList/0/goodsHold");
    tour.Look("WeaponEnhanceView", "free");
    run.Play(2);
}

TOUR(Rooms, Relay, Advanced) {
    KeeperRun run(game, {KeeperRun::Relay, KeeperRun::Relay});
    run.Meet("RelayView");
    tour.Scene("relay");
    game.Tap("BtnResurgence");
    // The button is there only once the relay has moved on to its relic, so the route runs until
    // it can be found instead of counting seconds.
    game.RunUntil([&] { return game.Find("buyButton") != nullptr; });
    tour.Look("RelayView", "relic");
    game.Tap("buyButton");
    run.Play(1);
    // With the other heroes dropped, nobody is left to bring back, so the second relay shows its
    // other side. This has to happen before the meeting that opens the view.
    battle::RGDataManager::Instance().MyOwnPlayer()->DropHerosExceptCurrent();
    run.Meet("RelayView");
    tour.Look("RelayView", "rest");
    run.Play(2);
}

TOUR(Stories, Pillow, Advanced) {
    ShownRun run(game, {.rooms = {41}, .hasStories = true});
    game.RunUntil([&] { return game.IsOpen("StoryNarrateView"); });
    game.Run(3.5);
    tour.Look("StoryNarrateView");
    game.Tap("StoryNarrateView/bg");
    game.RunUntil([&] { return game.IsOpen("DramaDialogMainView"); });
    game.Run(0.3);
    tour.Scene("symbol");
    tour.Look("StoryChoiceMainView");
    tour.Look("DramaDialogMainView");
    tour.Look("FilmWndView");
    game.Tap("StoryChoiceMainView/list/1");
    game.Run(1.6);
    tour.Scene("sharp");
    // Either the sleeping emoji turns up or the text is gone. The second condition ends the wait
    // when the line finishes without the emoji.
    game.RunUntil([&] { return game.Find("Emoji_Mark_Zzz") || !game.Find("TxtContent"); });
    game.Run(0.3);
    tour.Scene("face");
    run.PlayUntil(ShownRun::IsFighting);
    InputDispacher::ChatBubble(3);
    game.Run(0.4);
    tour.Look("ChatBubbleView", "text", 0.1);
    InputDispacher::ChatBubble(5);
    game.Run(0.4);
    tour.Scene("chat_face");
}

TOUR(Stories, Screens, Advanced) {
    using enum battle::UIType;
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    // Each screen is opened, looked at and closed before the next, so that no two of them overlap.
    // The battle knows a screen by its UIType and the tour by a view ID, and GetUIID turns the one
    // into the other.
    for (const battle::UIType type : {Black, StoryTitle, StoryOpen_0, StoryClose_0, StoryOpen_1, StoryClose_1}) {
        battle::Shows::GameShows()->ComplexShows()->OpenUI(type, 308, "");
        game.Run(0.3);
        tour.Look(NamedView(RoomGuideHelper::GetUIID(type)), {}, 0.05);
        battle::Shows::GameShows()->ComplexShows()->CloseUI(type);
    }
}

} // namespace client
