/*
 * Declares the events of the drops. DropShows listens to CreateDrop, DestroyDrop and
 * GatherAllDroped, and a DropObject raises DestroyDrop once none of its pieces is pending.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace battle {
enum class TrophySwitchType : int32_t;
}
namespace client {
class DropObject;
// Only declared here: code that fills or reads a description needs CreateDropDesc.h as well.
struct CreateDropDesc;
} // namespace client
namespace config {
enum class GoodsType : int32_t;
enum class Token : int32_t;
} // namespace config
namespace engine {
class ITransformInfo;
}

namespace framework::EventDef {
inline constexpr Event<config::GoodsType, client::CreateDropDesc> CreateDrop{"CreateDrop"};
inline constexpr Event<client::DropObject*> DestroyDrop{"DestroyDrop"};
inline constexpr Event<engine::ITransformInfo*, bool> GatherAllDroped{"GatherAllDroped"};
inline constexpr Event<battle::TrophySwitchType> ShowTrophyUI{"ShowTrophyUI"};
inline constexpr Event<config::Token, int32_t, int32_t> AdventureTokenChanged{"AdventureTokenChanged"};
} // namespace framework::EventDef
