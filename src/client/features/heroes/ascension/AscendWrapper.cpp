/*
 * Puts weapons, skill stones and retinues behind one interface for ascension, so that callers
 * needn't tell them apart. AscendWrapper::Of chooses the wrapper by the item's runtime type; the
 * wrapper answers from the item, its helpers and the config tables, and passes reset requests to
 * the controller of its kind. A wrapper holds a reference to its item, not a copy, so the item
 * must outlive it. The remaining functions pick out costly materials, and name and sort items for
 * display.
 */
#include "client/features/heroes/ascension/AscendWrapper.h"

#include "base/Logger.h"
#include "base/OrderedMap.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/views/HeroParts.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/heroes/weapons/WeaponHelper.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/ui/common/IconLookup.h"
#include "config/AscendLadder.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RetinueAscendDefine.h"
#include "config/records/RetinueDefine.h"
#include "config/records/SkillStoneAscendDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponAscendDefine.h"
#include "config/records/WeaponDefine.h"

#include <algorithm>
#include <set>

namespace client {

using battle::ConfigData;
using config::GoodsType;

namespace {

std::string InColourOf(config::Quality quality, std::string_view text) {
    return Format(config::GameDefEnumExtension::Color(quality), text);
}

// Looks up one step of an ascension table. An ID without a row gives a default AscendRank instead
// of an error.
template <class Row>
AscendRank RankIn(config::List<Row> table, int32_t ascendID) {
    const auto row = config::AscendLadder(table).Find(ascendID);
    return row ? AscendRank{row->Quality, row->Level} : AscendRank();
}

// The affixes of an item that opens them one after the other. The tables may list fewer than the steps open.
std::vector<AscendWrapper::NewAffix> AffixesBetween(config::List<int32_t> ids, int32_t from, int32_t to,
                                                    config::Quality quality) {
    // Reported but not fatal, since the loop below stops at the end of the list.
    if (to > ids.Count()) GAME_ERROR("A step opens {0} affixes, but the item has {1}", to, ids.Count());
    std::vector<AscendWrapper::NewAffix> opened;
    // Both numbers are totals, so the newly opened affixes have the indices from up to, but not
    // including, to. Going from 1 to 3 with four affixes gives ids[1] and ids[2]; with only two
    // affixes it gives ids[1]. If from isn't below to, nothing is opened.
    for (int32_t i = std::max(from, 0); i < std::min(to, ids.Count()); i++) opened.push_back({quality, ids[i]});
    return opened;
}

// Level, lock and owner are read from the weapon at each call, so the answers follow later changes
// to it.
class WeaponWrapper final : public AscendWrapper {
public:
    explicit WeaponWrapper(Weapon& weapon) : AscendWrapper(weapon, AscendPart::Weapon), weapon_(weapon) {}

    AscensionKey Key() const override { return weapon_.Key(); }
    AscensionNeeds Needs() const override { return weapon_.Needs(); }
    AscendRank RankOf(int32_t ascendID) const override { return RankIn(ConfigData().WeaponAscend, ascendID); }
    bool IsMaxAscend() const override { return weapon_.IsMaxAscendID(); }
    bool CanAscend() const override { return weapon_.CanAscend(); }
    bool MeetAscendRequest(const StuffData* material) const override {
        return WeaponController::CheckIsAscendMat(weapon_, material);
    }
    int32_t EnhanceLv() const override { return weapon_.StrengthenLevel; }
    Maybe<HeroData> Owner() const override { return weapon_.EquippedHero(); }
    bool IsLocked() const override { return weapon_.IsLocked; }
    std::string ThisTypeName() const override { return DisplayTextOf(GoodsType::Weapon); }
    std::string OriginIcon() const override { return GetIconUrl(weapon_.WeaponDefine()->Icon); }

