// Counters of a run, and text snapshots of them for five moments. The owner sets the counters and sends the snapshots.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace client {

struct BattleInsideRecord {
    using Snapshot = std::vector<std::pair<std::string_view, std::string>>;

    Snapshot GetBasicRecord() const;
    Snapshot GetRecordOnRoomLoaded() const;
    Snapshot GetRecordOnQuit() const;
    Snapshot GetRecordOnRoomCleaned() const;
    Snapshot GetRecordOnTriggerShop() const;
    Snapshot GetRecordOnShoppingFinished() const;

    int32_t TimesForCreateLevel = 0;
    int32_t CurrentStage = 0;
    int32_t CurrentRoomID = 0;
    int32_t MainWeaponID = 0;
    int32_t MainWeaponSource = 0;
    int32_t MagicWeaponID = 0;
    int32_t MagicWeaponSource = 0;
    int32_t TechWeaponID = 0;
    int32_t TechWeaponSource = 0;
    int32_t GiveUpWay = 0;
    float RoomFightTime = 0; // times are in seconds
    int32_t TimesForUseMagic = 0;
    int32_t TimesForUseTech = 0;
    int32_t TimesForAvoid = 0;
    float HangOutShopTime = 0;
    float ShoppingTime = 0;
    int32_t BuyRelicID = 0;
    int32_t Abandon1RelicID = 0;
    int32_t Abandon2RelicID = 0;
    int32_t TimesForHeal = 0;
    int32_t TimesForPause = 0;
};

} // namespace client
