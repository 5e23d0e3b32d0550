// The table by goods type: how items of each type are made, stored, counted and spent. The factory, the repertory, the
// grant service and the bag all go through it. A feature fills in its type in its own source file:
//
//   STUFF_KIND(Retinue, .Make = &MakeStuff<RetinuePreviewData>,
//              .Store = [](StuffData& stuff, config::ItemChangeReason reason, const ItemChangeArgs&) { ... })
//
// Every hook is optional. Several files may fill different hooks of one type.
#pragma once

#include "base/Logger.h"
#include "client/Names.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/stuff/StuffData.h"

namespace protocol {
struct Stuff;
}

namespace client {

struct StuffKind {
    // An item from the tables alone. For unique items this is a preview, which can't be granted.
    Ref<StuffData> (*Make)(int32_t id) = nullptr;
    // The unique item that a message describes, or null if the message has no record of it.
    Ref<StuffData> (*FromMessage)(const protocol::Stuff& stuff) = nullptr;
    // A copy that keeps more than type and id. Null falls back to Make.
    Ref<StuffData> (*Copy)(const StuffData& origin) = nullptr;
    // Puts a granted item into its store. Returns false if the store refuses it.
    bool (*Store)(StuffData& stuff, config::ItemChangeReason reason, const ItemChangeArgs& args) = nullptr;
    // Whether this edition of the app has the item. Null: always.
    bool (*IsInChannel)(int32_t id) = nullptr;

    // Amounts that prices are paid in.
    int32_t (*Count)(int32_t id) = nullptr;
    bool (*IsEnough)(int32_t id, int64_t num) = nullptr;
    void (*Spend)(int32_t id, int32_t num, config::ItemChangeReason reason, const ItemChangeArgs& args) = nullptr;

    // Unique items.
    bool (*Holds)(const StuffData& stuff) = nullptr;
    bool (*IsBagFull)() = nullptr;
};

namespace StuffKinds {
// A type that nobody registered has no hooks.
const StuffKind& Of(config::GoodsType type);
// Plain amounts, which may be added together.
bool IsMergeable(config::GoodsType type);
// For STUFF_KIND. Filling one hook twice ends the program at start-up.
bool Add(config::GoodsType type, const StuffKind& hooks);
} // namespace StuffKinds

template <class T>
Ref<StuffData> MakeStuff(int32_t id) {
    return Make<T>(id);
}

// For Store hooks: a granted unique item as its owned class. Logs and returns null for a preview.
template <class Owned>
Owned* AsOwnedStuff(StuffData& stuff) {
    auto* owned = dynamic_cast<Owned*>(&stuff);
    if (!owned) GAME_ERROR("A preview can't be granted: {0} {1}", stuff.Type, stuff.ID);
    return owned;
}

} // namespace client

#define STUFF_KIND_NAME(type, line) type##_kind_is_registered_##line
#define STUFF_KIND_AT(type, line, ...) \
    [[maybe_unused]] static const bool STUFF_KIND_NAME(type, line) = \
        ::client::StuffKinds::Add(::config::GoodsType::type, ::client::StuffKind{__VA_ARGS__});
#define STUFF_KIND(type, ...) STUFF_KIND_AT(type, __COUNTER__, __VA_ARGS__)
