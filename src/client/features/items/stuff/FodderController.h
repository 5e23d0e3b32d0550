// The player's stock of upgrade materials.
#pragma once

#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/ItemChange.h"
#include "framework/mvc/BaseController.h"

namespace protocol {
struct FodderData;
}

namespace client {

class FodderModel;

class FodderController final : public BaseController<FodderController> {
public:
    void InitByFodderData(const protocol::FodderData& fodderData);

    // The store's own entry, whose Num is the count held. Null for an id without a table row.
    Maybe<Fodder> GetFodderBy(int32_t id) const;
    // 0 for an id without a table row.
    int32_t GetCount(int32_t id) const;
    bool IsEnough(int32_t fodderId, int64_t num) const;
    std::vector<Ref<Fodder>> GetFodders() const;
    // The count of the material that equipment upgrades cost first.
    int32_t GetFirstUpgradeCostFodderCount() const;

    // A negative addition takes, without checking the count.
    void Add(int32_t id, int32_t addition, config::ItemChangeReason reason, const ItemChangeArgs& args = {});
    // Changes nothing and returns false unless there is enough.
    bool Cost(int32_t fodderId, int32_t num, config::ItemChangeReason reason, const ItemChangeArgs& args = {});

private:
    void OnModuleInitialize() override;

    Maybe<FodderModel> fodderModel_;
};

} // namespace client
