/*
 * Refuses purchases above a maximum for the player's age, and counts down to the evening logout.
 * The countdown is a chain of single timers: RegisterKidGameLimit works out the time left and
 * picks the next moment, at which it either runs again or logs the player out. It doesn't check
 * the age itself, so its caller decides for whom it starts.
 */
#include "client/session/KidGameLimit.h"

#include "base/Logger.h"
#include "client/app/Restart.h"
#include "client/sdk/PlatformUtil.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"

#include <cmath>

namespace client {

namespace {

constexpr std::string_view KidAlertTag = "防沉迷";
constexpr int32_t LimitEndHour = 21;
constexpr double WarningMinutes = 5;

} // namespace

int32_t KidGameLimit::Age() {
    return PlatformUtil::Instance().GetAge();
}

std::optional<config::MessageType> KidGameLimit::IsReachMaxPay(int32_t price) {
    struct Limit {
        int32_t belowAge;
        int32_t price; // the highest allowed price
        config::MessageType refusal;
    };
    // Ascending by age, since the first row above the age decides. At 12, a price of 50 passes and
    // 51 is refused. INT32_MIN makes the first row refuse even a price of 0.
    constexpr Limit Limits[] = {
        {8, INT32_MIN, config::MessageType::KidIapLimit8},
        {16, 50, config::MessageType::KidIapLimit16},
        {18, 100, config::MessageType::KidIapLimit18},
    };
    const int32_t age = Age();
    // Must come before the table, where an unknown age of 0 would match the first row.
    if (IsAdult()) return std::nullopt;
    for (const Limit& limit : Limits)
        if (age < limit.belowAge) return price > limit.price ? std::optional(limit.refusal) : std::nullopt;
    return std::nullopt;
}

void KidGameLimit::RegisterKidGameLimit() {
    const DateTimeWithZone now = TimeUtility::ToLocalDateTime(TimeUtility::GetGameTime());
    const DateTimeWithZone end(now.Year(), now.Month(), now.Day(), LimitEndHour);
    const double left = static_cast<double>(end.Timestamp() - now.Timestamp()) / 60;
    GAME_LOG_T(KidAlertTag, "注册未成年用户踢下线事件, 当前时间: {0}, 剩余游玩时间: {1}分钟", now, left);

    DateTimeWithZone next = end.AddMinutes(-WarningMinutes);
    // At 20:30 this is skipped and the next call is at 20:55. At 20:57:30 the box shows 3, and the
    // next call is at 20:58. After nine, left is negative and shown as 0.
    if (left <= WarningMinutes) {
        MessageBoxView::Show(config::MessageType::KidOnlineTimer, {}, {},
                             static_cast<int32_t>(std::floor(std::max(left, 0.0) + 0.5)));
        next = now.AddSeconds(-now.Second()).AddMinutes(1);
    }
    GAME_LOG_T(KidAlertTag, "提示弹窗时间: {0}", next);
    // From 20:59 on, the call at the next full minute logs out instead of warning again.
    const bool isLast = left <= 1;
    next_ = TimeEventController::At(next.Timestamp(), [this, isLast] {
        if (isLast)
            OnKickOutByKidLimit();
        else
            RegisterKidGameLimit();
    });
}

void KidGameLimit::OnKickOutByKidLimit() {
    PlayerController& player = PlayerController::Instance();
    GAME_LOG_T(KidAlertTag, "踢下线, IsRestart: {0}", player.IsRestart);
    PlatformUtil::Instance().Logout();
    player.LogoutUser();
    if (!player.IsRestart) Restart();
}

} // namespace client
