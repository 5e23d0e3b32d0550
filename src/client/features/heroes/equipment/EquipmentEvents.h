/*
 * Names the event and the UI commands through which equipment code and screens talk without
 * knowing each other. The template arguments fix what a sender must pass and a listener receives.
 * EquipmentController sends the lock, wear change and bag closing commands after it has applied
 * the server's reply.
 */
#pragma once

#include "base/Object.h"
#include "framework/event/Event.h"

#include <cstdint>

namespace client {
class EquipData;
class StuffData;
} // namespace client
namespace config {
// The underlying type must match the full definition of the enum, or the two declarations
// conflict.
enum class EquipType : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<> OnHeroEquipChanged{"HeroDef.OnHeroEquipChanged"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<config::EquipType> RefreshEquipmentBag{"UICMD.RefreshEquipmentBag"};
inline constexpr Command<> RefreshEquipmentBagBySiftPopup{"UICMD.RefreshEquipmentBagBySiftPopup"};
inline constexpr Command<> ClearEquipmentSelectionsAll{"UICMD.ClearEquipmentSelectionsAll"};
inline constexpr Command<bool> RestoreSiftSelections{"UICMD.RestoreSiftSelections"};
inline constexpr Command<> RefreshEquipStrengthenInfo{"UICMD.RefreshEquipStrengthenInfo"};
// Carries the piece that was passed to the lock request, with its flag already updated.
inline constexpr Command<base::Ref<client::EquipData>> OnEquipmentLock{"UICMD.OnEquipmentLock"};
inline constexpr Command<base::Ref<client::StuffData>> EquipStrengthenShowInfoPopup{
    "UICMD.EquipStrengthenShowInfoPopup"};
inline constexpr Command<> EquipStrengthenCloseAllPopup{"UICMD.EquipStrengthenCloseAllPopup"};
// Hero, piece put on, piece taken off. The second is empty after a removal, the third if the slot
// was empty before.
inline constexpr Command<int32_t, base::Ref<client::EquipData>, base::Ref<client::EquipData>> OnHeroEquipmentChanged{
    "UICMD.OnHeroEquipmentChanged"};
inline constexpr Command<base::Ref<client::EquipData>> ShowEquipmentPopupInEquipmentBag{
    "UICMD.ShowEquipmentPopupInEquipmentBag"};
inline constexpr Command<> CloseEquipmentPopupInEquipmentBag{"UICMD.CloseEquipmentPopupInEquipmentBag"};
inline constexpr Command<base::Ref<client::EquipData>, bool> RefreshEquipmentPopupInEquipmentBag{
    "UICMD.RefreshEquipmentPopupInEquipmentBag"};
inline constexpr Command<> ClearEquipmentBagSelecte{"UICMD.ClearEquipmentBagSelecte"};
inline constexpr Command<> CloseEquipmentBagView{"UICMD.CloseEquipmentBagView"};
inline constexpr Command<> OnCloseEquipmentSuitView{"UICMD.OnCloseEquipmentSuitView"};
} // namespace framework::UICMD
