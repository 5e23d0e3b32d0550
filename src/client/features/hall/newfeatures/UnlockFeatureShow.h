// How the opening of one feature is announced: a window presents its icon, the icon flies to the feature's place in
// the hall, and that place reveals itself. All shows are rows of one table.
#pragma once

#include "client/features/hall/newfeatures/UnlockFeature.h"
#include "client/services/shows/ShowEnd.h"
#include "config/enums/UniversalUnlockType.h"
#include "platform/math/Vector2.h"

#include <functional>
#include <string>
#include <vector>

namespace config {
struct UniversalUnlockDefine;
}

namespace client {

class HallView;

struct UnlockFeatureShow {
    UnlockFeature Feature;
    config::UniversalUnlockType UniversalType;
    int32_t FirstTimeIndex;          // the key of its mark on the server; chapters have keys of their own
    std::string_view EntryName = {}; // of the hall entry that stays hidden until the show has played
    int32_t Priority = 10;           // smaller plays first
    bool IsAlone = false;            // never shares a window with other new features

    std::function<bool()> GetUnlockState;
    // Asked only while the hall is on top.
    std::function<bool(const HallView&)> CanPlayIn;
    // Where the icon flies, in units of the UI root.
    std::function<Vector2(const HallView&)> Target;
    // Appended to the name of the configured icon.
    std::function<std::string()> IconSuffix = {};

    std::function<void()> Before = {};
    // Opens the windows. Unset: NewFeatureUnlockMain.
    std::function<void(const UnlockFeatureShow&, ShowEnd)> Present = {};
    // Runs once the show counts as played.
    std::function<void()> After = {};

    static const std::vector<UnlockFeatureShow>& All();

    bool IsChapter() const { return UniversalType == config::UniversalUnlockType::ChapterSelectorEntry; }
    Maybe<const config::UniversalUnlockDefine> Define() const;
    bool CanPlayShow() const;
    void PlayShow(ShowEnd onPlayEnd) const;
    // Zero without a hall.
    Vector2 GetPosition() const;
    std::string GetUniversalUnlockIcon() const;
};

} // namespace client
