// Morphing: what can be morphed, the requests that morph an item, and the exchange of morph materials.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/services/Requests.h"
#include "config/enums/SkillStoneType.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/BaseModel.h"

#include <optional>
#include <vector>

namespace client {

class Fodder;
class IMorphable;

// What a morph material is spent on.
enum class MorphGoodsType : int32_t { Weapon, Smash, Special, Amulet };
inline constexpr MorphGoodsType AllMorphGoodsTypes[] = {MorphGoodsType::Weapon, MorphGoodsType::Smash,
                                                        MorphGoodsType::Special, MorphGoodsType::Amulet};

// The filter of the morph bag: everything, or one MorphGoodsType.
enum class FilterPart : int32_t { All, Weapon, Smash, Special, Amulet };
BASE_ENUM(FilterPart, All, Weapon, Smash, Special, Amulet)

// The feature keeps no state of its own: items know their morph level.
class MorphModel final : public BaseModel {
public:
    void Reset() override {}
};

class MorphController final : public BaseController<MorphController> {
public:
    bool IsUnlock() const;

    // The items of one part that can go on morphing and whose material is held, then the stocks of those materials.
    StuffData::Stuffs GetStuffsByFilterPart(FilterPart part) const;
    // In the order of the tables. None for a kind that can't morph.
    static std::vector<int32_t> GetMaterials(MorphGoodsType type);
    // The first kind whose morphs cost the fodder.
    static std::optional<MorphGoodsType> GetMorphGoodsType(int32_t fodderID);

    // Returns false and shows a tip if the item can't be morphed.
    static bool CheckMorphValid(const IMorphable& stuff);
    // Returns the owned item one morph level higher, or null if that was refused. Check first.
    Task<Ref<IMorphable>> RequestMorph(const IMorphable& stuff);

    // Turns the inputs into one unit of another material and shows it. Returns false if the server refuses.
    Task<bool> RequestFodderConversion(int32_t toID, const std::vector<Ref<Fodder>>& inputs);

private:
    void OnModuleUninitialize() override { requests_.Cancel(); }
    template <protocol::MessageID Id, class Find>
    Task<Ref<IMorphable>> Request(int64_t uid, Find find, std::string_view refusal, std::string_view failure);

    Requests requests_;
};

} // namespace client
