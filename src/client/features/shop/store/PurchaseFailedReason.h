// Why a commodity can't be bought.
#pragma once

#include "base/Enum.h"

namespace client {

// As the result of Purchase, None means that the purchase was started. Inside a Purchasability it
// can also come with a refusal, so test IsAllowed there.
enum class PurchaseFailedReason : int32_t {
    None,
    UnSatisfyCondition,
    CannotAfford,
    Received,
    Purchased,
    CannotGetPrice,
    NotExist,
    ReachMaxPay,
    UnKnownError,
    WeaponBagFull,
    EquipBagFull,
    SkillStoneBagFull,
    CommodityNotExist,
    InAdvertisingCD,
    RetinueBagFull,
};
// The names are listed a second time here, so a new reason goes into both lists.
BASE_ENUM(PurchaseFailedReason, None, UnSatisfyCondition, CannotAfford, Received, Purchased, CannotGetPrice, NotExist,
          ReachMaxPay, UnKnownError, WeaponBagFull, EquipBagFull, SkillStoneBagFull, CommodityNotExist, InAdvertisingCD,
          RetinueBagFull)

} // namespace client
