// Helpers shared by the shows, the dolls and the views of a run.
#pragma once

#include "base/Delegate.h"
#include "base/Subscription.h"
#include "client/Names.h"
#include "config/enums/Rating.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace battle {
class ISparkInfo;
struct BeatResult;
} // namespace battle
namespace config {
enum class DisplayType : int32_t;
enum class SkillSlot : int32_t;
} // namespace config

namespace client {

struct BeatModeBalance {
    std::string RatingText;
    config::Rating Rating{};
    int32_t Score = 0;
    std::vector<std::pair<std::string, std::string>> Comment; // icon and text, in display order
};

namespace GameShowsUtils {

// These call `onPass` if the player can pay, and otherwise tell the player why not. Silver can be borrowed once: the
// question about it is withdrawn with the subscription.
[[nodiscard]] Subscription TryPaySilver(int32_t cost, const Action& onPass);
void TryPayDice(int32_t cost, const Action& onPass);
void TryPayHP(float cost, const Action& onPass); // a share of the maximum; never the last of it

void PlayScreenBloodEffectByReducedHPRatio(float ratio);

// An attack effect whose name ends in "_D" has variants for the weapon's display type.
std::string GetSkillEffect(std::string_view effectName, config::SkillSlot skillSlot, config::DisplayType displayType);
std::string GetSkillEffect(const battle::ISparkInfo* spark, std::string_view effectName);

BeatModeBalance GetBeatModeBalance(const battle::BeatResult& result);
bool IsBeatMode(int32_t levelID);

// Appends lines for the developer panels.
void GetPerformanceInfo(std::string& buffer);

} // namespace GameShowsUtils

} // namespace client
