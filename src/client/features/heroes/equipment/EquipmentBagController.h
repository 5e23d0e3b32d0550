// The equipment that the player owns, and the state of the bag screen between its openings.
#pragma once

#include "client/features/heroes/equipment/EquipModel.h"
#include "framework/mvc/BaseController.h"

#include <functional>
#include <map>
#include <optional>
#include <string>

namespace framework {
class UIBase;
}

namespace client {

class HeroData;

enum class EquipSort : int32_t { StrengthenLevel, Quality, Attribute };

// A filter or sort order of the bag screen.
struct EquipmentSift {
    enum class Kind : int32_t { All, StrengthenLevel, Quality, Dynamic };

    int32_t SuitID = 0;
    config::Attribute Attribute{};
    std::string Content;
    Kind SiftType = Kind::All;

    bool operator==(const EquipmentSift&) const = default;
};

struct EquipmentChangeAction {
    int32_t HeroID = 0;
    bool Detach = false;
    config::EquipType Position{};
    Ref<client::EquipData> EquipData;
};

class EquipmentBagController final : public BaseController<EquipmentBagController> {
public:
    using Pieces = EquipModel::Pieces;
    static constexpr int32_t NoRegion = -1;

    std::optional<EquipmentSift> CurrentSuitSift;
    std::optional<EquipmentSift> CurrentSortSift;
    // The wear changes that the hero screen has yet to animate; the screen empties the list.
    std::vector<EquipmentChangeAction> ChangeActions;

    bool IsBagFull() const;
    int32_t GetOwnEquipCount() const { return model_->GetOwnEquipDic().Count(); }
    bool AddEquip(EquipData* equip, config::ItemChangeReason reason) { return model_->AddEquip(equip, reason); }
    void RemoveEquip(const EquipData& equip, config::ItemChangeReason reason) { model_->RemoveEquip(equip, reason); }

    Maybe<EquipData> GetOwnEquipByUid(int64_t uid) const { return model_->GetOwnEquip(uid); }
    bool ContainsEquip(const EquipData& equip) const { return GetOwnEquipByUid(equip.UniqueID) != nullptr; }
    Pieces GetOwnAllEquip(const std::function<bool(const EquipData&)>& match = {}) const;
    Pieces GetOwnAllEquipByEquipType(config::EquipType type) const;
    const EquipModel::MaterialOrder& GetPiecesInMaterialOrder(config::EquipType type) const {
        return model_->GetPiecesOfType(type);
    }
    // The pieces that the hero could put on, including those that other heroes wear.
    Pieces GetSpecifiedTypeOfEquipmentStuff(int32_t heroID, config::EquipType type) const;
    Pieces GetSpecifiedTypeOfEquipmentStuff(config::EquipType type, int32_t suitID, int32_t heroID) const;
    bool HasNew() const;
    bool HasEquipByType(config::EquipType type) const { return !model_->GetPiecesOfType(type).empty(); }
    bool HasFreeEquipByType(config::EquipType type) const;

    std::optional<int32_t> GetWearerID(const EquipData& equip) const { return model_->GetWearerID(equip); }
    bool EquipIsWear(const EquipData& equip, int32_t heroID) const {
        return model_->GetWearEquip(heroID, equip.PartType).Get() == &equip;
    }
    bool EquipIsWearByType(config::EquipType type, int32_t heroID) const {
        return model_->GetWearEquip(heroID, type) != nullptr;
    }

    // Best first. `attribute` is for EquipSort::Attribute.
    static Pieces SortEquip(EquipSort sort, const Pieces& equips, config::Attribute attribute = {});
    // The bag view, or null unless it is open.
    static Maybe<UIBase> EquipmentBagViewShowing();

    // --- regions: the groups of slots that suits are made for

    // 1 for helmet, chest, pants and shoulder; 2 for gloves and boots.
    static int32_t GetEquipmentRegion(config::EquipType type);
    // By hero: one suit fills the whole region. Filled by the two calls below.
    std::map<int32_t, bool> RegionOneIsCollected;
    std::map<int32_t, bool> RegionTwoIsCollected;
    void InitEquipmentSuitEffect();
    void AddEquipmentSuitEffect(const HeroData& heroData);

    // --- counts for the log how many pieces are looked at during one visit

    void TrackOpenEquipBag(int32_t /*heroID*/) { viewBagEquipmentTimes_ = viewBagEquipmentTimes_.value_or(0); }
    void AddViewBagEquipmentTimes();
    void TrackLeaveEquipBag() { viewBagEquipmentTimes_.reset(); }

private:
    void OnModuleInitialize() override { model_ = GetModel<EquipModel>(); }
    void OnModuleUninitialize() override;
    bool IsRegionCollected(int32_t heroID, int32_t region) const;

    Ref<EquipModel> model_ = Make<EquipModel>();
    std::optional<int32_t> viewBagEquipmentTimes_; // set during a visit
};

} // namespace client
