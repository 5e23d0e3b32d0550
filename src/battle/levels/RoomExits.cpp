// The gate and the portals of a room.
#include "battle/config/ConfigData.h"
#include "battle/levels/Gate.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Portal.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/rundata/RGData.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/ILevelShows.h"
#include "battle/shell/Shows.h"
#include "battle/shell/SubSystems.h"
#include "battle/util/GameUtils.h"
#include "config/Config.h"
#include "config/enums/Gameplay.h"
#include "config/records/EffectDefine.h"
#include "config/records/RiftDefine.h"
#include "config/records/RoomDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/shell/Settings.h"

#include <algorithm>

namespace battle {

namespace {

constexpr int32_t AnyLayer = -1;

FPVector2 GateCellCenter(const Room& room) {
    const Point2DF cell = room.mapData.GateCell;
    return room.map->CellToWorldSpacePos(static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y));
}

// Returns the first free row of a column from `fromRow` downwards, or -1.
int32_t FirstFreeRow(const GridMap2D& map, int32_t x, int32_t fromRow) {
    // A negative `fromRow` skips the loop and gives -1 too, so callers may subtract from a row
    // without checking it.
    for (int32_t y = fromRow; y >= 0; y--)
        if (map.IsMoveable(x, y, AnyLayer)) return y;
    return -1;
}

} // namespace

void Room::InitGate() {
    // The gate is created once; later calls only place it on the current map and hide it again.
    if (!gate_) gate_ = Make<Actor>()->AddComponent<Gate>().Get();
    gate_->InitGate(*map, mapData.GateCell);
    gate_->ShowGate(false, Gate::Style::Normal);
    // The next location is looked up when the gate is entered, not now, so it follows the location
    // and mode of that moment.
    gate_->onEnterGate = Bind(this, [this] {
        const LevelSubSystem& level = Level();
        receiver_->OnEnterGate(level.Mode->FindNextLocation(location, level.InfiniteModeDef));
    });
}

// Shows the boss gate if the next room is a boss room.
void Room::CheckGateStyle() {
    const LevelSubSystem& level = Level();
    // The last floor of a path has no next location, so this test must come before the lookup.
    if (level.Mode->IsLastFloorInCertainPath(location, level.InfiniteModeDef)) return;
    const auto next = level.Mode->LocateFloor(level.Mode->FindNextLocation(location, level.InfiniteModeDef));
    const auto room = next && !next->RoomList.empty() ? next->RoomList.front()->Define() : nullptr;
    // The first room of the next floor decides. The flag is only ever raised here, so a different
    // next room doesn't take it back.
    if (room && room->Icon == ConfigData().Effect->BossRoomIcon) showBossGate = true;
}

void Room::ShowMainGate(bool show) {
    const LevelSubSystem& level = Level();
    if (!gate_ || level.Mode->IsLastFloorInCertainPath(location, level.InfiniteModeDef)) return;
    if (!show) {
        gate_->ShowGate(false, Gate::Style::Normal);
        return;
    }
    // The opening is requested only if the gate was hidden, so this test must stay ahead of the
    // ShowGate call at the end.
    if (!gate_->Enabled()) Shows::GameShows()->LevelShows()->OpenGate(); // every client of a shared run asks for it
    const auto racing = GameSystemManager::Get<RacingSubSystem>();
    const bool isRace = racing && racing->HasModeEnabled(Gameplay::Racing);
    // The first match wins: a gate to a boss keeps the boss style even inside a rift, and the
    // racing style is left for the first floor of the main path.
    const Gate::Style style = showBossGate                                 ? Gate::Style::Boss
                              : !location.IsInMainPath()                   ? Gate::Style::Rift
                              : isRace && location.mainPathFloorIndex == 0 ? Gate::Style::RacingFirst
                                                                           : Gate::Style::Normal;
    const Settings& settings = Settings::Instance();
    // With 10 floors, indices 0 to 7 count as far from the end. The size is cast before the
    // subtraction, because an unsigned size of 1 minus 2 would wrap to a huge number.
    const bool isFarFromEnd = location.mainPathFloorIndex < static_cast<int32_t>(level.Mode->FloorList.size()) - 2;
    gate_->SetDelay(isRace && isFarFromEnd ? settings.BossGateDelayTime : settings.GateDelayTime);
    gate_->ShowGate(true, style);
}