    // Only the ascension ID varies, while the strengthen level stays the weapon's present one. Two
    // calls therefore compare two steps at the same level.
    Properties PropertiesAt(int32_t ascendID) const override {
        Properties properties;
        for (const WeaponAttr& attr : weapon_.GetWeaponAttrs(weapon_.StrengthenLevel, ascendID))
            properties.push_back({.Attribute = attr.Attribute, .Value = attr.AttributeNum});
        return properties;
    }
    // AffixesNum is the total open at a step, so the difference between the two steps is what is
    // new. All of the new affixes get the quality of the step reached, even when steps in between
    // are skipped. An ID without a step gives an empty list.
    std::vector<NewAffix> NewAffixesInfo(int32_t from, int32_t to) const override {
        const config::AscendLadder ladder(ConfigData().WeaponAscend);
        const auto before = ladder.Find(from);
        const auto after = ladder.Find(to);
        if (!before || !after) return {};
        return AffixesBetween(weapon_.AffixesIDs(), before->AffixesNum, after->AffixesNum, after->Quality);
    }

    bool CanResetEnhanceLevel() const override { return weapon_.CanResetLevel(); }
    bool CanResetAscend() const override { return weapon_.CanResetQuality(); }
    int32_t MinResetAscendID() const override { return WeaponHelper::GetMinAscendIDAtAscendQuality(weapon_.Quality()); }
    // The fields are changed on a copy, so the weapon itself keeps its step and level.
    Ref<StuffData> CopyAt(int32_t ascendID, int32_t enhanceLv) const override {
        const Ref<Weapon> copy = weapon_.Copy();
        copy->AscendID = ascendID;
        copy->StrengthenLevel = enhanceLv;
        return copy;
    }
    Stuffs EnhanceRefund() const override {
        return WeaponController::GetWeaponResetLevelReturnStuffDatas(weapon_, false);
    }
    Task<std::optional<Stuffs>> RequestResetPreview() const override {
        return WeaponController::Instance().RequestResetQualityPreviewStuff(weapon_.UID);
    }
    void RequestResetEnhanceLevel() const override { WeaponController::Instance().RequestResetLevel(weapon_); }
    void RequestResetAscend() const override { WeaponController::Instance().RequestResetQuality(weapon_); }
    Task<bool> RequestResetMorph() const override {
        return WeaponController::Instance().RequestResetMorphLv(weapon_.UID);
    }

private:
    Weapon& weapon_;
};

class SkillStoneWrapper final : public AscendWrapper {
public:
    // A stone's part depends on its type, so it is worked out here, where weapons and retinues
    // have a fixed one.
    explicit SkillStoneWrapper(SkillStone& stone)
        : AscendWrapper(stone, PartOf(stone.SkillStoneType())), stone_(stone) {}

    AscensionKey Key() const override { return stone_.Key(); }
    AscensionNeeds Needs() const override { return stone_.Needs(); }
    AscendRank RankOf(int32_t ascendID) const override { return RankIn(ConfigData().SkillStoneAscend, ascendID); }
    bool IsMaxAscend() const override { return stone_.IsMaxAscend(); }
    bool CanAscend() const override { return stone_.CanAscend(true); }
    bool MeetAscendRequest(const StuffData* material) const override {
        return SkillStoneHelper::MeetAscendRequest(&stone_, material);
    }
    int32_t EnhanceLv() const override { return stone_.EnhanceLv; }
    Maybe<HeroData> Owner() const override { return SkillStoneHelper::Owner(&stone_); }
    bool IsLocked() const override { return stone_.IsLock; }
    std::string ThisTypeName() const override { return DisplayTextOf(stone_.SkillStoneType()); }
    std::string OriginIcon() const override { return GetIconUrl(stone_.SkillStoneCfg()->Icon); }

