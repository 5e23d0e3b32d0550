/*
 * Translates frame times between stored numbers and editor text, and defines the order of frames.
 * Negative whole numbers from -1 to -4 stand for events, and GetOccasion is what tells them from
 * real times for both tasks.
 */
#include "battle/sparks/SparkUtility.h"

#include "base/ParseNumber.h"
#include "base/Trimmed.h"

#include <cmath>

namespace battle {

namespace {

// The index is the value of Occasion, so both must be kept in the same order.
constexpr std::string_view Flags[] = {"", "_END_", "_HIT_", "_BLOCK_", "_BROKEN_SHIELD_"}; // by event

// Rounds halves to even.
float RoundToHundredths(float number) {
    const double hundredths = static_cast<double>(number) * 100;
    const double below = std::floor(hundredths);
    const double rest = hundredths - below;
    const bool isOdd = below / 2 != std::floor(below / 2);
    return static_cast<float>((below + (rest > 0.5 || (rest == 0.5 && isOdd))) / 100);
}

} // namespace

std::string SparkUtility::Time2Flag(FP time, float animSpeed) {
    const Occasion occasion = GetOccasion(time);
    if (occasion != Occasion::Timeline) return std::string(Flags[static_cast<size_t>(occasion)]);
    return ToText(time / animSpeed);
}

// Event names must match exactly and ignore the speed. Other text is trimmed and scaled: "0.25" at
// speed 2 is stored as 0.5.
float SparkUtility::Flag2Time(std::string_view text, float animSpeed) {
    for (size_t i = 1; i < std::size(Flags); i++)
        if (text == Flags[i]) return -static_cast<float>(i);
    const auto time = base::ParseNumber<float>(base::Trimmed(text));
    return time ? RoundToHundredths((FP(*time) * FP(animSpeed)).ToFloat()) : 0;
}

// Compares exactly, so -1.5 or -5 counts as a timeline time.
Occasion SparkUtility::GetOccasion(FP time) {
    for (const Occasion occasion : {Occasion::End, Occasion::Hit, Occasion::Block, Occasion::BrokenShield})
        if (time == -static_cast<int32_t>(occasion)) return occasion;
    return Occasion::Timeline;
}

int32_t SparkUtility::SortAmongFrames(const FrameData& a, const FrameData& b) {
    const Occasion first = GetOccasion(a.BeginTime());
    const Occasion second = GetOccasion(b.BeginTime());
    // An end frame against a hit frame gives 1, a hit frame against a timeline frame 0.
    if (first != second) return (first == Occasion::End) - (second == Occasion::End);
    if (first != Occasion::Timeline) return 0;
    return (a.BeginTime() > b.BeginTime()) - (a.BeginTime() < b.BeginTime());
}

} // namespace battle