// The main gate comes first, because whether it is forbidden depends on its being enabled. A quest
// ID of 0 means that there is no quest to fail. Hiding affects the gate alone and leaves the
// portals as they are.
void Room::ShowGate(bool show) {
    ShowMainGate(show);
    const bool forbidMainGate = gate_ && gate_->Enabled() && npcQuestID_ != 0 && QuestFailed();
    if (forbidMainGate) gate_->SetAsForbid();
    if (show) ShowPortals(forbidMainGate);
}

// If the gate is blocked, there must be another exit.
void Room::ShowPortals(bool forbidMainGate) {
    const LevelSubSystem& level = Level();
    if (level.Mode->IsPassableFloor(location, level.InfiniteModeDef)) return;
    bool hasExit = false;
    for (const Ref<Portal>& portal : portals_) {
        const bool isExit = IsExit(portal->index);
        // With a forbidden gate only exits open, so that rifts can't be entered. Portals that
        // CreatePortal made Inactive or Close for a closed rift aren't NotOpened and keep their
        // state.
        if ((isExit || !forbidMainGate) && portal->state == PortalState::NotOpened) portal->SetState(PortalState::Open);
        hasExit |= isExit;
    }
    // An extra exit has rift ID 0 and opens at once, as passable floors have already returned
    // above. It is added after the loop because CreatePortal appends to the list that the loop
    // walks through.
    if (forbidMainGate && !hasExit) CreatePortal(0, 0, true);
}

// Call this after InitGate, since placing a portal reads the gate's range. An exit takes the first
// place and up to two rifts follow: an exit with three rifts fills places 0, 1 and 2, and the
// third rift gets no portal.
void Room::InitPortals() {
    portals_.clear();
    constexpr size_t MostRifts = 2;
    const LevelSubSystem& level = Level();
    int32_t place = 0;
    if (level.Mode->HasExit(location, level.InfiniteModeDef)) CreatePortal(place++, 0, hasDoneWaves);
    for (size_t i = 0; i < std::min(MostRifts, floor->RiftList.size()); i++)
        CreatePortal(place++, floor->RiftList[i], hasDoneWaves);
}

// A negative index turns into a huge unsigned number and gives 0, like one past the end. As 0 also
// stands for an exit, the result alone doesn't prove that the portal exists.
int32_t Room::GetRiftID(int32_t portalIndex) const {
    return static_cast<size_t>(portalIndex) < portals_.size() ? portals_[static_cast<size_t>(portalIndex)]->riftID : 0;
}

FPVector2 Room::PlaceOfPortal(int32_t place) const {
    // On both sides of the gate; a third one is centred below it.
    constexpr int32_t offsets[][2] = {{-4, -3}, {4, -3}, {0, -6}};
    // Places beyond the third reuse the last offset.
    const auto& offset = offsets[std::min<size_t>(static_cast<size_t>(place), std::size(offsets) - 1)];
    FPVector2 position = GateCellCenter(*this) + FPVector2(offset[0], offset[1]);
    GameUtils::FindMoveablePoint(map, position, true, GameUtils::GetNavLayerMask(CrossType::Ground), position);
    // The portal must stay at least 1 below the gate's lower edge: for an edge at 20, a y of 19 is
    // accepted and 19.5 isn't. Otherwise the column is searched downwards from the next row, and
    // if nothing is free there, the first position is kept.
    if (position.y + 1 <= gate_->GetMinZRange()) return position;
    const CellCoordinate cell = map->WorldSpaceToCellPos(position);
    const int32_t row = FirstFreeRow(*map, cell.x, cell.y - 1);
    return row < 0 ? position : map->CellToWorldSpacePos(cell.x, row);
}

void Room::CreatePortal(int32_t place, int32_t riftID, bool isAfterFight) {
    const Ref<Actor> actor = Make<Actor>();
    const Ref<Portal> portal = actor->AddComponent<Portal>().Get();
    // The index is taken before the portal is added, so it equals the position in portals_, which
    // the enter and leave handlers and EnterPortal depend on.
    portal->index = static_cast<int32_t>(portals_.size());
    portal->riftID = riftID;
    portals_.push_back(portal);
    actor->transform->SetPosition(ToVector3XZ(PlaceOfPortal(place)));

    const LevelSubSystem& level = Level();
    const bool opensAtOnce = isAfterFight && !level.Mode->IsPassableFloor(location, level.InfiniteModeDef);
    PortalState state = opensAtOnce ? PortalState::Open : PortalState::NotOpened;
    const auto& closed = RGDataManager::Instance().RGData->ClosedRifts;
    // A closed rift overrides the state chosen above, even after a fight. It becomes Close if
    // backFromRiftID_ is set, which EnterPortal does on the way out of a rift, and Inactive
    // otherwise.
    if (riftID != 0 && std::ranges::find(closed, riftID) != closed.end())
        state = backFromRiftID_ == 0 ? PortalState::Inactive : PortalState::Close;

    const auto rift = riftID != 0 ? ConfigData().GetRiftByID(riftID) : nullptr;
    // Exits, and rifts whose ID has no record, get the look of the exit portal.
    portal->Load(rift ? std::string_view(rift->EntrancePortal) : ConfigData().Effect->RiftInsideExitPortal);
    portal->SetState(state);
    portal->onEnterPortal.Add(Bind<&Room::OnEnterPortal>(this));
    portal->onLeavePortal.Add(Bind<&Room::OnLeavePortal>(this));
}

