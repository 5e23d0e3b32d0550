// What the tutorial asks about heroes and what they wear.
#include "base/Logger.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/EquipmentStrengthenController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/progress/guide/GuideConditions.h"
#include "config/records/HeroDefine.h"

#include <algorithm>
#include <array>
#include <map>
#include <ranges>

namespace client {

namespace {

using config::SkillStoneType;

// The tables count qualities from 1.
config::Quality TableQuality(int32_t number) {
    // A table value of 1 is the enum value 0, and 3 is 2. WearWeaponQuality makes the same shift
    // on the wanted value, so the two must change together.
    return static_cast<config::Quality>(number - 1);
}

auto ActiveHeroes() {
    // The range is lazy: heroes are picked out while the caller walks through it. The transform
    // comes first so that the filter sees heroes and not pairs of ID and hero.
    return HeroController::Instance().HeroIDToDataDic() |
           std::views::transform([](const auto& entry) { return entry.second; }) |
           std::views::filter([](const Ref<HeroData>& hero) { return hero->IsActivated(); });
}

bool AnyActiveHero(const auto& test) {
    // Stops at the first hero that passes, and is false when no hero is active.
    return std::ranges::any_of(ActiveHeroes(), test);
}

bool CanUpgrade(const HeroData& hero) {
    HeroController& heroes = HeroController::Instance();
    // Adds the total level cap to what HeroController::CanUpgrade tests, which is activation, the
    // current cap, fodder and gold.
    return !heroes.IsMaxLevelByHeroID(hero.ID) && heroes.CanUpgrade(hero.ID);
}

// Equipment of a part, or of all parts for 0, that no owned hero wears.
int32_t FreeEquipment(int32_t part) {
    const auto isFree = [&](const EquipData& piece) {
        // The part is compared as a number because the guide tables give it as one.
        if (part != 0 && static_cast<int32_t>(piece.PartType) != part) return false;
        return !EquipmentBagController::Instance().GetWearerID(piece);
    };
    return static_cast<int32_t>(EquipmentBagController::Instance().GetOwnAllEquip(isFree).size());
}

Ref<EquipData> WornByFightHero(config::EquipType part) {
    // May be null when nothing is worn in that part, so the caller has to test it.
    return EquipmentController::Instance().GetWearEquip(HeroController::Instance().FightHeroID(), part).Get();
}

bool HasStoneToAscend(int32_t kind) { // 1 smash, 2 special, 0 any
    return std::ranges::any_of(SkillStoneController::Instance().GetAllSkillStones(), [&](const Ref<SkillStone>& stone) {
        // Anything other than 0 and 1 is treated as special here, so the caller has to reject
        // other numbers first, as SkillStoneCanAscend does.
        const bool isAsked =
            kind == 0 || stone->SkillStoneType() == (kind == 1 ? SkillStoneType::Smash : SkillStoneType::Special);
        return isAsked && stone->CanAscend(true);
    });
}

bool WearsStoneToAscend(const Ref<HeroData>& hero) {
    return std::ranges::any_of(std::array{SkillStoneType::Smash, SkillStoneType::Special}, [&](SkillStoneType type) {
        // A slot may be empty, so the stone is tested before it is asked.
        const Maybe<SkillStone> stone = hero->GetEquippedSkillStoneByType(type);
        return stone && stone->CanAscend(true);
    });
}

} // namespace

GUIDE_CONDITIONS(Heroes) {
    using enum config::GuideConditionType;
    HeroController& heroes = HeroController::Instance();
    // May be null when no hero is selected, so each condition that uses it has to allow for that.
    const Ref<HeroData> selected = heroes.CurSelectedHeroData().Get();
    const int32_t number = q.Number();
    // For many conditions 0 means no particular hero, so it isn't looked up. A null hero can
    // therefore mean either 0 or an unknown ID, and the conditions tell them apart by testing the
    // number first.
    const Ref<HeroData> hero = number == 0 ? nullptr : heroes.TryGetHeroData(number).Get();
    const auto wornBy = [](const HeroData& one) {
        return std::ssize(EquipmentController::Instance().GetWearAllEquip(one.ID));
    };
    // Reads the selected hero without a test of its own. The conditions that use it must check the
    // hero earlier in the same expression.
    const auto canWear = [&](const Ref<Weapon>& weapon) {
        return selected->HeroCfg()->WearWeaponType.Contains(weapon->WeaponType());
    };
    PublicTalentController& talents = PublicTalentController::Instance();
    const auto equipment = [](const auto& matches) {
        return EquipmentBagController::Instance().GetOwnAllEquip(matches);
    };
    // Of the weapon or stone that was put into a slot: 0 any, 1 worn by nobody, 2 worn by a hero
    const auto isPut = [&](int64_t uid, bool isWorn) {
        const int32_t kind = q.Number();
        if (kind < 0 || kind > 2) return q.Unhandled("TriggerID: {0}, 未处理参数: {1}");
        // An ID of 0 means that the slot is empty, which fails for each kind. For kind 1 the right
        // side is false, so only an unworn item matches; for kind 2 it is true, so only a worn one
        // does.
        return q.Fact(uid != 0 && (kind == 0 || isWorn == (kind == 2)));
    };
    switch (q.Type()) {
    case WearEquipCount:
        if (number != 0) return q.Compare(hero ? wornBy(*hero) : 0);
        // One hero has to meet the count alone: two heroes with 3 pieces each don't make 6. For a
        // given hero that is unknown, the count compared is 0.
        return AnyActiveHero([&](const Ref<HeroData>& one) { return q.Compare(wornBy(*one)); });
    case ActivedTalentCount: {
        if (number != 0) return q.Compare(hero ? hero->ActiveTalentNum() : 0);
        // Unlike the count of worn equipment, talents are added up over the active heroes: 2 and 3
        // give 5.
        int64_t sum = 0;
        for (const Ref<HeroData>& one : ActiveHeroes()) sum += one->ActiveTalentNum();
        return q.Compare(sum);
    }
    // A hero who isn't activated counts as level 0, whatever level their record holds.
    case HeroLv: return q.With([&](int32_t) { return q.Compare(hero && hero->IsActivated() ? hero->Level : 0); });
    case HeroCanUpgrade:
        if (number != 0) return q.Fact(hero && CanUpgrade(*hero));
        return q.Fact(AnyActiveHero([](const Ref<HeroData>& one) { return CanUpgrade(*one); }));
    case EnoughForHeroUpgrade:
        if (number != 0) return q.Fact(heroes.EnoughForUpgrade(number));
        return q.Fact(AnyActiveHero([&](const Ref<HeroData>& one) { return heroes.EnoughForUpgrade(one->ID); }));
    case CurHeroCanUpgrade: return selected && q.Fact(CanUpgrade(*selected));
    case AwakenCanActive:
        return q.With([&](int32_t) {
            // The number of awakenings done is the index of the next one. Once all are done it
            // lies past the end, and CanAwaken answers false.
            return q.Fact(hero && heroes.CanAwaken(*hero, static_cast<int32_t>(hero->AwakenedList.size())));
        });
    // With no hero selected, the ID compared is 0.
    case CurrentSelectedHero: return q.With([&](int32_t id) { return q.Fact((selected ? selected->ID : 0) == id); });
    case CurSelectedHeroState:
        return selected &&
               q.With<HeroActiveState>([&](HeroActiveState s) { return q.Fact(selected->ActiveState == s); });
    case FightHero: return q.With([&](int32_t id) { return q.Fact(heroes.FightHeroID() == id); });
    case SelectedHeroOwnReplaceableWeapon:
        return q.With([&](int32_t quality) {
            return q.Fact(
                selected && selected->IsActivated() &&
                std::ranges::any_of(WeaponController::Instance().GetWeaponsGreaterOrEqualQuality(TableQuality(quality)),
                                    canWear));
        });
    case SelectedHeroOwnReplaceableWeaponType:
        return q.With<config::WeaponType>([&](config::WeaponType type) {
            return q.Fact(selected && selected->IsActivated() &&
                          std::ranges::any_of(WeaponController::Instance().GetWeaponsByType(type), canWear));
        });
    case WearWeaponQuality: {
        // An empty weapon slot is false before anything is compared. The wanted quality counts
        // from 1, so a wanted 4 is compared as 3.
        const auto matches = [&](const Ref<HeroData>& one) {
            const Ref<Weapon> weapon = one->CurEquippedWeapon();
            return weapon && q.Compare(static_cast<int32_t>(weapon->Quality()), q.Wanted() - 1);
        };
        // A given hero must be activated as well, which AnyActiveHero already ensures for the
        // other case.
        return number != 0 ? hero && hero->IsActivated() && matches(hero) : AnyActiveHero(matches);
    }
    case FightHeroWearedEquip: {
        const auto worn = EquipmentController::Instance().GetWearAllEquip(heroes.FightHeroID());
        // Number 0 accepts a piece in any part, so the answer is then whether the fighting hero
        // wears anything at all.
        return q.Fact(std::ranges::any_of(worn, [&](const Ref<EquipData>& piece) {
            return number == 0 || static_cast<int32_t>(piece->PartType) == number;
        }));
    }
    case FightHeroWearedEquipLv:
    case FightHeroWearedEquipRarityColor:
        return q.With<config::EquipType>([&](config::EquipType part) {
            const Ref<EquipData> piece = WornByFightHero(part);
            // Both conditions share the lookup, and the type decides whether the level or the
            // rarity colour is compared. An empty part is false for both.
            return piece && q.Compare(q.Type() == FightHeroWearedEquipLv ? piece->Lv : piece->RarityColor());
        });
    case PemsikEquipedSkillStone:
        return q.With<int64_t>([&](int64_t uid) {
            const Maybe<HeroData> starter = heroes.GetStarterHero();
            // The stone counts in either of the two slots.
            return q.Fact(starter && (starter->SmashStoneUID() == uid || starter->SpecialStoneUID() == uid));
        });
    case PemsikWearWeaponType:
        return q.With<config::WeaponType>([&](config::WeaponType type) {
            const Maybe<HeroData> starter = heroes.GetStarterHero();
            const Ref<Weapon> weapon = starter ? starter->CurEquippedWeapon() : nullptr;
            return weapon && q.Fact(weapon->WeaponType() == type);
        });
    case TotalBagEquipCount: return q.Compare(FreeEquipment(q.Number()));
    case BagEquipCountByLv:
        return q.With([&](int32_t lv) {
            // The parameter is an upper limit that includes itself: with 10, unworn pieces up to
            // level 10 are counted.
            return q.Compare(
                std::ssize(equipment([&](const EquipData& piece) { return piece.Lv <= lv && !piece.IsEquipped(); })));
        });
    case OwnSuitEquip:
        return q.Fact(!equipment([part = q.Number()](const EquipData& piece) {
                           return piece.IsSuit() && (part == 0 || static_cast<int32_t>(piece.PartType) == part);
                       }).empty());
    case OpennedPartEquipBag:
        return q.With<config::EquipType>([&](config::EquipType part) { return q.Fact(q.IsPublished(part)); });
    case StrengthenEquipCount: return q.Compare(EquipmentController::Instance().EquipStrengthenCount());
    case ReplacedEquipStrengthenLv: {
        const auto piece = q.Published<Ref<EquipData>>();
        // The published piece may be null, and the answer is then false without a comparison.
        return piece && q.Compare(piece->StrengthenLv);
    }
    case PutMat: // the parameter has to be 4
        if (q.Number() != 4) return q.Unhandled("未处理类型: {1}");
        return q.Fact(!EquipmentStrengthenController::Instance().StrengthenMats.empty());
    case EquipmentInStrengthen: {
        // The part is checked first so that a bad table entry is reported as such and doesn't
        // simply look like a condition not yet met.
        if (q.Number() < 1 || q.Number() > 6) return q.Unhandled("参数错误, partID: {1}");
        const EquipData* piece = EquipmentStrengthenController::Instance().CurrentStrengthenEquip;
        return q.Fact(piece && static_cast<int32_t>(piece->PartType) == q.Number());
    }

    case OwnQualityWeaponCount:
        return q.With([&](int32_t quality) {
            return q.Compare(std::ssize(WeaponController::Instance().GetWeaponsByQuality(TableQuality(quality))));
        });
    case WeaponCanAscend: return q.Fact(WeaponController::Instance().HasCanAscend());
    case PutAscendWeapon: {
        const auto uid = q.Published<int64_t>();
        // The wearer is looked up before it is known that a weapon was put in. That does no harm
        // to the answer, as isPut gives no match for an ID of 0.
        return isPut(uid, heroes.GetWeaponWearer(uid) != nullptr);
    }

    case OwnSkillStone:
        GAME_ERROR("这里不能在用skillStoneID判断了，需要用skillStoneUID");
        return q.With<int64_t>(
            [&](int64_t uid) { return q.Fact(SkillStoneController::Instance().HasSkillStone(uid)); });
    case SkillStoneCanAscend:
        if (q.Number() < 0 || q.Number() > 2) return q.Fact(q.Unhandled("未处理参数, param: {1}"));
        return q.Fact(HasStoneToAscend(q.Number()));
    case WearedSkillStoneCanAscend: return q.Fact(AnyActiveHero(WearsStoneToAscend));
    case PutAscendSkillStone: {
        const auto uid = q.Published<int64_t>();
        return isPut(uid, heroes.GetStoneWearer(uid) != nullptr);
    }
    case PutAscendFodderNum: return q.Compare(q.Published<int32_t>());
    case PutAscendFodderLocationInList:
        return q.With([&](int32_t index) {
            const auto places = q.Published<std::map<int32_t, bool>>();
            // An index that isn't in the published map counts the same as one marked false. Using
            // find keeps the lookup from adding an entry.
            const auto place = places.find(index);
            return q.Fact(place != places.end() && place->second);
        });

    case ActivatedPublicTalentNum: return q.Compare(talents.GetActivatedNum(static_cast<TalentSizeFilter>(q.Number())));
    case PublicTalentCanActive: return q.Fact(talents.HasAnyCanActive(static_cast<TalentSizeFilter>(q.Number())));
    // No value means that the type isn't handled here, which is different from a condition that is
    // false.
    default: return std::nullopt;
    }
}

} // namespace client
