// The features whose opening the hall announces once (NewFeatureUnlockController.h).
#pragma once

#include "base/Enum.h"

#include <cstdint>

namespace client {

// Each value names one row of the show table and is the key callers use to ask about that show.
// The order here does not decide which show plays first; that comes from the rows' Priority and
// their order in the table.
enum class UnlockFeature : int32_t {
    Shop,
    HeroPage,
    ChallengePage,
    PublicTalent,
    Territory,
    Achievement,
    AfkEntry,
    ArtifactRepair,
    HeroAwaken,
    GachaEquip,
    AdventureLvEntry,
    BtnWish,
    Chapter_1_2,
    Chapter_2_1,
    Chapter_2_2,
    Chapter_3_1,
    Chapter_3_2,
    FirstCharge,
    Friend,
    Knapsack,
    PackageShop,
    ChallengeActivity,
    ChallengeActivity2,
    TurntableLottery,
    WeekSignActivity,
    LoopDailySign,
};
// Repeats the enumerators by hand, so a new value has to be added here too.
BASE_ENUM(UnlockFeature, Shop, HeroPage, ChallengePage, PublicTalent, Territory, Achievement, AfkEntry, ArtifactRepair,
          HeroAwaken, GachaEquip, AdventureLvEntry, BtnWish, Chapter_1_2, Chapter_2_1, Chapter_2_2, Chapter_3_1,
          Chapter_3_2, FirstCharge, Friend, Knapsack, PackageShop, ChallengeActivity, ChallengeActivity2,
          TurntableLottery, WeekSignActivity, LoopDailySign)

} // namespace client
