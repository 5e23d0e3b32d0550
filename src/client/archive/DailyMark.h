// "Once a day" for pop-ups and notices. A logic day starts at the server's refresh hour, not at midnight.
//
//   constexpr DailyMark EnergyNotice{"TokenModel", "EnergyNoticeTimestamp"};      stored in the player's archive
//   if (EnergyNotice.TryMark()) ShowNotice();
//
// For times that a model stores itself, or that the server sends:
//
//   if (!LogicDay::IsToday(popupTimes_[id])) popupTimes_[id] = LogicDay::Now();
//   const bool claimed = LogicDay::IsTodayGameTime(card.LastDayRewardTimestamp);
#pragma once

#include <cstdint>
#include <string_view>

namespace client {

struct LogicDay {
    // The current logic time in seconds: the value to store for IsToday.
    static int64_t Now();
    static bool IsToday(int64_t logicTime);
    // For a Unix time of the server.
    static bool IsTodayGameTime(int64_t gameTime);
};

// Names an entry of the player's archive that holds a logic time. It has no state of its own.
struct DailyMark {
    std::string_view Table;
    std::string_view Label;

    bool IsMarkedToday() const;
    void Mark() const;
    // Marks today and returns true, unless today is already marked.
    bool TryMark() const;
};

} // namespace client