void Room::OnEnterPortal(int32_t portalIndex) {
    const Ref<Portal>& portal = portals_[static_cast<size_t>(portalIndex)];
    Shows::GameShows()->ComplexShows()->OpenRiftInteractionUI(portalIndex, portal->doll, portal->riftID);
}

void Room::OnLeavePortal(int32_t) {
    Shows::GameShows()->ComplexShows()->CloseRiftInteractionUI(false);
}

// The cast also rejects negative indices. A portal with a rift ID leads into that rift, and one
// without leads back to the main path.
void Room::EnterPortal(int32_t portalIndex) {
    // Validate the index, because it comes from a peer or a recording.
    if (static_cast<size_t>(portalIndex) >= portals_.size() ||
        portals_[static_cast<size_t>(portalIndex)]->state != PortalState::Open)
        return;
    const int32_t riftID = GetRiftID(portalIndex);
    if (riftID != 0) {
        GameRisingEvent::RiseEnterDoor(this, false, false, location.EnterRift(riftID));
        return;
    }
    // The rift is noted before the door event is raised, while the location still names it.
    backFromRiftID_ = location.riftID;
    GameRisingEvent::RiseEnterDoor(this, false, true, location.BackToMainPath());
}

// Unlike ShowPortals, this overwrites the state of every portal, including those of closed rifts.
void Room::SetPortalState(PortalState state) {
    for (const Ref<Portal>& portal : portals_) portal->SetState(state);
}

// A passable floor counts as having no way on here, so ForceEnterGate does nothing on it even if a
// gate exists.
bool Room::HasWayOn() const {
    const LevelSubSystem& level = Level();
    return !level.Mode->IsLastFloorInCertainPath(location, level.InfiniteModeDef) &&
           !level.Mode->IsPassableFloor(location, level.InfiniteModeDef);
}

void Room::ForceEnterGate() {
    if (gate_ && HasWayOn()) gate_->ForceEnter();
}

int32_t Room::GetReadyPlayerCount() const {
    return gate_ ? gate_->GetReadyPlayerCount() : 0;
}

bool Room::IsGateShowing() const {
    return gate_ && gate_->Enabled();
}

FPVector3 Room::GetGatePosition() const {
    return map ? ToVector3XZ(GateCellCenter(*this)) : FPVector3();
}

// With `ignoreEnv` the gate's own cell is used even if it is blocked. Otherwise the first free row
// from there downwards is taken, and if there is none, the transform stays where it is.
void Room::SetAtGatePos(Transform* transform, bool ignoreEnv) const {
    const auto x = static_cast<int32_t>(mapData.GateCell.x), y = static_cast<int32_t>(mapData.GateCell.y);
    const int32_t row = ignoreEnv ? y : FirstFreeRow(*map, x, y);
    if (row >= 0) transform->SetPosition(ToVector3XZ(map->CellToWorldSpacePos(x, row)));
}

void Room::SetAtEntrancePos(Transform* transform) const {
    roomSpawning->SetAtEntrancePos(transform);
}

Point2DF Room::GetEntrancePos() const {
    const auto x = static_cast<int32_t>(mapData.GateCell.x);
    // The search starts five rows below the gate: for a gate in row 20, it tries 15, 14 and so on.
    // The result is a cell and not a world position, and {0, 0} means that no free row was found,
    // which includes a gate below row 5.
    const int32_t row = FirstFreeRow(*map, x, static_cast<int32_t>(mapData.GateCell.y) - 5);
    return row < 0 ? Point2DF{0, 0} : Point2DF{static_cast<float>(x), static_cast<float>(row)};
}

} // namespace battle
