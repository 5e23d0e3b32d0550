// The weapons and skill stones that the player wishes for in the draws.
//
//   wishes.GetWishDataListByID(id)[0].Set(GoodsType::Weapon, weaponID);
//   wishes.RequestSetWishSlots(id, Bind<&WishView::CloseSelf>(this));
#pragma once

#include "base/Delegate.h"
#include "base/OrderedMap.h"
#include "client/features/shop/wishes/WishModel.h"
#include "framework/mvc/BaseController.h"

#include <memory>

namespace protocol {
struct Wish;
struct WishGoods;
} // namespace protocol

namespace client {

class Requests;

class WishController final : public BaseController<WishController> {
public:
    WishController();
    ~WishController() override;

    // The list to edit before saving. An unknown wish has no slots. Valid until the next logout.
    std::vector<WishData>& GetWishDataListByID(int32_t id);
    // True when any slot is filled.
    bool HasRedDot(int32_t wishID);
    // Wishes that the map lacks become empty.
    void RefreshWishData(const OrderedMap<int32_t, protocol::Wish>& wishes);
    // Saves the edited list. If the server refuses, the list goes back to its last confirmed state and the callback
    // doesn't run.
    void RequestSetWishSlots(int32_t id, Action cb = {});

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void Confirm(int32_t id, std::vector<WishData> slots);
    void Receive(int32_t id, const std::vector<protocol::WishGoods>& goods);

    Maybe<WishModel> model_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
