/*
 * Decides in each layout phase which keepers still wait for the player and places the signs for
 * them. Two events feed the set reached_: a keeper's approach adds its index, its appearance takes
 * it out, and loading a room empties the set. Update reads that set, moves one mark per event,
 * then passes on whether anybody waits to the gate note and the number of events to the fading of
 * the task boards. All positions are projected from the world into the units of the main
 * component, so signs and boards can be compared directly.
 */
#include "client/ui/battle/KeeperSigns.h"

#include "battle/config/ConfigData.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/MapData.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/run/FixedPointExtension.h"
#include "client/ui/battle/hud/WorldAnchor.h"
#include "client/ui/battle/rooms/NPCDialogView.h"
#include "engine/core/Transform.h"
#include "engine/navigation/GridMap2D.h"
#include "framework/event/EventDispatcher.h"
#include "platform/loop/Loop.h"
#include "platform/ui/Package.h"
#include "ui/BattleInside.h"

#include <algorithm>
#include <optional>

namespace client {

using battle::GameCoreFacade;
using battle::GameEnvironment;

namespace {

constexpr float SignMargin = 90;     // to the screen's edges
constexpr float SignTopMargin = 200; // below the top bar
// In world units, between the hero and the gate.
constexpr float GateNoteDistance = 5;
// Subtracted from the head's position; y grows downwards, so the note moves up.
constexpr Vector2 NoteOverHead{0, 150};

// Signs whose target is off the screen stay at the edge and show the way.
void PlaceSign(ui::Element& sign, const ui::Component& main, Vector2 point) {
    // Half the width keeps a wide sign whole, as its pivot is in the middle: a sign 300 wide on a
    // screen 1000 wide stays between 150 and 850. The inner max keeps the upper bound from falling
    // below the lower one on a small screen, which std::clamp doesn't allow.
    const float side = std::max(SignMargin, sign.Width() / 2);
    sign.SetXY(std::clamp(point.x, side, std::max(side, main.Width() - side)),
               std::clamp(point.y, SignTopMargin, std::max(SignTopMargin, main.Height() - SignMargin)));
}

Vector3 PositionOf(const battle::ICreatureInfo& creature) {
    return FixedPointExtension::ToEngineVector3(creature.TransformInfo()->Position());
}

// Nullopt in a room without a way on.
std::optional<Vector3> FindGate() {
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    const auto mode = GameCoreFacade::Level.GetMode();
    const int32_t endlessID = battle::RGDataManager::Instance().RGData->InfiniteModeID();
    const auto endless = battle::ConfigData().GetInfiniteModeByID(endlessID);
    if (!room || !mode || mode->IsLastFloorInCertainPath(room->Location(), endless)) return std::nullopt;
    // The gate is stored as a cell of the room's grid and has to go through the map to become a
    // point on the ground plane.
    const auto cell = room->MapData().GateCell;
    return FixedPointExtension::ToEngineVector3XZ(
        room->Map()->CellToWorldSpacePos(static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y)));
}

} // namespace

// The layout must contain a child "gateNote". Its pivot becomes the anchor at the bottom middle,
// which is what PlaceSign reckons with.
KeeperSigns::KeeperSigns(ui::Component& main) : main_(main) {
    main_.GetChild("gateNote")->SetPivot({0.5f, 1}, true);
}
KeeperSigns::~KeeperSigns() = default;

void KeeperSigns::OnShow(OwnerScope& shown) {
    reached_.clear();
    // Event indices are used again in the next room, so old entries would hide the marks of new
    // keepers.
    shown.Add(EventDispatcher::Listen(EventDef::RoomLoading, [this](battle::IRoomInfo*) { reached_.clear(); }));
    shown.Add(EventDispatcher::Listen(EventDef::RogueEvent,
                                      [this](int32_t eventIndex, battle::RogueEventStage stage, engine::Table*) {
                                          // A keeper that appears again under the same index gets
                                          // its mark back.
                                          if (stage == battle::RogueEventStage::KeeperAppear)
                                              reached_.erase(eventIndex);
                                          if (stage == battle::RogueEventStage::ApproachedKeeper)
                                              reached_.insert(eventIndex);
                                      }));
    shown.Add(Loop::On(Phase::Layout, Bind<&KeeperSigns::Update>(this)));
    // Places everything at once instead of waiting for the next layout phase.
    Update();
}

void KeeperSigns::Update() {
    const auto hero = GameCoreFacade::Creature.GetPlayerCreatureInfo();
    const bool isWaiting = GameEnvironment::IsInEventState() && !GameCoreFacade::Racing.IsAutoCombat() && hero &&
                           !hero->IsGhost(); // keepers don't serve ghosts
    // With 0 events nobody is waited for, but the loop still has to run over the marks made before
    // to hide them. With two old marks and no events, both get a null keeper.
    const auto events = static_cast<size_t>(isWaiting ? GameCoreFacade::RogueEvent.GetEventCount() : 0);
    bool isWaitedFor = false;
    for (size_t i = 0; i < std::max(events, marks_.size()); i++) {
        const auto keeper = i < events ? WaitingKeeper(static_cast<int32_t>(i)) : nullptr;
        isWaitedFor |= static_cast<bool>(keeper);
        ShowMark(i, keeper.Get());
    }
    ShowGateNote(isWaitedFor);
    // Gets the number of events, not just those still waiting, since a board shouldn't cover a
    // keeper already reached either.
    FadeBoards(events);
}

