// Formats durations in whole seconds in the player's language: "1 h 2 min", "25:01:01".
//
//   countdown->SetText(TimeFormulateHelper::TimeFormulate1(end - now));      the usual one
#pragma once

#include <cstdint>
#include <string>

namespace client::TimeFormulateHelper {

std::string TimeFormulate(int64_t seconds);          // 1 h 2 min, 2 min 5 s: the two largest, up to hours
std::string TimeFormulateToMinutes(int64_t seconds); // 62 min
std::string TimeFormulate1(int64_t seconds);         // 1 day 1 h: the two largest, up to days
std::string TimeFormulate2(int64_t seconds);         // 25:01:01
std::string TimeFormulate3(int64_t seconds);         // 1h0min5s
std::string TimeFormulate4(int64_t seconds);         // 01h02min: the two largest
std::string TimeFormulate5(int64_t seconds);         // 1day2h: above a day up to the next whole hour
std::string TimeFormulate6(int64_t seconds);         // 00h02min: up to the next whole minute
std::string TimeFormulate7(int64_t timestamp);       // 62:5:0 until a time of the game's clock, with milliseconds
std::string TimeFormulateDayAndHour(int64_t seconds);

} // namespace client::TimeFormulateHelper