    // Uses the stone's present enhance level at the given step, as the weapon wrapper does with
    // its own level.
    Properties PropertiesAt(int32_t ascendID) const override {
        Properties properties;
        for (const battle::PropertyEffect& effect :
             SkillStoneHelper::GetPropertyEffects(stone_.StoneID(), stone_.EnhanceLv, ascendID))
            properties.push_back({.Attribute = effect.Type, .Value = effect.FormulaParam});
        return properties;
    }
    // Stones open affixes by type and not by count. Each type comes with a quality of its own, and
    // the types that this stone can't have are left out, so the result may be shorter than the
    // list of types opened.
    std::vector<NewAffix> NewAffixesInfo(int32_t from, int32_t to) const override {
        std::vector<NewAffix> opened;
        for (const auto& [type, quality] : SkillStoneHelper::GetNewActiveAffixesTypes(from, to))
            if (SkillStoneHelper::CanHaveAffix(stone_, type))
                opened.push_back({quality, stone_.GetAffixInitialIDByType(type)});
        return opened;
    }

    bool CanResetEnhanceLevel() const override { return SkillStoneHelper::CanResetEnhanceLv(&stone_); }
    bool CanResetAscend() const override { return SkillStoneHelper::CanResetAscendID(&stone_); }
    int32_t MinResetAscendID() const override {
        return SkillStoneHelper::GetMinAscendIDAtAscendQuality(stone_.Quality());
    }
    // As with weapons, the changes touch only the copy.
    Ref<StuffData> CopyAt(int32_t ascendID, int32_t enhanceLv) const override {
        const Ref<SkillStone> copy = stone_.Copy();
        copy->AscendID = ascendID;
        copy->EnhanceLv = enhanceLv;
        return copy;
    }
    Stuffs EnhanceRefund() const override { return SkillStoneHelper::GetResetEnhanceLvRecycleStuff(&stone_); }
    Task<std::optional<Stuffs>> RequestResetPreview() const override {
        return SkillStoneController::Instance().RequestResetSkillStonePreviewStuff(stone_.UID);
    }
    // ShowReturned is static, so the callback passed along holds no reference to this wrapper. The
    // same goes for the ascension reset below.
    void RequestResetEnhanceLevel() const override {
        SkillStoneController::Instance().RequestResetSkillStoneEnhanceLv(stone_.UID, &ShowReturned);
    }
    void RequestResetAscend() const override {
        SkillStoneController::Instance().RequestResetSkillStoneAscend(stone_.UID, &ShowReturned);
    }
    Task<bool> RequestResetMorph() const override {
        return SkillStoneController::Instance().RequestResetMorphLv(stone_.UID);
    }

private:
    // Sends OnActiveReturnMaterial first and then shows the returned items, with skill stones
    // ahead of fodder.
    static void ShowReturned(const Stuffs& returned) {
        SkillStoneController::Instance().SendCmd(UICMD::OnActiveReturnMaterial);
        RewardFlow::Show(SortByCultivation(returned, GoodsType::SkillStone), {},
                         RewardFlow::Window::ReturnRecycleResource1);
    }

    SkillStone& stone_;
};

// Doesn't override the enhance level, the owner, the lock or the resets of level and morph, so the
// base class answers for those. In return it is the only wrapper here with its own IsUsed,
// CustomSortRule and NeedCostTypeName.
class RetinueWrapper final : public AscendWrapper {
public:
    explicit RetinueWrapper(RetinueData& retinue) : AscendWrapper(retinue, AscendPart::Retinue), retinue_(retinue) {}

    AscensionKey Key() const override { return retinue_.Key(); }
    AscensionNeeds Needs() const override { return retinue_.Needs(); }
    AscendRank RankOf(int32_t ascendID) const override { return RankIn(ConfigData().RetinueAscend, ascendID); }
    bool IsMaxAscend() const override { return retinue_.IsMaxAscendID(); }
    bool CanAscend() const override { return retinue_.CanAscend(); }
    bool MeetAscendRequest(const StuffData* material) const override {
        return RetinueController::CheckIsAscendMat(retinue_, material);
    }
    bool IsUsed() const override { return retinue_.IsFightRetinue(); }
    // The fight is tested before the support, so a retinue to which both apply sorts as 1.
    int32_t CustomSortRule() const override {
        return retinue_.IsFightRetinue() ? 1 : retinue_.IsSupportRetinue() ? 2 : 3;
    }
    std::string ThisTypeName() const override { return DisplayTextOf(GoodsType::Retinue); }
    // The type and the general word are joined by a localized pattern, which leaves their order
    // and the separator to the translation.
    std::string NeedCostTypeName() const override {
        return Format(LocalizedStr(config::Global::Define()->DelimiterPattern1), DisplayTextOf(retinue_.RetinueType()),
                      ThisTypeName());
    }
    std::string OriginIcon() const override { return retinue_.Icon(IconType::MediumIcon); }

