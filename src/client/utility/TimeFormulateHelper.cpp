/*
 * Splits seconds into days, hours, minutes and seconds with Span and joins the parts that a format
 * wants with localized unit words. With and WithTwoDigits write one part, and Two joins two of
 * them. Divisions truncate, so a remainder that a format doesn't show is lost, except where
 * TimeFormulate5 and TimeFormulate6 round up. Formats that use Separator have a space between the
 * parts, but not in Chinese.
 */
#include "client/utility/TimeFormulateHelper.h"

#include "client/services/LocalizationHelper.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeController.h"

namespace client::TimeFormulateHelper {

namespace {

using base::Format;

// The values are text ids that count up from 158, so Second is 162. A unit inserted in between
// would shift the ids after it.
enum class Unit : int32_t { Day = 158, Days, Hour, Minute, Second }; // their texts

std::string Word(Unit unit) {
    return framework::LocalizedStr(static_cast<int32_t>(unit));
}

std::string With(int64_t number, Unit unit) {
    // Days are the one unit with a plural text; "2 h" and "1 h" share a word.
    if (unit == Unit::Day && number > 1) unit = Unit::Days;
    return Format("{0:D}{1}", number, Word(unit));
}

std::string WithTwoDigits(int64_t number, Unit unit) {
    return Format("{0:00}{1}", number, Word(unit));
}

// Leaves out the second part if it is zero.
std::string Two(int64_t large, Unit unit, int64_t small, Unit smallUnit, std::string_view separator) {
    std::string text = With(large, unit);
    // A negative second part is left out as well.
    if (small > 0) text.append(separator) += With(small, smallUnit);
    return text;
}

std::string_view Separator() {
    return LocalizationHelper::IsChinese(framework::LocalizationManager::Instance().CurLanguage()) ? "" : " ";
}

// All fields are negative for a negative duration.
struct Span {
    // 90061 seconds give totals of 1 day, 25 hours and 1501 minutes, and the parts 1 hour, 1
    // minute and 1 second.
    explicit Span(int64_t seconds)
        : totalDays(seconds / 86400),
          totalHours(seconds / 3600),
          totalMinutes(seconds / 60),
          hours(totalHours % 24),
          minutes(totalMinutes % 60),
          seconds(seconds % 60) {}
    // The totals must stay declared before the parts: members are initialized in this order, and
    // hours and minutes are computed from totals.
    int64_t totalDays;
    int64_t totalHours;
    int64_t totalMinutes;
    int64_t hours;
    int64_t minutes;
    int64_t seconds;
};

} // namespace

std::string TimeFormulate(int64_t seconds) {
    const Span span(seconds);
    // From an hour on the seconds are dropped: 3605 gives just "1 h".
    if (span.totalHours >= 1) return Two(span.totalHours, Unit::Hour, span.minutes, Unit::Minute, Separator());
    if (span.minutes > 0) return Two(span.minutes, Unit::Minute, span.seconds, Unit::Second, Separator());
    return With(span.seconds, Unit::Second);
}

std::string TimeFormulateToMinutes(int64_t seconds) {
    return With(Span(seconds).totalMinutes, Unit::Minute);
}

std::string TimeFormulate1(int64_t seconds) {
    const Span span(seconds);
    // Minutes aren't shown from a day on: 86520 seconds give "1 day", though two minutes are left.
    if (span.totalDays >= 1) return Two(span.totalDays, Unit::Day, span.hours, Unit::Hour, Separator());
    return TimeFormulate(seconds);
}

std::string TimeFormulate2(int64_t seconds) {
    const Span span(seconds);
    return Format("{0:00}:{1:00}:{2:00}", span.totalHours, span.minutes, span.seconds);
}

std::string TimeFormulate3(int64_t seconds) {
    const Span span(seconds);
    if (span.totalHours < 1)
        return span.minutes > 0 ? Two(span.minutes, Unit::Minute, span.seconds, Unit::Second, "")
                                : With(span.seconds, Unit::Second);
    // Without seconds, zero minutes vanish too: 7200 gives "2h". With seconds they stay, so that
    // 3605 doesn't read as hours followed directly by seconds.
    if (span.seconds < 1) return Two(span.totalHours, Unit::Hour, span.minutes, Unit::Minute, "");
    return With(span.totalHours, Unit::Hour) + With(span.minutes, Unit::Minute) + With(span.seconds, Unit::Second);
}

std::string TimeFormulate4(int64_t seconds) {
    const Span span(seconds);
    // Zero parts are kept here: 62 seconds give "01min02s", and 3600 give "01h00min".
    if (span.totalHours < 1)
        return WithTwoDigits(span.minutes, Unit::Minute) + WithTwoDigits(span.seconds, Unit::Second);
    return WithTwoDigits(span.totalHours, Unit::Hour) + WithTwoDigits(span.minutes, Unit::Minute);
}

std::string TimeFormulate5(int64_t seconds) {
    const Span span(seconds);
    if (span.totalHours > 23) {
        // Any started hour counts as a whole one: 93660 seconds are 26 hours and a minute, so 27
        // hours, which gives "1day3h".
        const int64_t hours = span.totalHours + (span.minutes > 0 || span.seconds > 0);
        // The unit's word is chosen from the duration before rounding up.
        std::string text = Format("{0}{1}", hours / 24, Word(span.totalDays > 1 ? Unit::Days : Unit::Day));
        return hours % 24 ? text + With(hours % 24, Unit::Hour) : text;
    }
    if (span.totalHours < 1) return Two(span.minutes, Unit::Minute, span.seconds, Unit::Second, "");
    return Two(span.totalHours, Unit::Hour, span.minutes > 1 ? span.minutes : 0, Unit::Minute, "");
}

std::string TimeFormulate6(int64_t seconds) {
    // Adding a whole minute and letting Span cut off the rest rounds up: 61 becomes 121 and gives
    // 2 minutes, while 120 stays as it is.
    const Span span(seconds % 60 > 0 ? seconds + 60 : seconds);
    return WithTwoDigits(span.totalHours, Unit::Hour) + WithTwoDigits(span.minutes, Unit::Minute);
}

std::string TimeFormulate7(int64_t timestamp) {
    // The argument is a point in time, unlike in the other functions, so the result depends on
    // when it is called.
    const Span span(timestamp - framework::TimeController::Instance().GetGameTime());
    return Format("{0}:{1}:0", span.totalMinutes, span.seconds);
}

std::string TimeFormulateDayAndHour(int64_t seconds) {
    const int64_t days = seconds / 86400 - (seconds % 86400 < 0); // rounded down, also below zero
    // As the days are rounded down, this stays within 0 to 23: -3600 seconds are day -1 and hour
    // 23.
    const int64_t hours = (seconds - days * 86400) / 3600;
    if (days < 1) return With(hours, Unit::Hour);
    // Zero hours are written here, as Two isn't used: 86400 gives one day and "0h".
    return With(days, Unit::Day) + With(hours, Unit::Hour);
}

} // namespace client::TimeFormulateHelper
