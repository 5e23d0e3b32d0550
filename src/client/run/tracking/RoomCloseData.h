// What the windows of the room events report when they close. Silver is counted from the start of the event.
#pragma once

#include "config/enums/RoomClearEvent.h"

#include <cstdint>

namespace client {

// Carry plain numbers from a closing room event window to its listeners, with one record type per
// kind of window. RoomTrackController passes them on to a run report together with the seconds for
// which the window was open. Every field has an initializer, so one that isn't filled in reads as
// zero.
struct CloseDoctorData {
    int32_t initSilverNum = 0;
    int32_t costSilverNum = 0;
};

struct CloseShopRecordData {
    // Decides whether the close is reported: RoomTrackController sends a report only for
    // RelicShop, but stops the window's timer for any value.
    config::RoomClearEvent Event{};
    int32_t Cost = 0;
    int32_t Selected1ID = 0;
    int32_t Selected2ID = 0;
    int32_t Selected3ID = 0;
    int32_t Dropped1ID = 0;
    int32_t Dropped2ID = 0;
    int32_t Dropped3ID = 0;
    int32_t InitSilverNum = 0;
};

struct RelicChangeCloseData {
    int32_t changeRelicNum = 0;
    int32_t costSilverNum = 0;
    int32_t initSilverNum = 0;
};

struct SelectiveRoomCloseData {
    int32_t eventID = 0;
    int32_t optionIndex = 0;
    int32_t costSilverNum = 0;
    int32_t initSilverNum = 0;
};

struct SkillEnhanceType1CloseData {
    int32_t initSilverNum = 0;
    int32_t costSilverNum = 0;
    int32_t enchantCountSlot1 = 0;
    int32_t enchantCountSlot2 = 0;
    int32_t enchantCountSlot3 = 0;
    int32_t resetCountSlot1 = 0;
    int32_t resetCountSlot2 = 0;
    int32_t resetCountSlot3 = 0;
};

struct SkillEnhanceType2CloseData {
    int32_t initSilverNum = 0;
    int32_t costSilverNum = 0;
    int32_t selectedAffixe1 = 0;
    int32_t selectedAffixe2 = 0;
    int32_t selectedAffixe3 = 0;
    int32_t droppedAffixe1 = 0;
    int32_t droppedAffixe2 = 0;
    int32_t droppedAffixe3 = 0;
};

} // namespace client
