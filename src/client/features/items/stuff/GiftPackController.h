// The gift packs that the player holds, and opening them. The server decides what comes out.
#pragma once

#include "base/OrderedMap.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/BaseModel.h"

#include <vector>

namespace protocol {
struct GiftPackData;
}

namespace client {

class GiftPackModel final : public BaseModel {
public:
    // Creates the pack with a count of 0 on first use. Null for an id without a table row.
    Maybe<GiftPack> GetGiftPack(int32_t id);
    // Never falls below 0.
    void Add(int32_t id, int32_t num);
    // The packs that the player owns.
    std::vector<Ref<GiftPack>> GetAllGiftPacks() const;
    void Reset() override { giftPacks_.clear(); }

private:
    OrderedMap<int32_t, Ref<GiftPack>> giftPacks_;
};

class GiftPackController final : public BaseController<GiftPackController> {
public:
    // Also opens the packs that open by themselves.
    void InitByGiftPackData(const protocol::GiftPackData& data);

    Maybe<GiftPack> GetGiftPack(int32_t id) const { return model_->GetGiftPack(id); }
    std::vector<Ref<GiftPack>> GetAllGiftPacks() const { return model_->GetAllGiftPacks(); }
    int32_t GetCountBy(int32_t id) const;
    void Add(int32_t id, int32_t num) { model_->Add(id, num); }
    void Remove(int32_t id, int32_t num);

    // `picks` counts what is taken of each of the pack's choices. The callback runs on success only, once the window
    // with the contents has closed.
    void RequestUseGiftPack(int32_t id, int32_t num, const std::vector<int32_t>& picks = {}, Action callback = {},
                            bool showRewards = true);

private:
    void OnModuleInitialize() override { model_ = GetModel<GiftPackModel>(); }
    void OnModuleUninitialize() override { requests_.Cancel(); }

    Ref<GiftPackModel> model_ = Make<GiftPackModel>();
    Requests requests_;
};

} // namespace client
