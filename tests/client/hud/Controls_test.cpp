/*
 * Drives battles with simulated touches, keys and a controller, then checks what reached the game.
 * Most input checks don't look at the controls themselves: the input goes in, the game runs on,
 * and the run's record file is read back as a short list of words such as "move stop roll".
 * Because that list covers what came since the previous reading, a test reads and discards it
 * before the part it cares about. Other tests look at the HUD's elements, at game time or at the
 * music, and the last one plays a whole run by touch and compares its log with that of its
 * playback.
 */
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/shell/BattleCall.h"
#include "battle/shell/GameEventDef.h"
#include "battle/shell/GameSystemManager.h"
#include "client/hud/HudTest.h"
#include "client/presentation/PlayerEvents.h"
#include "client/run/CurrentRun.h"
#include "client/run/InputDispacher.h"
#include "client/run/Record.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/run/RunEvents.h"
#include "client/run/ScopedPause.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/AudioManager.h"
#include "client/services/Prefs.h"
#include "client/support/Client.h"
#include "client/support/TouchPlayer.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "engine/shell/GameTime.h"
#include "network/SandboxServer.h"
#include "platform/files/Folders.h"

#include <fstream>

namespace client {
namespace {

using battle::GameCoreFacade;
using battle::GameInputType;

// Touch positions are given as offsets from Start, so a test reads as finger movement. Both the
// record position and the run live in the fixture, and googletest builds a new fixture for each
// test, so neither carries over.
class ControlsTest : public HudTest {
protected:
    static constexpr Vector2 Start{600, 1300};

    // Hides the base method to discard what was recorded on the way into the fight; otherwise the
    // first Sent() of a test would report it. An ASSERT that fails in the base method returns from
    // that method alone, so the test body goes on.
    void StartFight(ShownRunOptions options = {.level = 2, .rooms = {2}}) {
        HudTest::StartFight(options);
        Sent();
    }

    // What the run has recorded since the last call, with repeats merged: "move stop roll".
    std::string Sent() {
        // Inputs missing from this table are skipped without a trace, so an expected string says
        // nothing about them.
        static const std::map<GameInputType, std::string> names{
            {GameInputType::PlayerMove, "move"},        {GameInputType::PlayerRoll, "roll"},
            {GameInputType::PlayerUseAttack, "attack"}, {GameInputType::PlayerUseSmash, "smash"},
            {GameInputType::PlayerUseShield, "shield"}, {GameInputType::PlayerUseSpecial, "special"},
            {GameInputType::BeatCommand, "beat"}};
        // Gives the latest input time to be recorded before the file is read. This also means that
        // each call moves the game on by 0.1 seconds.
        game.Run(0.1);
        const Record record = ReadRecord();
        std::string sent;
        // The whole record is read again each time, and seen_ says where the news begins. It
        // advances for skipped inputs too, so they aren't looked at twice.
        for (; seen_ < record.frames.size(); seen_++) {
            const Instruction& input = record.frames[seen_].instruction;
            const auto found = names.find(static_cast<GameInputType>(input.inputType));
            if (found == names.end()) continue;
            const Vector3 vector{input.float0, input.float1, input.float2};
            // A move with a zero vector is how letting go of the stick appears in the record.
            const std::string name = found->second == "move" && vector == Vector3() ? "stop" : found->second;
            // Zero vectors are passed over, so the direction survives the "stop" that follows it.
            if (vector != Vector3()) lastVector = vector;
            // Merges neighbours only: move, move, stop, move gives "move stop move". Merging
            // starts afresh with each call, so a move that goes on is reported again by the next
            // one.
            if (!sent.ends_with(name)) sent += (sent.empty() ? "" : " ") + name;
        }
        return sent;
    }

