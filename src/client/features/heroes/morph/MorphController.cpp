/*
 * Collects what the morph bag can offer, maps materials to the kinds of item they serve, and sends
 * the morph and conversion requests. A morph is meant to pass CheckMorphValid, which shows the
 * tips, and then RequestMorph, which tests CanMorph again before asking the server. Stock and
 * levels change in the apply callbacks, after a successful reply. The items carry their own level,
 * so nothing about it is kept here.
 */
#include "client/features/heroes/morph/MorphController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/morph/MorphEvents.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/services/AskAndApply.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/MorphDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>
#include <set>

namespace client {

CONTROLLER(MorphController)
MODEL(MorphModel)

using config::ItemChangeReason;
using config::MessageType;
using protocol::MessageID;

namespace {

// Keeps items that are unlocked and still below their highest level. Whether the ascension opens
// the next level isn't asked, so a listed item may still be turned down by CheckMorphValid.
template <class Items>
void AppendMorphable(StuffData::Stuffs& stuffs, const Items& items) {
    for (const auto& item : items)
        if (item->UnlockMorph() && !item->MorphData().IsMorphLvMax()) stuffs.push_back(item);
}

} // namespace

bool MorphController::IsUnlock() const {
    return LockGate::Of(Feature::Morph).IsOpen();
}

StuffData::Stuffs MorphController::GetStuffsByFilterPart(FilterPart part) const {
    StuffData::Stuffs found;
    if (part == FilterPart::Weapon) {
        AppendMorphable(found, WeaponController::Instance().GetWeapons());
    } else if (part == FilterPart::Smash || part == FilterPart::Special || part == FilterPart::Amulet) {
        // Smash, Special and Amulet are 2, 3 and 4 and become stone types 0, 1 and 2, so both
        // enums must keep the same order.
        const auto type =
            static_cast<config::SkillStoneType>(static_cast<int>(part) - static_cast<int>(FilterPart::Smash));
        AppendMorphable(found, SkillStoneController::Instance().GetSkillStonesByType(type));
    } else {
        // FilterPart::All ends here too and gives an empty result; a caller that wants everything
        // asks part by part.
        GAME_ERROR("未处理类型: {0}", part);
    }

    StuffData::Stuffs materials;
    std::set<int32_t> known;
    const auto lacksMaterial = [&](const Ref<StuffData>& item) {
        // The row can't be null: without one an item counts as being at its highest level, and
        // AppendMorphable has left it out.
        const int32_t id = static_cast<const IMorphable&>(*item).MorphData().MorphDefine()->GrowCostFodderID;
        // Several items can share a material, so a stock already found is neither looked up nor
        // added again.
        if (known.contains(id)) return false;
        const Ref<Fodder> stock = FodderController::Instance().GetFodderBy(id).Get();
        if (!stock || stock->Num < 1) return true;
        known.insert(id);
        materials.push_back(stock);
        return false;
    };
    std::vector<bool> isDropped(found.size());
    // Walking from the back puts the material of the last kept item first in materials. The marks
    // let the next loop keep the items in their own order.
    for (size_t i = found.size(); i-- > 0;) isDropped[i] = lacksMaterial(found[i]);
    StuffData::Stuffs stuffs;
    for (size_t i = 0; i < found.size(); i++)
        if (!isDropped[i]) stuffs.push_back(std::move(found[i]));
    stuffs.insert(stuffs.end(), materials.begin(), materials.end());
    return stuffs;
}

std::vector<int32_t> MorphController::GetMaterials(MorphGoodsType type) {
    std::vector<int32_t> materials;
    const auto add = [&](int32_t morphID) {
        const auto morph = morphID == 0 ? nullptr : battle::ConfigData().GetMorphByID(morphID);
        if (morph && std::ranges::find(materials, morph->GrowCostFodderID) == materials.end())
            materials.push_back(morph->GrowCostFodderID);
    };
    if (type == MorphGoodsType::Weapon) {
        for (const config::WeaponDefine& weapon : battle::ConfigData().Weapon) add(weapon.MorphID);
        return materials;
    }
    // MorphGoodsType has Weapon at 0, so the stone kinds sit one higher: stone type 0 matches
    // Smash, which is 1.
    for (const config::SkillStoneDefine& stone : battle::ConfigData().SkillStone)
        if (static_cast<int>(stone.Type) + 1 == static_cast<int>(type)) add(stone.MorphID);
    return materials;
}

std::optional<MorphGoodsType> MorphController::GetMorphGoodsType(int32_t fodderID) {
    // Weapon is tried first, so a fodder that both weapons and stones use is reported as Weapon.
    for (const MorphGoodsType type : AllMorphGoodsTypes)
        if (std::ranges::count(GetMaterials(type), fodderID) > 0) return type;
    return std::nullopt;
}

bool MorphController::CheckMorphValid(const IMorphable& stuff) {
    const Ref<StuffData> cost = stuff.MorphData().MorphCostStuffData();
    // The cost is also null for an item without a morph. This test comes first because the price
    // is read further down.
    if (!cost) {
        MessageBoxView::ShowTips(MessageType::MorphLvMax);
        return false;
    }
    if (stuff.MorphLv() >= stuff.OpenMorphLevels()) {
        using config::GameDefEnumExtension;
        const auto needed = static_cast<config::Quality>(static_cast<int>(stuff.Quality()) + 1);
        const std::string name = LocalizedStr(GameDefEnumExtension::Text(needed));
        MessageBoxView::ShowTips(MessageType::MorphQualitySatisfyTips,
                                 Format(GameDefEnumExtension::Color(needed), name));
        return false;
    }
    // With a price of 5 and 3 owned, lack is 2 and goes into the tip; with 5 or more owned it is
    // below 1 and the item passes.
    const int32_t lack = cost->Num - ItemUtility::GetOwnNum(*cost);
    if (lack < 1) return true;
    MessageBoxView::ShowTips(MessageType::MorphCostNotEnough, lack, cost->Name());
    return false;
}

template <MessageID Id, class Find>
Task<Ref<IMorphable>> MorphController::Request(int64_t uid, Find find, std::string_view refusal,
                                               std::string_view failure) {
    // The test is made on the owned item found by uid, not on the object the caller passed in, and
    // nothing is sent if it fails.
    const Ref<IMorphable> item = find(uid);
    if (!item || !item->CanMorph()) {
        GAME_ERROR(refusal, uid);
        co_return nullptr;
    }
    const auto apply = [=, this](const auto& reply) -> Ref<IMorphable> {
        if (reply.Code != protocol::Code::Success) {
            if (!reply.IsDuplicate) GAME_ERROR(failure, uid, reply.Code);
            return nullptr;
        }
        const Ref<IMorphable> morphed = find(uid); // an ascension may have replaced the object
        if (!morphed) return nullptr;
        // The cost must be read before the level goes up, since it is the price of Lv + 1: once a
        // morph from 1 to 2 is stored, it would be the price of level 3.
        if (const Ref<StuffData> cost = morphed->MorphData().MorphCostStuffData())
            SettlementController::Instance().CostStuff(*cost, ItemChangeReason::Other);
        morphed->SetMorphLv(morphed->MorphLv() + 1);
        SendCmd(UICMD::OnHeroAttributeChanged);
        return morphed;
    };
    co_return co_await AskAndApply<Id>(requests_, {.Uid = uid}, apply);
}

Task<Ref<IMorphable>> MorphController::RequestMorph(const IMorphable& stuff) {
    if (stuff.Type == config::GoodsType::Weapon)
        return Request<MessageID::WeaponMorph>(
            stuff.UID,
            [](int64_t uid) { return Ref<IMorphable>(WeaponController::Instance().GetWeaponByUid(uid).Get()); },
            "武器{0}无法被幻化", "武器{0}幻化失败, code: {1}");
    return Request<MessageID::SkillStoneMorph>(
        stuff.UID,
        [](int64_t uid) { return Ref<IMorphable>(SkillStoneController::Instance().GetSkillStone(uid).Get()); },
        "技能石{0}无法被幻化", "技能石{0}幻化失败, code: {1}");
}

Task<bool> MorphController::RequestFodderConversion(int32_t toID, const std::vector<Ref<Fodder>>& inputs) {
    protocol::FodderConversionC2S request{.ToId = toID};
    // Amounts add up by ID: two inputs of the same fodder with 1 unit each become one entry of 2.
    for (const Ref<Fodder>& input : inputs) request.Cost[input->ID] += input->Num;
    const StuffData::Stuffs costs(inputs.begin(), inputs.end());
    // This method may return before the reply arrives, so the callback holds its own copies of
    // costs and toID.
    const auto apply = [=, this](const auto& reply) {
        if (reply.Code != protocol::Code::Success) {
            if (!reply.IsDuplicate) GAME_ERROR("请求转换幻化材料失败,code = {0}", reply.Code);
            return false;
        }
        const StuffData::Stuffs gained{StuffFactory::GenerateFodder(toID, 1)};
        SettlementController::Instance().CostStuffs(costs, ItemChangeReason::Other);
        SettlementController::Instance().AddStuffs(gained, ItemChangeReason::Other);
        RewardFlow::Show(gained);
        SendCmd(UICMD::OnFodderConversionSuccess);
        return true;
    };
    return AskAndApply<MessageID::FodderConversion>(requests_, request, apply);
}

} // namespace client
