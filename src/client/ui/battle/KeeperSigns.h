// Shows the player who still waits in the room: a mark over each keeper that the player hasn't reached, and a note at
// the gate, which stays closed until then. Task boards that would hide a keeper become transparent.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"

#include <cstdint>
#include <set>
#include <vector>

namespace battle {
class ICreatureInfo;
}
namespace platform::ui {
class Component;
class Element;
} // namespace platform::ui

namespace client {

class KeeperSigns {
public:
    explicit KeeperSigns(platform::ui::Component& main);
    ~KeeperSigns();

    void OnShow(OwnerScope& shown);

private:
    void Update();
    Maybe<battle::ICreatureInfo> WaitingKeeper(int32_t eventIndex) const;
    void ShowMark(size_t eventIndex, const battle::ICreatureInfo* keeper);
    void ShowGateNote(bool isWaitedFor);
    void FadeBoards(size_t events) const;

    platform::ui::Component& main_;
    std::vector<Ref<platform::ui::Component>> marks_; // by event index
    std::set<int32_t> reached_;                       // events of this room
};

} // namespace client
