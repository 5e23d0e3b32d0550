/*
 * Checks what the battle screen draws over and around creatures: buff icons, health and power
 * bars, boss bars, a prompt and floating numbers. Each test starts a fight first, then calls an
 * element directly, triggers an event that the views listen for, or lets the run play, and reads
 * the widgets back. Places on the screen depend on the camera, so targets are created around the
 * ground point in the middle of the view. Movements and delays show up after the game has run for
 * a while, which is why many checks follow a game.Run.
 */
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCoreDebug.h"
#include "client/hud/HudTest.h"
#include "client/presentation/BattleFigureDesc.h"
#include "client/presentation/NumericEvents.h"
#include "client/run/ScopedPause.h"
#include "client/services/AudioManager.h"
#include "client/services/Prefs.h"
#include "client/ui/battle/GameMainView.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "client/ui/battle/hud/BossState.h"
#include "client/ui/battle/hud/BuffIcon.h"
#include "client/ui/battle/hud/HUDNpcStateBase.h"
#include "client/ui/battle/hud/HUDPlayerState.h"
#include "client/ui/battle/hud/HUDRiftInteraction.h"
#include "client/ui/battle/hud/WorldAnchor.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Camera.h"
#include "platform/screen/Screen.h"
#include "platform/ui/Root.h"

#include <random>

namespace client {

// Declared in client and not in the unnamed namespace below, where it would be another type. The
// name is enough, as it serves just as the argument of Close and Show.
class BattleFigureView;

namespace {

using namespace ui::BattleInside;

class BarsTest : public HudTest {
protected:
    // The middle of the screen is projected onto the ground, and offset is added in world units,
    // so {3, 0, 0} stands beside the middle.
    static SceneObject& ObjectInView(Vector3 offset = {}) {
        SceneObject& object = SceneObject::Create("Target");
        object.GetTransform().SetPosition(Camera::Main()->ScreenToGround(Screen::Size() / 2) + offset);
        return object;
    }
};

struct BuffRows {
    BuffRows() {
        std::vector<ui::Component*> widgets;
        // rows keeps a Ref to each widget whose plain pointer is given to bar. It is declared
        // before bar, so bar is destroyed first.
        for (auto& row : rows) widgets.push_back((row = ui::Package::Create<UI_BuffBar>()).Get());
        bar.Init(widgets);
    }
    // A lower-case letter adds a buff of that kind, its capital removes one.
    void Play(std::string_view steps) {
        for (const char step : steps) {
            const char kind = static_cast<char>(std::tolower(step));
            // The letter serves as the buff's ID and as its icon, and Shown() gets it back as the
            // last character of Icon(). For 'A', kind is 'a' and differs from step, so one a is
            // removed.
            step == kind ? bar.AddBuffs({kind, {kind}}, 1) : bar.RemoveBuffs({kind, {kind}}, 1);
        }
    }
    // "aa|bx5|": the icons of each row.
    std::string Shown() const {
        std::string text;
        for (const auto& row : rows) {
            for (const auto& icon : row->Children()) {
                text += icon->AsComponent()->GetChild("loader")->Icon().back();
                if (const auto stack = icon->As<UI_BuffNum>()) text += stack->m_TxtNum->Text();
            }
            if (&row != &rows.back()) text += "|";
        }
        return text;
    }