    // Runs the game after the touch, so that this phase is handled before a test sends the next.
    void Touch(TouchPhase phase, Vector2 offset, double seconds = 0.02, int32_t finger = 0) {
        TouchWith(finger, phase, Start + offset);
        game.Run(seconds);
    }
    // Down, through the offsets, and up after `seconds`.
    void Gesture(const std::vector<Vector2>& way, double seconds, int32_t finger = 0) {
        Touch(TouchPhase::Began, {}, 0.02, finger);
        for (const Vector2 offset : way) Touch(TouchPhase::Moved, offset, 0.02, finger);
        game.Run(seconds);
        // Lifts at the last offset, so the end of the gesture adds no movement of its own.
        Touch(TouchPhase::Ended, way.empty() ? Vector2() : way.back(), 0.02, finger);
    }

    // The last direction that wasn't zero, from any input in the table. Sent() sets it, so call
    // that before reading it.
    Vector3 lastVector;

private:
    static Record ReadRecord() {
        // The frames must be flushed first, since the record is read back from its file and not
        // from memory.
        RoguelikeRecorder::FlushDataAndFrames(GameCoreFacade::Level.GetKeyData(), false);
        const std::string name = CurrentRun::Instance().FightID + "_0";
        std::ifstream file(RoguelikeRecorder::GetRecordPath(name), std::ios::binary);
        Stream stream{std::string(std::istreambuf_iterator<char>(file), {})};
        Record record;
        record.OnDeserialize(stream);
        return record;
    }