// Null if the player has been there or the event has no keeper creature at the moment.
Maybe<battle::ICreatureInfo> KeeperSigns::WaitingKeeper(int32_t eventIndex) const {
    return reached_.contains(eventIndex) ? nullptr : GameCoreFacade::Creature.GetShopKeeperCreatureInfo(eventIndex);
}

// Creates a mark only when it is first needed and afterwards just shows or hides it.
void KeeperSigns::ShowMark(size_t eventIndex, const battle::ICreatureInfo* keeper) {
    const bool isShown = keeper && !NPCDialogView::IsOpenFor(keeper); // the speech box is sign enough
    if (eventIndex >= marks_.size()) {
        if (!isShown) return;
        // Indices may be skipped: if event 2 is the first to need a mark, slots 0 and 1 stay
        // empty, which the test below allows for.
        marks_.resize(eventIndex + 1);
    }
    Ref<ui::Component>& mark = marks_[eventIndex];
    if (!mark) {
        if (!isShown) return;
        mark = ui::Package::Create<ui::BattleInside::UI_Emoji_Mark_Ex>();
        mark->SetPivot({0.5f, 1}, true);
        mark->SetTouchable(false);
        // Index 0 puts the mark behind the other children, so it doesn't cover the HUD.
        main_.AddChildAt(mark, 0);
    }
    mark->SetVisible(isShown);
    if (isShown) PlaceSign(*mark, main_, WorldAnchor::ProjectHead(*keeper, main_));
}

void KeeperSigns::FadeBoards(size_t events) const {
    constexpr float OpacityOverTarget = 0.25f;
    constexpr float BodyWidth = 120;
    constexpr Vector2 GateSize{260, 320};
    std::vector<Rect> targets; // keepers and the open gate
    for (size_t i = 0; i < events; i++) {
        const auto keeper = GameCoreFacade::Creature.GetShopKeeperCreatureInfo(static_cast<int32_t>(i));
        if (!keeper) continue;
        const Vector2 head = WorldAnchor::ProjectHead(*keeper, main_);
        const Vector2 feet = WorldAnchor::Project(PositionOf(*keeper), main_);
        // A head at (400, 300) with feet at y 460 gives a box from x 340 to 460, 160 high.
        targets.push_back({head.x - BodyWidth / 2, head.y, BodyWidth, feet.y - head.y});
    }
    // The gate counts only once the room is Cleared; in ClearEvent it is still closed and
    // ShowGateNote deals with it.
    const bool isGateOpen = GameEnvironment::Status() == battle::GameStatus::Cleared;
    if (const auto gate = isGateOpen ? FindGate() : std::nullopt) {
        const Vector2 threshold = WorldAnchor::Project(*gate, main_);
        // The threshold is the bottom middle of the box: (500, 700) gives x from 370 to 630 and y
        // from 380 to 700.
        targets.push_back(Rect::Of(threshold - GateSize * Vector2{0.5f, 1}, GateSize));
    }
    for (const char* name : {"DpTaskBoard", "DpTaskBoardFolder", "DpTaskBoardCurRoom"}) {
        ui::Component& board = *main_.GetChild(name)->AsComponent();
        const auto tasks = board.GetChild("ListDpTaskItem");
        const Rect box = Rect::Of(tasks->LocalTo(&main_, {}), tasks->Size());
        const bool covers = std::ranges::any_of(targets, [&](const Rect& target) { return box.Overlaps(target); });
        // Written on every update, so a board becomes opaque again as soon as nothing lies behind
        // it. An alpha set elsewhere wouldn't last.
        board.SetAlpha(covers ? OpacityOverTarget : 1);
    }
}

// Each step depends on the one before: with nobody waiting there is no hero, without a hero no
// gate, and without a gate the note is hidden.
void KeeperSigns::ShowGateNote(bool isWaitedFor) {
    const auto hero = isWaitedFor ? GameCoreFacade::Creature.GetPlayerCreatureInfo() : nullptr;
    const bool isClosed = hero && GameEnvironment::Status() == battle::GameStatus::ClearEvent;
    const std::optional<Vector3> gate = isClosed ? FindGate() : std::nullopt;
    const auto note = main_.GetChild("gateNote");
    // A gate is found only if there is a hero, so testing the gate covers both dereferences.
    note->SetVisible(gate && Vector3::Distance(*gate, PositionOf(*hero)) < GateNoteDistance);
    // The note hangs over the hero's head and not over the gate, so it moves along with the
    // player.
    if (note->IsVisible()) PlaceSign(*note, main_, WorldAnchor::ProjectHead(*hero, main_) - NoteOverHead);
}

} // namespace client