    // Each attribute carries one value for the fight and one for the support, where the other two
    // wrappers fill the single Value.
    Properties PropertiesAt(int32_t ascendID) const override {
        Properties properties;
        for (const RetinueAttr& rate : RetinueController::GetAttributeByIDAndAscendID(retinue_.RetinueID(), ascendID))
            properties.push_back(
                {.Attribute = rate.AttributeType, .FightValue = rate.FightValue, .SupportValue = rate.SupportValue});
        return properties;
    }
    // Works from the totals of two steps, as for weapons, and is likewise empty if one of the
    // steps isn't found.
    std::vector<NewAffix> NewAffixesInfo(int32_t from, int32_t to) const override {
        const config::AscendLadder ladder(ConfigData().RetinueAscend);
        const auto before = ladder.Find(from);
        const auto after = ladder.Find(to);
        if (!before || !after) return {};
        return AffixesBetween(retinue_.AffixesID(), before->AffixesNum, after->AffixesNum, after->Quality);
    }

    bool CanResetAscend() const override { return retinue_.CanResetAscendID(); }
    int32_t MinResetAscendID() const override { return retinue_.GetMinResetAscendID(); }
    // Builds a new retinue from the UID, the retinue's ID and the wanted step. Nothing else is
    // carried over from the original, and the enhance level is ignored.
    Ref<StuffData> CopyAt(int32_t ascendID, int32_t) const override {
        return Make<RetinueData>(retinue_.UID, retinue_.RetinueID(), ascendID);
    }
    Task<std::optional<Stuffs>> RequestResetPreview() const override {
        return RetinueController::Instance().RequestResetRetinuePreviewStuff(retinue_.UID);
    }
    void RequestResetAscend() const override { RetinueController::Instance().RequestResetQuality(retinue_); }

private:
    RetinueData& retinue_;
};

// Collects the general fodder named by the ascension steps of one kind. Steps may share an ID,
// hence the set; a skill stone step names three where the others name one. For any other kind the
// set is empty.
std::set<int32_t> GeneralFodderOf(GoodsType kind) {
    std::set<int32_t> ids;
    if (kind == GoodsType::Weapon)
        for (const auto& step : ConfigData().WeaponAscend) ids.insert(step.GeneralNeedFodderID);
    if (kind == GoodsType::SkillStone)
        for (const auto& step : ConfigData().SkillStoneAscend)
            ids.insert({step.GeneralNeedFodderID_0, step.GeneralNeedFodderID_1, step.GeneralNeedFodderID_2});
    if (kind == GoodsType::Retinue)
        for (const auto& step : ConfigData().RetinueAscend) ids.insert(step.GeneralNeedFodderID);
    return ids;
}

} // namespace

std::string AscendRank::QualityText() const {
    return InColourOf(Quality, DisplayTextOf(Quality));
}

// Level 0 puts an empty text into the colour pattern, while level 2 puts in +2.
std::string AscendRank::LevelText() const {
    return InColourOf(Quality, Level == 0 ? "" : Format("+{0}", Level));
}

// Fodder is ruled out first, whatever its quality. After that, a quality above Rare is enough,
// taking the higher of the present and the original one. An item of Rare or below still counts as
// expensive if its enhance level can be reset.
bool IsExpensiveMaterial(StuffData& stuff) {
    if (stuff.Type == GoodsType::Fodder) return false;
    if (std::max(stuff.Quality(), stuff.OriginQuality()) > config::Quality::Rare) return true;
    // An item that gets no wrapper comes back null here and counts as not expensive, though Of
    // still logs its error.
    const Ref<AscendWrapper> item = AscendWrapper::Of(stuff);
    return item && item->CanResetEnhanceLevel();
}

// Adds up items that share a name, counting each as at least one. Two entries with Num 0 and 3
// make 1 + 3 = 4 and show as ×4, while a total of one shows the bare name.
std::string NamesOf(const StuffData::Stuffs& items) {
    OrderedMap<std::string, int32_t> counts;
    for (const Ref<StuffData>& item : items) counts[item->Name()] += std::max(1, item->Num);
    std::vector<std::string> names;
    for (const auto& [name, count] : counts) names.push_back(count > 1 ? Format("{0} ×{1}", name, count) : name);
    return JoinNames(names);
}

// Takes the list by value because it erases from it; the caller's own list keeps its items.
std::string NamesOfExpensive(StuffData::Stuffs materials) {
    std::erase_if(materials, [](const Ref<StuffData>& one) { return !IsExpensiveMaterial(*one); });
    return NamesOf(materials);
}

// Counts on from Smash, so the parts for stones must lie together in the order of SkillStoneType.
// A type of value 0 gives Smash itself, and value 1 the part numbered one higher.
AscendPart AscendWrapper::PartOf(config::SkillStoneType type) {
    return static_cast<AscendPart>(static_cast<int32_t>(AscendPart::Smash) + static_cast<int32_t>(type));
}

// An item that isn't configured and one of a kind without a wrapper both end in the error and a
// null result, so callers have to test what they get.
Ref<AscendWrapper> AscendWrapper::Of(StuffData& stuff) {
    if (stuff.IsConfigured()) {
        if (auto* weapon = dynamic_cast<Weapon*>(&stuff)) return Make<WeaponWrapper>(*weapon);
        if (auto* stone = dynamic_cast<SkillStone*>(&stuff)) return Make<SkillStoneWrapper>(*stone);
        if (auto* retinue = dynamic_cast<RetinueData*>(&stuff)) return Make<RetinueWrapper>(*retinue);
    }
    GAME_ERROR("没有{0}类型的Wrapper", stuff.Type);
    return nullptr;
}

// The default for a kind without a morph reset: it sends nothing and finishes with false. Weapons
// and skill stones override it.
Task<bool> AscendWrapper::RequestResetMorph() const {
    co_return false;
}

// Groups the items by their use for cultivating one kind. For Weapon, an equipped weapon ranks 0,
// a spare one 1, fodder named by a weapon step 2, and other fodder or a retinue 3.
StuffData::Stuffs SortByCultivation(StuffData::Stuffs stuffs, GoodsType kind) {
    const std::set<int32_t> generalFodder = GeneralFodderOf(kind);
    const auto rank = [&](const Ref<StuffData>& stuff) {
        if (stuff->Type == GoodsType::Fodder) return generalFodder.contains(stuff->ID) ? 2 : 3;
        if (stuff->Type != kind) return 3;
        // Retinues count as in use when they fight or support; the other kinds count when a hero
        // has them equipped. Retinues need the branch of their own because they have two such
        // roles.
        const auto* retinue = dynamic_cast<const RetinueBase*>(stuff.Get());
        const bool isInUse = retinue ? retinue->IsFightRetinue() || retinue->IsSupportRetinue()
                                     : StuffDataUtility::GetEquippedHero(stuff) != nullptr;
        return isInUse ? 0 : 1;
    };
    stuffs = GeneralStuffShow::GeneralSortList(std::move(stuffs));
    // Has to be stable, because within one rank the order made by GeneralSortList must survive.
    std::ranges::stable_sort(stuffs, {}, rank);
    return stuffs;
}

} // namespace client
