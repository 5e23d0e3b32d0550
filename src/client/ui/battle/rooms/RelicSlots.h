// The slots in which the player puts relics to give away, and those in which the relics gained appear. The relic change
// room and the choice room share them.
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "client/run/RunRecords.h"

#include <vector>

namespace platform::ui::BattleRoom {
class UI_ComRelic;
class UI_WndChangeRoom;
} // namespace platform::ui::BattleRoom

namespace client {

class RelicSlots final : public Object {
public:
    // As many relics as one input to the core can name.
    static constexpr int32_t MaxSlots = 5;

    // onChanged: the player has put a relic in or taken one out.
    explicit RelicSlots(platform::ui::BattleRoom::UI_WndChangeRoom& window, Action onChanged = {});
    ~RelicSlots() override;

    // Empty slots, to be filled from `package`.
    void Open(int32_t count, std::vector<Ref<battle::RelicProto>> package);
    // Replaces the slots with the relics gained; a tap then shows a relic's properties.
    void ShowResults(const std::vector<Ref<battle::RelicProto>>& relics, bool drops);
    // Lets the relics rise. The slots take no more taps.
    void PlayRise(Action then);
    // Call each frame: a touch closes the property window.
    void Update();

    int32_t GetInputCount() const;
    bool IsFull() const { return GetInputCount() == std::ssize(slots_); }
    std::vector<int32_t> UniqueIDs() const;

private:
    using Item = platform::ui::BattleRoom::UI_ComRelic;
    enum class State { Choosing, Given, Results };

    void Fill();
    void OnItemClick(Item& item);
    void Change(int32_t index, Ref<battle::RelicProto> relic);
    void Highlight(Item* item);

    platform::ui::BattleRoom::UI_WndChangeRoom& window_;
    Action onChanged_;
    State state_ = State::Choosing;
    std::vector<RelicSlotData> slots_;
    std::vector<Item*> items_;                          // one for each slot
    std::vector<Ref<battle::RelicProto>> relicPackage_; // the player's relics that are in no slot
    Item* selectedSlot_ = nullptr;
};

} // namespace client