    std::array<Ref<UI_BuffBar>, 3> rows;
    BuffBar bar;
};

TEST_F(BarsTest, BuffsTurnIntoStacksAndMoveBetweenRows) {
    StartFight();
    // Five equal buffs become a stack, and a stack that falls below five turns back into single
    // icons. Single icons claim the first row and push the stacks down, two to a row, unless all
    // fit: ax5bbbb stays in one row, but a c beside ax5 and bx5 moves both. A fifth stack has no
    // place and stays hidden until one is free: in the last case a drops to three, and e appears
    // as ex6 in the row that a left.
    const std::pair<const char*, const char*> cases[] = {
        {"aaaa", "aaaa||"},
        {"aaaaa", "ax5||"},
        {"aaaaaAA", "aaa||"},
        {"aaaaabbbb", "ax5bbbb||"},
        {"aaaaabbbbb", "ax5bx5||"},
        {"aaaaabbbbbc", "c|ax5bx5|"},
        {"aaaaabcdef", "bcdef|ax5|"},
        {"aaaaabbbbbcAA", "caaa|bx5|"},
        {"aaaaabbbbbcccccdddddeeeee", "|ax5bx5|cx5dx5"},
        {"aaaaabbbbbcccccdddddeeeeeeAA", "aaa|bx5ex6|cx5dx5"},
    };
    for (const auto& [steps, shown] : cases) {
        BuffRows rows;
        rows.Play(steps);
        EXPECT_EQ(rows.Shown(), shown) << steps;
    }
}

// The second player of a duel looks the other way.
TEST_F(BarsTest, ABarAtTheFeetStaysBelowTheHeroWhicheverWayTheCameraLooks) {
    StartFight();
    const Ref<UI_BuffBar> bar = ui::Package::Create<UI_BuffBar>();
    MainPane().AddChild(bar.Get());
    SceneObject& hero = ObjectInView();
    const Vector3 feet = hero.GetTransform().Position();
    const auto heightOf = [&](Vector3 offset) {
        EXPECT_TRUE(WorldAnchor(&hero, offset).Place(*bar));
        return bar->Position().y;
    };
    // Seen from {0, 10, 5}, the world's -z points away from the camera, so the offset has to turn
    // with the view for the bar to stay below the feet.
    for (const Vector3 eye : {Vector3{0, 10, -5}, {0, 10, 5}, {5, 10, 0}}) {
        Camera::Main()->GetTransform().SetPosition(feet + eye);
        Camera::Main()->GetTransform().LookAt(feet);
        EXPECT_GT(heightOf({0, 0, -1}), heightOf({})) << eye.x << " " << eye.z;
    }
}

TEST_F(BarsTest, NoBuffIconRemainsWhenAllBuffsHaveEnded) {
    StartFight();
    std::mt19937 random(3);
    // With many kinds the icon pool runs dry.
    for (const uint32_t kinds : {3u, 8u, 26u}) {
        std::array<BuffRows, 3> creatures;
        std::string steps;
        for (int i = 0; i < 90; i++) steps += static_cast<char>('a' + random() % kinds);
        for (BuffRows& rows : creatures) rows.Play(steps);
        // The removals are the same letters in another order, so each buff that was added ends
        // exactly once.
        std::ranges::shuffle(steps, random);
        for (char& step : steps) step = static_cast<char>(std::toupper(step));
        for (BuffRows& rows : creatures) {
            // Five new buffs must show up as ax5 and nothing else; a count or an icon left over
            // would change the text.
            rows.Play(steps + "aaaaa");
            EXPECT_EQ(rows.Shown(), "ax5||") << kinds;
        }
    }
}

TEST_F(BarsTest, ATapWithoutStrengthKnocksOnceASecond) {
    StartFight();
    const auto hud = BattleHUDView::AddHud<HUDPlayerState>(&ObjectInView(), {});
    int knocks = 0;
    // Twelve taps a quarter of a second apart span three seconds, so a knock at most once a second
    // makes 3: the taps 0, 4 and 8.
    for (int tap = 0; tap < 12; tap++) { // a quarter of a second apart
        SoundChannel& channel = AudioManager::Instance().GetChannel();
        channel.Stop(); // it is the next to be used
        hud->PowerShake();
        knocks += channel.IsPlaying();
        game.Run(0.25);
    }
    EXPECT_EQ(knocks, 3);
}

TEST_F(BarsTest, ThePlayersBarShowsHealthAndPower) {
    StartFight();
    const auto hud = BattleHUDView::AddHud<HUDPlayerState>(&ObjectInView(), {});
    const auto& bar = *hud->Comp().As<UI_PlayerStateBar>();
    // The health text is rounded up, so 12.2 shows 13. The page depends on the ratio: 2 above
    // 0.45, 1 from there down to just above 0.15, and 0 at 0.15 and below.
    for (const auto& [health, page, text] :
         {std::tuple{45.1f, 2, "46"}, {45.0f, 1, "45"}, {15.0f, 0, "15"}, {12.2f, 0, "13"}, {40.0f, 1, "40"}}) {
        hud->SetHP(health, 100);
        EXPECT_EQ(bar.m_life->SelectedIndex(), page) << health;
        EXPECT_EQ(bar.m_hpnum->Text(), text);
    }
    game.Run(0.3);
    // The delayed bar trails behind: health is at 0.4, and after 0.3 seconds this bar is still
    // near 0.7.
    EXPECT_NEAR(bar.m_hpdelaybar->FillAmount(), 0.7f, 0.06f);
    hud->SetStyle(HUDCreatureStateBase::Style::Knockdown);
    hud->SetHP(90, 100);
    EXPECT_EQ(bar.m_life->SelectedIndex(), 3);
    hud->SetStyle(HUDCreatureStateBase::Style::Normal);
    EXPECT_EQ(bar.m_life->SelectedIndex(), 2);
    // A maximum of 0 gives the ratio 0 and must not be divided by.
    hud->SetHP(0, 0);
    EXPECT_EQ(hud->CurHpRatio(), 0);

    const struct {
        int32_t segments;
        float overflow, power, usable;
    } cases[] = {{2, 0, 49, 0},  {2, 0, 50, 0.5f},        {2, 0, 99, 0.5f},
                 {2, 0, 100, 1}, {3, 0.5f, 99, 3 / 3.5f}, {0, 0.5f, 100, 0}};
    // The fill counts full segments alone. Two segments are 50 each, so 49 gives 0 and 99 gives
    // 0.5. With 3 segments and an overflow of 0.5, 99 of 100 is 3.465 segments, of which 3 are
    // full, and the fill is 3 / 3.5.
    for (const auto& one : cases) {
        hud->SetPowerCount(one.segments, one.overflow);
        hud->SetCurPower(one.power, 100);
        EXPECT_FLOAT_EQ(bar.m_power->m_powerbar->FillAmount(), one.usable) << one.segments << " " << one.power;
        EXPECT_EQ(bar.m_power->m_splitter_2->IsVisible(), one.segments == 3);
    }
    hud->SetPowerCount(0, 0);
    EXPECT_FALSE(bar.m_power->IsVisible());
}

TEST_F(BarsTest, ThePlayersBarChangesSidesWhileItWouldCoverSomebodyOrBeHidden) {
    StartFight();
    SceneObject& head = ObjectInView({40, 2, 0}); // away from the fight's own monsters
    const Vector3 feet = head.GetTransform().Position() - Vector3{0, 2, 0};
    const auto hud = BattleHUDView::AddHud<HUDPlayerState>(&head, {0, -2, -0.95f});
    hud->SetPlaceOverHead(&head, {0, 0.5f, 0});
    const auto isOverHeadWith = [&](std::vector<Vector3> places) {
        // The bodies are added again in each late phase while the second runs. The subscription
        // ends with the call, so the next call starts with none of them.
        const Subscription standing = Loop::On(Phase::Late, [&] {
            for (const Vector3 place : places) BattleHUDView::AddBody(feet + place, 1.5f, 0.7f);
        });
        game.Run(1);
        // A smaller y is higher on the screen; the line to beat is one unit above the feet.
        return hud->Comp().Y() < WorldAnchor::Project(feet + Vector3{0, 1, 0}, *hud->Comp().Parent()).y;
    };
    const Vector3 inFront{0, 0, -2}, behind{0, 0, 2.5f}, beside{4, 0, 0};
    EXPECT_FALSE(isOverHeadWith({behind, beside}));
    EXPECT_TRUE(isOverHeadWith({inFront}));
    EXPECT_EQ(hud->Comp().Alpha(), 1);
    EXPECT_FALSE(isOverHeadWith({}));
    ui::Element& special = *game.Find("btnSpecial");
    const Vector2 place = special.Position();
    // The button's position counts in its own parent, so the bar's place goes through root
    // coordinates.
    special.SetPosition(special.Parent()->RootToLocal(hud->Comp().LocalToRoot()));
    EXPECT_TRUE(isOverHeadWith({behind})); // the button would hide the bar
    special.SetPosition(place);
    EXPECT_FALSE(isOverHeadWith({}));
    EXPECT_TRUE(isOverHeadWith({inFront}));
    hud->SetStyle(HUDCreatureStateBase::Style::Knockdown);
    EXPECT_FALSE(isOverHeadWith({inFront})); // its rescue button keeps its place
    hud->SetStyle(HUDCreatureStateBase::Style::Normal);
    hud->SetPlaceOverHead(&head, {0, 30, 0});
    EXPECT_FALSE(isOverHeadWith({inFront})); // the counters at the top of the screen are there
}

TEST_F(BarsTest, ElementsFollowTheirTargetsAndHideForEachReason) {
    StartFight();
    // The fight is held, but the bars must go on following their targets.
    const Subscription pause = ScopedPause::Hold();
    Screen::SetSize(1600, 900); // the window lies in the middle of a wider screen
    game.Run(0.1);
    SceneObject& center = ObjectInView();
    SceneObject& target = ObjectInView({3, 0, 0});
    const auto hud = BattleHUDView::AddHud<HUDMonsterState>(&target, {});
    ui::Component& bar = hud->Comp();
    target.GetTransform().SetPosition(center.GetTransform().Position());
    game.Run(0.1);
    EXPECT_NEAR(bar.GetMiddlePos().x, ui::Root::Inst().Width() / 2, 2);

    target.GetTransform().SetPosition(center.GetTransform().Position() + Vector3{5.01f, 0, 0});
    BattleHUDView::SetRange(&center, 5);
    game.Run(0.1);
    EXPECT_FALSE(bar.IsVisible());
    hud->SetEnable(false, HUDBase::HideReason::Presentation);
    // Two reasons now hide the bar. Cancelling the range removes one of them, and the bar comes
    // back when Presentation is lifted too.
    BattleHUDView::CancelRange();
    EXPECT_FALSE(bar.IsVisible());
    hud->SetEnable(true, HUDBase::HideReason::Presentation);
    EXPECT_TRUE(bar.IsVisible());
    const Vector2 last = bar.Position();
    target.Destroy();
    game.Run(0.1);
    EXPECT_EQ(bar.Position(), last);
    BattleHUDView::Remove(hud);

    for (const bool hides : {true, false}) {
        // The bars learn of the new setting through the event, so it is stored first. Page 0 of
        // m_MonsterType picks the bars that the setting hides, while the player's health must stay
        // in both rounds.
        Prefs::Set(&GameSetting::HideStateBar, hides);
        EventDispatcher::TriggerEvent(EventDef::OnHideStateBarChanged);
        int monsterBars = 0;
        for (const auto& child : BattleHUDView::Instance()->ContentPanel()->Children())
            if (const auto simple = child->As<UI_SimpleStateBar>())
                monsterBars += simple->IsVisible() && simple->m_MonsterType->SelectedIndex() == 0;
        EXPECT_EQ(monsterBars == 0, hides);
        EXPECT_TRUE(game.Find("BattleHUDView/hpnum"));
    }
}

TEST_F(BarsTest, ARiftPromptMayOutliveTheRun) {
    StartFight();
    const auto prompt = BattleHUDView::AddHud<HUDRiftInteraction>(&ObjectInView(), {});
    int taps = 0;
    prompt->onClick = [&] { taps++; };
    game.Tap(prompt->Comp());
    EXPECT_EQ(taps, 1);
    prompt->Out();
    run->Leave();
    EXPECT_TRUE(prompt->IsEnded());
}

TEST_F(BarsTest, TheBossBarFollowsTheFight) {
    StartFight({.level = 2, .rooms = {21}});
    UI_BossState& bar = *MainPane().m_BossState->m_BossState1;
    const int children = bar.NumChildren();
    // Lost health falls off the bar as an extra child, so a growing number of children shows that
    // the boss was hit.
    ASSERT_TRUE(run->PlayUntil([&] { return bar.NumChildren() > children; })) << "a piece falls";
    EXPECT_LT(bar.m_imgHP->Width(), bar.m_bg->Width() - 14);
    EXPECT_FALSE(game.Find("BossState2"));

    EventDispatcher::TriggerEvent(EventDef::EnableBattleHUD, false);
    EXPECT_FALSE(bar.IsShown());
    EXPECT_EQ(bar.NumChildren(), children);
    EventDispatcher::TriggerEvent(EventDef::EnableBattleHUD, true);
    EXPECT_TRUE(bar.IsShown());
    // 0.1 percent is shown as 1%, so a boss with a little health left doesn't read as dead; a
    // plain 0 gives 0%.
    bar.ShowDamage(0.001f, false);
    EXPECT_EQ(bar.m_txtProgress->Text(), "1%");
    bar.ShowDamage(0, true);
    EXPECT_EQ(bar.m_txtProgress->Text(), "0%");
}

TEST_F(BarsTest, EachBossTellsItsNewBarWhenABossLeaves) {
    StartFight();
    std::vector<battle::ICreatureInfo*> bosses;
    battle::GameCoreDebug::GetAllCreature(bosses);
    ASSERT_GE(bosses.size(), 3u);
    GameMainView::ShowBossState({{0, bosses[0]}, {1, bosses[1]}});
    GameMainView::ShowBossState({{0, bosses[1]}, {1, bosses[2]}});
    const auto& group = *MainPane().m_BossState;
    for (const auto& [bar, boss] : {std::pair{group.m_BossState1, bosses[1]}, {group.m_BossState2, bosses[2]}}) {
        // The text is made visible by hand, so its vanishing proves that the boss's event reached
        // the bar. bosses[1] moved from the second bar to the first, and each bar must listen to
        // the boss it has now.
        bar->m_TxtAffixes5->SetVisible(true);
        dynamic_cast<battle::BattleCreature&>(*boss).TrigerAffixeChanged();
        EXPECT_FALSE(bar->m_TxtAffixes5->IsVisible());
    }
}

TEST_F(BarsTest, TwoBossesShareTheRowOfOne) {
    StartFight();
    std::vector<battle::ICreatureInfo*> bosses;
    battle::GameCoreDebug::GetAllCreature(bosses);
    const auto& group = *MainPane().m_BossState;
    const UI_BossState& first = *group.m_BossState1;
    const UI_BossState& second = *group.m_BossState2;
    const auto isFull = [](const UI_BossState& bar) { return bar.m_imgHP->Width() == bar.m_bg->Width() - 14; };
    GameMainView::ShowBossState({{0, bosses[0]}, {1, bosses[1]}});
    EXPECT_EQ(first.Y(), second.Y());
    EXPECT_LT(first.X() + first.m_bg->Width(), second.X());
    EXPECT_LE(second.X() + second.m_bg->Width(), group.Width());
    EXPECT_TRUE(isFull(first) && isFull(second));
    // Left alone, the second boss keeps its bar, which moves to the left edge and takes the whole
    // width.
    GameMainView::ShowBossState({{1, bosses[1]}});
    EXPECT_EQ(second.X(), 0);
    EXPECT_EQ(second.m_bg->Width(), group.Width());
    EXPECT_TRUE(isFull(second));

    GameMainView::ShowBossState({{0, bosses[2]}, {1, bosses[1]}});
    battle::GameCoreDebug::DestroyCreature(bosses[2]);
    game.Run(1);
    // Switching the HUD off and on must not bring back the bar of the destroyed boss.
    for (const bool isShown : {false, true}) EventDispatcher::TriggerEvent(EventDef::EnableBattleHUD, isShown);
    EXPECT_EQ(second.X(), 0);
    EXPECT_FALSE(first.IsShown()) << "it would lie below the other";
}

TEST_F(BarsTest, NumbersStackByOwnerAndEndWithTheirView) {
    StartFight();
    battle::GameSystemManager::Get<battle::CreatureSubSystem>()->EnableAllBehaviors(false); // no numbers of their own
    ui::Component& layer = *Pane<ui::Component>("BattleFigureView");
    const Vector3 point = ObjectInView().GetTransform().Position();
    const auto show = [&](int32_t owner, BattleFigureDesc::Style style, bool isVertical) {
        const BattleFigureDesc desc{
            .style = style, .ownerID = owner, .text = "5", .followTarget = point, .linearTrace = isVertical};
        EventDispatcher::TriggerEvent(EventDef::CreateNumeric, desc);
        return layer.Children().back();
    };
    const auto pushed = show(-1, BattleFigureDesc::Style::Crit, false);
    const auto otherOwner = show(-2, BattleFigureDesc::Style::Crit, false);
    const auto score = show(-2, BattleFigureDesc::Style::Score, true);
    const auto newest = show(-1, BattleFigureDesc::Style::Crit, false);
    game.Run(0.3);
    // The later number of owner -1 pushes the earlier one up by twice its height. The number of
    // owner -2 stays level with the newest, as another owner's numbers don't push it.
    EXPECT_NEAR(newest->Y() - pushed->Y(), 2 * pushed->Height(), 0.1f);
    EXPECT_EQ(otherOwner->Y(), newest->Y());
    EXPECT_EQ(score->As<UI_FigureSlender>()->m_score_Kill->ParsedText(), "+5");
    game.Run(1.5);
    EXPECT_FALSE(score->Parent());

    // Equal things that are gained one after the other share a label.
    BattleFigureDesc item{.style = BattleFigureDesc::Style::GetItem, .ownerID = -3, .followTarget = point};
    item.linearTrace = true;
    const int32_t others = layer.NumChildren();
    for (const char* text : {"Warm Milk", "Lavender", "Warm Milk", "+5", "+5", "Warm Milk"}) {
        item.text = text;
        EventDispatcher::TriggerEvent(EventDef::CreateNumeric, item);
        game.Run(0.05);
    }
    // Six gains make three labels, even when others come between: Warm Milk three times, Lavender,
    // and +5 twice as +10.
    EXPECT_EQ(layer.NumChildren(), others + 3);
    EXPECT_TRUE(layer.GetChildAt(others + 2)->As<UI_FigureSlender>()->m_text->ParsedText().ends_with("+10"));
    const Ref<UI_FigureSlender> milk = layer.GetChildAt(others)->As<UI_FigureSlender>().Get();
    EXPECT_TRUE(milk->m_text->ParsedText().ends_with("Warm Milk ×3"));
    game.Run(2);
    EXPECT_FALSE(milk->Parent());

    // A round leaves numbers on the screen for the next Close, which must remove them all. Of 100
    // numbers, 80 are kept.
    for (int round = 0; round < 3; round++) {
        UIManager::Instance().Close<BattleFigureView>();
        EXPECT_EQ(layer.NumChildren(), 0);
        UIManager::Instance().Show<BattleFigureView>();
        for (int i = 0; i < 100; i++) show(i, BattleFigureDesc::Style::MonsterHurt, false);
        EXPECT_EQ(layer.NumChildren(), 80);
        game.Run(0.2);
    }
}

} // namespace
} // namespace client