    // Index of the first recorded frame that Sent() hasn't looked at yet.
    size_t seen_ = 0;
};

TEST_F(ControlsTest, EachGestureSendsItsInputs) {
    StartFight();
    // `seconds` is the wait between the last movement and the lift. Together with the 0.02 seconds
    // after each touch, the flick lasts about 0.04 seconds and the slow flick about 0.34, and that
    // alone decides whether the same path ends in a roll.
    const struct {
        const char* name;
        std::vector<Vector2> way;
        double seconds;
        const char* sent;
    } cases[] = {
        {"tap", {}, 0, "smash"},
        {"hold", {}, 0.5, "shield smash"},
        {"drag", {{100, 0}}, 0.5, "move stop"},
        {"flick", {{0, -200}}, 0, "move stop roll"},
        {"slow flick", {{0, -200}}, 0.3, "move stop"},
        {"tap that wobbles out of the dead zone", {{20, 0}}, 0, "move stop smash"},
        {"drag that returns", {{100, 0}, {}}, 0.5, "move stop smash"},
    };
    // All the cases share one fight. The Sent() in each pass empties the list, so a late input
    // would show up under the next case's name.
    for (const auto& one : cases) {
        Gesture(one.way, one.seconds);
        EXPECT_EQ(Sent(), one.sent) << one.name;
    }
    // Equal steps right and up: 150 / sqrt(150² + 150²) = 0.707 on both axes, so the recorded
    // direction has length 1 however long the flick was.
    Gesture({{150, -150}}, 0);
    // Called for lastVector; the words don't matter here.
    Sent();
    EXPECT_NEAR(lastVector.x, 0.707f, 0.01f); // up the screen is away from the camera
    EXPECT_NEAR(lastVector.z, 0.707f, 0.01f);
}

TEST_F(ControlsTest, ASecondFingerStrikesAndRollsWhileTheFirstSteers) {
    StartFight();
    Touch(TouchPhase::Began, {-200, 0});
    Touch(TouchPhase::Moved, {-300, 0});
    // Finger 0 is still down and steering left while finger 1 taps, then flicks to the right.
    Gesture({}, 0, 1);
    Gesture({{200, 0}}, 0, 1);
    // The "move" after the smash and after the roll shows that steering goes on without a new
    // touch of the first finger.
    EXPECT_EQ(Sent(), "move smash move roll move");
    // The roll went right, so a negative x proves that the last direction is again that of the
    // steering finger.
    EXPECT_LT(lastVector.x, -0.9f);
}

TEST_F(ControlsTest, TheBaseFollowsTheFingerUnlessTheStickIsFixed) {
    StartFight();
    const float radius = ARPGBasicConfig::Instance().JoystickRadius;
    for (const bool isFixed : {true, false}) {
        // Set before the finger goes down, so the whole gesture happens under one setting.
        Prefs::Set(&GameSetting::IsJoystickFixed, isFixed);
        Touch(TouchPhase::Began, {});
        Touch(TouchPhase::Moved, {300, 0}, 0.3);
        const float base = game.Find("VirtualJoystickView/big_circle")->GetMiddlePos().x - Start.x;
        // A free base is dragged along until the finger is one radius away. With a radius of 100,
        // a finger at 300 would leave the base at 200 and the knob at 300; a fixed base would stay
        // at 0 with the knob at 100.
        EXPECT_NEAR(base, isFixed ? 0 : 300 - radius, 2);
        EXPECT_NEAR(game.Find("VirtualJoystickView/small_circle")->GetMiddlePos().x - Start.x, base + radius, 2);
        Touch(TouchPhase::Ended, {300, 0});
    }
}

TEST_F(ControlsTest, NoShieldIsHeldWithoutAFinger) {
    StartFight();
    // The finger began on a button when the stick comes back.
    const Vector2 button = game.Find("btnSpecial")->GetMiddlePos() - Start;
    // Touch() adds Start, which is why it was subtracted from the button's position.
    Touch(TouchPhase::Began, button);
    EventDispatcher::TriggerEvent(EventDef::ShowVirtualJoystick, true);
    // Half a second is as long as the "hold" case above that raises the shield, so a finger
    // wrongly taken over by the stick would show here.
    game.Run(0.5);
    Touch(TouchPhase::Moved, {});
    // Lifted at Start, away from the button where the press began.
    Touch(TouchPhase::Ended, {}, 0.5);
    EXPECT_EQ(Sent(), "") << "nor does a press that leaves the button use the skill";

    // The finger is lifted while the stick is hidden.
    Touch(TouchPhase::Began, {});
    EventDispatcher::TriggerEvent(EventDef::PauseUIOpened, true);
    Touch(TouchPhase::Ended, {}, 0.5);
    EventDispatcher::TriggerEvent(EventDef::PauseUIOpened, false);
    // Discards whatever the interrupted touch recorded. What counts is the next half second, in
    // which a shield still held would be recorded again.
    Sent();
    game.Run(0.5);
    EXPECT_EQ(Sent(), "");
    // An ordinary tap must still work, so the interrupted touches left nothing stuck.
    game.Tap("btnSpecial");
    EXPECT_EQ(Sent(), "special");
}

TEST_F(ControlsTest, TheSpecialButtonShowsRageOnTheChosenSide) {
    // Set before the run starts, so the HUD is laid out for this size. The positions checked below
    // are in UI units, not pixels: 1900 would lie beyond the 1200 pixels of height.
    Screen::SetSize(540, 1200);
    StartFight();
    const auto& button = *Pane<ui::BattleInside::UI_VirtualJoystick>("VirtualJoystickView")->m_btnSpecial;
    // The rows go to the same button in order, and order matters: 45 after 50 is a fall in rage.
    // The fill is rage divided by the maximum, 45 / 100 = 0.45, and the last row has a maximum of
    // 0, which must give an empty bar.
    for (const auto& [rage, most, isInRage, fill, page] : {std::tuple{50, 100, false, 0.5f, 0},
                                                           {45, 100, false, 0.45f, 2}, // fading
                                                           {100, 100, false, 1.0f, 1},
                                                           {25, 100, true, 0.25f, 1},
                                                           {5, 0, false, 0.0f, 0}}) {
        EventDispatcher::TriggerEvent(EventDef::RageChangeEvent, FP(rage), FP(most), isInRage);
        EXPECT_EQ(button.m_imgProgress->FillAmount(), fill);
        EXPECT_EQ(button.m_rage->SelectedIndex(), page);
    }
    // With both sides tried, the button has to move at least once, whichever side it starts on.
    for (const SpecialSkillPos side : {SpecialSkillPos::Right, SpecialSkillPos::Left}) {
        Prefs::Set(&GameSetting::SpecialSkillPos, side);
        EventDispatcher::TriggerEvent(EventDef::SpecialSkillPosChanged);
        EXPECT_EQ(button.X() > 540, side == SpecialSkillPos::Right);
        EXPECT_GT(button.Y(), 1900) << "within the thumb's reach on a tall screen";
    }
}

TEST_F(ControlsTest, APressOfTheSpecialButtonOutlastsAStun) {
    // The id of the buff passed to CreateBuff below.
    constexpr int32_t Dizzy = 23;
    StartFight();
    auto& hero = dynamic_cast<battle::PlayerCreature&>(*GameCoreFacade::Creature.GetPlayerCreatureInfo());
    const auto rage = [&] { return hero.BaseProperty()->CurAnger().ToFloat(); };
    {
        // The block ends this object's life before the game runs on.
        const battle::BattleCall call;
        hero.anger->AddAnger(1, true);
        // The stun lasts 0.8 seconds. The tap comes 0.1 seconds into it, and the check after one
        // more second falls well past its end.
        battle::GameSystemManager::SendMessage(battle::GameEventDef::CreateBuff, &hero, &hero, nullptr, Dizzy, FP(0.8));
    }
    game.Run(0.1);
    game.Tap("btnSpecial");
    // The rage is still there, so the press has been taken but the skill hasn't been used yet.
    EXPECT_GT(rage(), 0);
    game.Run(1);
    EXPECT_EQ(rage(), 0);
    // Discards the use itself, so that the next second would show a second one.
    Sent();
    game.Run(1);
    EXPECT_EQ(Sent(), "") << "it is used once";
}

TEST_F(ControlsTest, AFlickIsARollOnASlowMachineToo) {
    StartFight();
    // The finger is down for one frame and then for `frames` more, at 0.09 seconds each: 3 × 0.09
    // = 0.27 seconds still makes a roll, 5 × 0.09 = 0.45 doesn't.
    for (const auto& [frames, sent] : {std::pair{2, "move stop roll"}, std::pair{4, "move stop"}}) {
        TouchWith(0, TouchPhase::Began, Start);
        // Step() advances by one long frame, which is the slowness under test, so the Touch()
        // helper isn't used here.
        game.Step(0.09);
        for (int i = 0; i < frames; i++) {
            TouchWith(0, TouchPhase::Moved, Start + Vector2{0, -200});
            game.Step(0.09);
        }
        TouchWith(0, TouchPhase::Ended, Start + Vector2{0, -200});
        game.Step(0.09);
        EXPECT_EQ(Sent(), sent);
    }
}

TEST_F(ControlsTest, TheControlsHideDuringABosssEntrance) {
    // Starts the run directly, because StartFight() would play on until the fighting begins and
    // miss the entrance.
    run.emplace(game, ShownRunOptions{.level = 2, .rooms = {21}});
    // Also checks that the stick and the main view agree, so one answer stands for both.
    const auto areShown = [] {
        const auto isShown = [](NamedView view) {
            return UIManager::Instance().GetUI<FGUIBase>(view)->Win()->IsShown();
        };
        EXPECT_EQ(isShown("VirtualJoystickView"), isShown("GameMainView"));
        return isShown("VirtualJoystickView");
    };
    ASSERT_TRUE(
        run->PlayUntil([] { return battle::GameEnvironment::Status() == battle::GameStatus::Performance; }, 20));
    game.Run(0.5);
    EXPECT_FALSE(areShown());
    ASSERT_TRUE(run->PlayUntil(ShownRun::IsFighting, 20));
    game.Run(0.2);
    EXPECT_TRUE(areShown());
}

TEST_F(ControlsTest, AFightDoesNotRushAfterASlowSpell) {
    StartFight();
    // Counts the game's own frames, which aren't the same as the 30 steps taken here.
    const auto framesInHalfASecond = [this] {
        const auto before = engine::GameTime::FrameCount();
        for (int i = 0; i < 30; i++) game.Step(1.0 / 60);
        return engine::GameTime::FrameCount() - before;
    };
    // Twenty seconds pass in frames of 0.2 seconds. If all the lost time were owed, the fight
    // would race through it afterwards.
    for (int i = 0; i < 100; i++) game.Step(0.2);
    // 16 frames is the limit for half a second at normal pace, so 32 leaves room for that and half
    // a second of backlog. The second reading must be back to normal.
    EXPECT_LE(framesInHalfASecond(), 32u); // half a second is made up for
    EXPECT_LE(framesInHalfASecond(), 16u);
}

TEST_F(ControlsTest, KeysAndControllerObeyTheSwitchesOfTheGestures) {
    StartFight();
    const auto pressButton = [&](int button) {
        for (const bool isDown : {true, false}) {
            Devices::ControllerButton(0, button, isDown);
            game.Run(0.02);
        }
    };
    Devices::Press(Key::D, true);
    EXPECT_EQ(Sent(), "move");
    EXPECT_GT(lastVector.x, 0.9f);
    // The key is still down, so switching dragging off must itself stop the hero.
    EventDispatcher::TriggerEvent(EventDef::EnableJoystickDragging, false);
    EXPECT_TRUE(Sent().ends_with("stop"));
    Gesture({{100, 0}}, 0.5);
    // Looks for "move" alone, as the gesture may still count as something else. The key is held
    // here too, so this covers both.
    EXPECT_EQ(Sent().find("move"), std::string::npos);
    Devices::Press(Key::D, false);

    pressButton(1);
    pressButton(0);
    EXPECT_EQ(Sent(), "smash special");
    {
        // Holds the pause until the end of the block. Presses made meanwhile must be dropped, not
        // saved up: the empty Sent() further down would reveal them.
        const Subscription pause = ScopedPause::Hold();
        pressButton(1);
        pressButton(0);
    }
    EventDispatcher::TriggerEvent(EventDef::EnableJoystickClicking, false);
    EventDispatcher::TriggerEvent(EventDef::EnableJoystickSliding, false);
    pressButton(1);
    Gesture({}, 0);
    // Tilted while sliding is off and left tilted, so switching sliding back on yields a roll
    // without a new movement.
    Devices::Stick(0, 2, 1);
    EXPECT_EQ(Sent(), "");
    EventDispatcher::TriggerEvent(EventDef::EnableJoystickSliding, true);
    EXPECT_EQ(Sent(), "roll");
    Devices::Stick(0, 2, 0);
}

TEST_F(ControlsTest, AControllerAloneAlsoUsesTheWindows) {
    StartFight();
    const auto press = [&](int button) {
        for (const bool isDown : {true, false}) {
            Devices::ControllerButton(0, button, isDown);
            game.Run(0.1);
        }
    };
    // Moves the pointer to an element with the stick and presses button 0. An ASSERT that fails
    // here leaves the lambda alone, and the test continues.
    const auto tap = [&](std::string_view path) {
        const ui::Element* target = game.Find(path);
        ASSERT_TRUE(target) << path;
        // Converts from UI units to pixels and flips the result, so it can be compared with the
        // pointer position.
        const Vector2 place = Screen::Flip(target->GetMiddlePos() * ui::Root::Inst().UnitsToPixels());
        Vector2 way{1, 1};
        for (int i = 0; i < 600 && way.Length() > 0.1f; i++) {
            // Full tilt from far away, less when near: 300 pixels gives 3, cut to 1, while 50
            // gives 0.5. The loop ends within 10 pixels (0.1) or after 600 frames, which is 10
            // seconds.
            way = (place - Input::PointerPosition()) / 100;
            if (way.Length() > 1) way = way.Normalized();
            Devices::Stick(0, 0, way.x);
            Devices::Stick(0, 1, way.y);
            game.Step(1.0 / 60);
        }
        // The stick is centred before the press, so the pointer doesn't drift off the target.
        Devices::Stick(0, 0, 0);
        Devices::Stick(0, 1, 0);
        press(0);
        game.Run(0.5);
    };
    game.PressBack();
    tap("PauseView/ButtonSettings");
    EXPECT_TRUE(game.IsOpen("GameSettingView"));
    const bool wasMuted = Prefs::Data().MusicMute;
    tap("GameSettingView/MusicBtn");
    EXPECT_NE(Prefs::Data().MusicMute, wasMuted);
    ASSERT_TRUE(game.BackOutUntil([&] { return !game.IsOpen("PauseView"); }));
    ASSERT_TRUE(game.RunUntil([] { return !RogueLikeGame::Instance().IsGamePaused(); }));
    Sent();
    // With the windows closed, the same stick steers the hero and the same button uses the skill.
    Devices::Stick(0, 0, 1);
    press(0);
    EXPECT_EQ(Sent(), "move special move");
    Devices::Stick(0, 0, 0);
}

TEST_F(ControlsTest, TheBackKeyPausesAndTheHeroDoesNotWalkOnAfterwards) {
    StartFight();
    Touch(TouchPhase::Began, {});
    Touch(TouchPhase::Moved, {100, 0}, 0.3);
    game.PressBack();
    ASSERT_TRUE(game.IsOpen("PauseView"));
    EXPECT_TRUE(RogueLikeGame::Instance().IsGamePaused());
    EXPECT_FALSE(game.Find("btnSpecial"));
    // The finger is lifted during the pause, so the stick never sees an ordinary end to this drag
    // in play.
    Touch(TouchPhase::Ended, {100, 0}, 1);
    game.PressBack();
    ASSERT_TRUE(game.RunUntil([] { return !RogueLikeGame::Instance().IsGamePaused(); }));
    // Covers the time from the first touch to after the pause: a hero who walked on would add
    // another "move".
    EXPECT_EQ(Sent(), "move stop");
    EXPECT_TRUE(game.Find("GameMainView/pauseBtn"));
    Gesture({}, 0);
    EXPECT_EQ(Sent(), "smash");
}

TEST_F(ControlsTest, DrumsTakeThePlaceOfTheStickInARhythmRun) {
    run.emplace(game, ShownRunOptions{.level = 151});
    game.Run(5);
    Sent();
    EXPECT_FALSE(game.IsOpen("VirtualJoystickView"));
    const auto& pane = *Pane<ui::BattleInside::UI_BeatMain>("BeatMainView");
    const Vector2 drum = pane.m_BtnBeatRight->GetMiddlePos() - Start;
    Touch(TouchPhase::Began, drum);
    EXPECT_EQ(pane.m_ctrlLeftPress->SelectedIndex(), 0);
    EXPECT_EQ(pane.m_ctrlRightPress->SelectedIndex(), 1);
    Touch(TouchPhase::Ended, drum);
    EXPECT_EQ(pane.m_ctrlRightPress->SelectedIndex(), 0);
    // Repeats are merged, so this shows that drumming was the one kind of input recorded, not how
    // many beats there were.
    EXPECT_EQ(Sent(), "beat");
}

TEST_F(ControlsTest, AConcertKeepsTimeWithItsMusic) {
    run.emplace(game, ShownRunOptions{.level = 151});
    const auto chart = [] { return GameCoreFacade::Racing.GetBeatTimer().ToDouble(); };
    // Waits until the chart is under way, so that no lead-in falls into the measured frames.
    ASSERT_TRUE(game.RunUntil([&] { return chart() > 0.5; }, 30));
    // Unlike a fight, which makes up for half a second at most, a concert must cover even a frame
    // of 3 seconds in full.
    for (const double slowFrame : {0.4, 0.8, 3.0}) {
        const double before = chart();
        game.Step(slowFrame);
        EXPECT_NEAR(chart() - before, slowFrame, 0.05);
    }
}

TEST_F(ControlsTest, AWonConcertPlaysItsSongOnceToTheEnd) {
    run.emplace(game, ShownRunOptions{.level = 151});
    const std::string song = GameCoreFacade::Racing.GetBeatBGM();
    double heard = 0;
    // Does more than answer: while the song plays, it checks that the position never goes back, as
    // it would on a restart, and stores it in `heard`.
    const auto plays = [&] {
        const SoundChannel& music = AudioManager::Instance().CurBgChannel();
        if (music.ClipName() != song || !music.IsPlaying()) return false;
        EXPECT_GE(music.Position(), heard);
        heard = music.Position();
        return true;
    };
    ASSERT_TRUE(run->PlayUntil([&] { return plays() && GameCoreFacade::Racing.GetBeatCountdown() == 0; }));
    ASSERT_TRUE(run->PlayUntil([&] { return !plays(); }));
    // `heard` holds the last position seen while playing, so it must lie near the length of the
    // clip.
    EXPECT_NEAR(heard, AudioManager::Instance().GetClip(song)->Seconds(), 0.1);
    ASSERT_TRUE(run->PlayUntil([&] { return game.IsOpen("BattleResultView"); }));
    // 150 frames at 30 a second: five seconds in which the song mustn't start again behind the
    // result.
    for (int frame = 0; frame < 150; frame++) {
        game.Step(1.0 / 30);
        EXPECT_FALSE(plays());
    }
}

TEST_F(ControlsTest, TouchesAloneBeatABossAndTheRecordReplays) {
    run.emplace(game, ShownRunOptions{.level = 2, .rooms = {2, 2, 21}});
    // Floors count from 0, so 2 is the third room, the one given as 21. Between rooms the answer
    // is -1.
    const auto floor = [] {
        const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
        return room ? room->Location().mainPathFloorIndex : -1;
    };
    TouchPlayer player(game);
    ASSERT_TRUE(player.PlayUntil([&] { return floor() == 2 && ShownRun::IsFighting(); }, 240)) << floor();
    EXPECT_EQ(game.Text("BossState1/txtProgress"), "100%");
    ASSERT_TRUE(player.PlayUntil([&] { return !game.Find("BossState1"); }, 240));
    // The bar's absence alone could mean that it is just hidden.
    EXPECT_FALSE(GameCoreFacade::Level.HasBoss());
    // Nothing was discarded at the start, so this holds the inputs of the whole run.
    const std::string sent = Sent();
    for (const char* input : {"move", "smash", "special"}) EXPECT_NE(sent.find(input), std::string::npos) << input;

    // Its record plays the same battle, whatever the spectator touches.
    const std::string fight = CurrentRun::Instance().FightID;
    // A missing log reads as an empty string, which is why the size is checked before two logs are
    // compared.
    const auto actionLog = [&](const std::string& kind) {
        return Folders::Persistent().Read("fight_log/" + kind + fight + "_0.txt").value_or("");
    };
    std::string played;
    const Subscription quitting =
        EventDispatcher::Listen(EventDef::QuitingBattle, [&](QuitReason) { played = actionLog("[Game]"); });
    InputDispacher::Quit();
    ASSERT_TRUE(game.RunUntil([&] { return !game.IsInBattle(); }));
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsInHall(); }));
    // The playback fetches the record from the server, so the upload has to be finished first.
    ASSERT_TRUE(game.Client().RunUntil([] { return RoguelikeRecordUploader::Instance().TaskCount() == 0; }));
    ASSERT_GT(played.size(), 1000u);
    // A copy is needed because the listener above is still subscribed and may overwrite `played`
    // when the playback quits its battle.
    const std::string original = played;
    RoguelikePlaybackManager::PlayPlaybackWithURL({game.Server().Url() + "fights/" + fight + "/records.zip"},
                                                  [](bool) {});
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("VirtualJoystickView"); }));
    Gesture({{100, 0}}, 1);
    EXPECT_FALSE(game.Find("btnSpecial"));
    ASSERT_TRUE(game.RunUntil([&] { return !game.IsInBattle(); }, 600));
    // Compared inside EXPECT_TRUE, since EXPECT_EQ would print both logs on a failure.
    EXPECT_TRUE(actionLog("[Playback]") == original);
}

} // namespace
} // namespace client
