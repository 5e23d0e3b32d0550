// What guides may ask before they act. Screens publish the facts that only they know in ConditionTypeParamHelper.
#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "base/Split.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/EquipmentStrengthenController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/GiftPackController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/guide/GuideTrigger.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/shop/drawshop/ShopDrawController.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/ui/battle/rooms/RelicRoomView.h"
#include "client/ui/common/UiComponentExtension.h"
#include "config/enums/ConditionOperator.h"
#include "config/records/HeroDefine.h"
#include "framework/mvc/UIManager.h"
#include "framework/mvc/ViewTable.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"

#include <algorithm>
#include <ranges>

namespace client {

class HallView;

namespace {

using config::ConditionOperator;
using config::GuideConditionType;
using config::SkillStoneType;

// The tables count qualities from 1.
config::Quality TableQuality(int32_t number) {
    return static_cast<config::Quality>(number - 1);
}

auto ActiveHeroes() {
    return HeroController::Instance().HeroIDToDataDic() |
           std::views::transform([](const auto& entry) { return entry.second; }) |
           std::views::filter([](const Ref<HeroData>& hero) { return hero->IsActivated(); });
}

bool AnyActiveHero(const auto& test) {
    return std::ranges::any_of(ActiveHeroes(), test);
}

bool CanUpgrade(const HeroData& hero) {
    HeroController& heroes = HeroController::Instance();
    return !heroes.IsMaxLevelByHeroID(hero.ID) && heroes.CanUpgrade(hero.ID);
}

bool IsLevelUnlocked(int32_t levelID) {
    return AdventureController::Instance().IsUnlocked(levelID);
}

bool IsFreeRelicShopOpen() {
    const Maybe<RelicRoomView> shop = UIManager::Instance().GetUI<RelicRoomView>();
    return shop && battle::GameCoreFacade::RogueEvent.IsInteractingWithKeeper() && shop->IsFirstRelicFree();
}

// Equipment of a part, or of all parts for 0, that no owned hero wears.
int32_t FreeEquipment(int32_t part) {
    const auto isFree = [&](const EquipData& piece) {
        if (part != 0 && static_cast<int32_t>(piece.PartType) != part) return false;
        return !EquipmentBagController::Instance().GetWearerID(piece);
    };
    return static_cast<int32_t>(EquipmentBagController::Instance().GetOwnAllEquip(isFree).size());
}

Ref<EquipData> WornByFightHero(config::EquipType part) {
    return EquipmentController::Instance().GetWearEquip(HeroController::Instance().FightHeroID(), part).Get();
}

bool HasStoneToAscend(int32_t kind) { // 1 smash, 2 special, 0 any
    return std::ranges::any_of(SkillStoneController::Instance().GetAllSkillStones(), [&](const Ref<SkillStone>& stone) {
        const bool isAsked =
            kind == 0 || stone->SkillStoneType() == (kind == 1 ? SkillStoneType::Smash : SkillStoneType::Special);
        return isAsked && stone->CanAscend(true);
    });
}

bool WearsStoneToAscend(const Ref<HeroData>& hero) {
    return std::ranges::any_of(std::array{SkillStoneType::Smash, SkillStoneType::Special}, [&](SkillStoneType type) {
        const Maybe<SkillStone> stone = hero->GetEquippedSkillStoneByType(type);
        return stone && stone->CanAscend(true);
    });
}

template <class T>
T Published(GuideConditionType type) {
    T value;
    ConditionTypeParamHelper::TryGet(type, value);
    return value;
}

template <class T>
bool IsPublished(GuideConditionType type, const T& wanted) {
    T value;
    return ConditionTypeParamHelper::TryGet(type, value) && value == wanted;
}

// One condition of a trigger.
class Question {
public:
    Question(int32_t triggerID, const config::GuideCondition& condition) : triggerID_(triggerID), c_(condition) {}

    bool Answer() const;

private:
    bool Fact(bool value) const { return value == (c_.Operator == ConditionOperator::Is); }
    bool Compare(int64_t left) const { return Compare(left, c_.CompareParam1); }
    bool Compare(int64_t left, int64_t right) const;
    int32_t Number() const { return ParseNumber<int32_t>(c_.ConditionParam1).value_or(0); }
    // Calls the test with the parameter. The condition fails if the parameter isn't a number or a name of E.
    template <class E = int32_t>
    bool With(const auto& test) const {
        std::optional<E> id;
        if constexpr (std::is_enum_v<E>)
            id = ParseEnum<E>(c_.ConditionParam1);
        else
            id = ParseNumber<E>(c_.ConditionParam1);
        if (!id) GAME_ERROR("TriggerID: {0} 条件 {1} 参数错误：{2}", triggerID_, c_.Condition, c_.ConditionParam1);
        return id && test(*id);
    }
    bool Unhandled(std::string_view log) const {
        GAME_ERROR(log, triggerID_, c_.ConditionParam1);
        return false;
    }

    bool IsViewShown() const;
    bool IsComponentShown() const;
    bool AnswerAboutHeroes() const;
    bool AnswerAboutItems() const;
    bool AnswerAboutFeatures() const;

    const int32_t triggerID_;
    const config::GuideCondition& c_;
};

bool Question::Compare(int64_t left, int64_t right) const {
    switch (c_.Operator) {
    case ConditionOperator::Greater: return left > right;
    case ConditionOperator::Less: return left < right;
    case ConditionOperator::Equal: return left == right;
    case ConditionOperator::GreaterOrEqual: return left >= right;
    case ConditionOperator::LessOrEqual: return left <= right;
    default: break;
    }
    GAME_ERROR("操作符错误：{0}, id: {1}, left: {2}, right: {3}", c_.Operator, triggerID_, left, right);
    return false;
}

bool Question::IsViewShown() const {
    const bool isPublished = IsPublished<std::string>(GuideConditionType::UIShow, std::string(c_.ConditionParam1));
    const int32_t viewID = UIID::GetID(c_.ConditionParam1);
    if (viewID == -1) return Fact(isPublished);
    // The shop is a window and a page of the hall.
    const UIBase* top = UIManager::Instance().PeekUI();
    return Fact(UIManager::Instance().UIIsShowingByID(viewID) ||
                (isPublished && top && top->ID == UIID::GetID<HallView>()));
}

// The parameter is "Package/Component" or "Package/Component/Widget".
bool Question::IsComponentShown() const {
    const std::vector<std::string_view> path = Split(c_.ConditionParam1, "/");
    if (c_.ConditionParam1.empty()) return Unhandled("引导条件配置错误, TriggerID: {0}");
    if (path.size() != 2 && path.size() != 3) return Unhandled("未定义条件参数1的形式：{1}");
    const bool isWanted = c_.Operator == ConditionOperator::Is;
    if (!isWanted && c_.Operator != ConditionOperator::IsNot) return false;
    std::string shown;
    if (!ConditionTypeParamHelper::TryGet(GuideConditionType::UIComponentShow, shown)) return false;

    // The search through the whole UI comes last
    const std::string name = std::string(path[0]) + "/" + std::string(path[1]);
    const auto names = Split(shown, ConditionTypeParamHelper::UIComponentShowValueSplitter);
    if (shown != name && std::ranges::find(names, name) == names.end()) return !isWanted;
    const std::string url = ui::Package::ItemUrl(path[0], path[1]);
    const Maybe<ui::Element> found = UiComponentExtension::GetChildRecursionByURL(ui::Root::Inst(), url, false);
    const Maybe<ui::Component> component = found ? found->AsComponent() : nullptr;
    const bool isShown =
        component && (path.size() == 2 || UiComponentExtension::GetChildRecursion(*component, path[2], path[0]));
    return isShown == isWanted;
}

bool Question::AnswerAboutHeroes() const {
    using enum GuideConditionType;
    HeroController& heroes = HeroController::Instance();
    const Ref<HeroData> selected = heroes.CurSelectedHeroData().Get();
    const int32_t number = Number();
    const Ref<HeroData> hero = number == 0 ? nullptr : heroes.TryGetHeroData(number).Get();
    const auto wornBy = [](const HeroData& one) {
        return std::ssize(EquipmentController::Instance().GetWearAllEquip(one.ID));
    };
    const auto canWear = [&](const Ref<Weapon>& weapon) {
        return selected->HeroCfg()->WearWeaponType.Contains(weapon->WeaponType());
    };
    switch (c_.Condition) {
    case WearEquipCount:
        if (number != 0) return Compare(hero ? wornBy(*hero) : 0);
        return AnyActiveHero([&](const Ref<HeroData>& one) { return Compare(wornBy(*one)); });
    case ActivedTalentCount: {
        if (number != 0) return Compare(hero ? hero->ActiveTalentNum() : 0);
        int64_t sum = 0;
        for (const Ref<HeroData>& one : ActiveHeroes()) sum += one->ActiveTalentNum();
        return Compare(sum);
    }
    case HeroLv: return With([&](int32_t) { return Compare(hero && hero->IsActivated() ? hero->Level : 0); });
    case HeroCanUpgrade:
        if (number != 0) return Fact(hero && CanUpgrade(*hero));
        return Fact(AnyActiveHero([](const Ref<HeroData>& one) { return CanUpgrade(*one); }));
    case EnoughForHeroUpgrade:
        if (number != 0) return Fact(heroes.EnoughForUpgrade(number));
        return Fact(AnyActiveHero([&](const Ref<HeroData>& one) { return heroes.EnoughForUpgrade(one->ID); }));
    case CurHeroCanUpgrade: return selected && Fact(CanUpgrade(*selected));
    case AwakenCanActive:
        return With([&](int32_t) {
            return Fact(hero && heroes.CanAwaken(*hero, static_cast<int32_t>(hero->AwakenedList.size())));
        });
    case AwakenActiveCount:
        return With([&](int32_t id) { return Compare(GuideController::Instance().GetAwakenActiveTimes(id)); });
    case CurrentSelectedHero: return With([&](int32_t id) { return Fact((selected ? selected->ID : 0) == id); });
    case CurSelectedHeroState:
        return selected && With<HeroActiveState>([&](HeroActiveState s) { return Fact(selected->ActiveState == s); });
    case FightHero: return With([&](int32_t id) { return Fact(heroes.FightHeroID() == id); });
    case SelectedHeroOwnReplaceableWeapon:
        return With([&](int32_t quality) {
            return Fact(
                selected && selected->IsActivated() &&
                std::ranges::any_of(WeaponController::Instance().GetWeaponsGreaterOrEqualQuality(TableQuality(quality)),
                                    canWear));
        });
    case SelectedHeroOwnReplaceableWeaponType:
        return With<config::WeaponType>([&](config::WeaponType type) {
            return Fact(selected && selected->IsActivated() &&
                        std::ranges::any_of(WeaponController::Instance().GetWeaponsByType(type), canWear));
        });
    case WearWeaponQuality: {
        const auto matches = [&](const Ref<HeroData>& one) {
            const Ref<Weapon> weapon = one->CurEquippedWeapon();
            return weapon && Compare(static_cast<int32_t>(weapon->Quality()), c_.CompareParam1 - 1);
        };
        return number != 0 ? hero && hero->IsActivated() && matches(hero) : AnyActiveHero(matches);
    }
    case FightHeroWearedEquip: {
        const auto worn = EquipmentController::Instance().GetWearAllEquip(heroes.FightHeroID());
        return Fact(std::ranges::any_of(worn, [&](const Ref<EquipData>& piece) {
            return number == 0 || static_cast<int32_t>(piece->PartType) == number;
        }));
    }
    case FightHeroWearedEquipLv:
    case FightHeroWearedEquipRarityColor:
        return With<config::EquipType>([&](config::EquipType part) {
            const Ref<EquipData> piece = WornByFightHero(part);
            return piece && Compare(c_.Condition == FightHeroWearedEquipLv ? piece->Lv : piece->RarityColor());
        });
    case PemsikEquipedSkillStone:
        return With<int64_t>([&](int64_t uid) {
            const Maybe<HeroData> starter = heroes.GetStarterHero();
            return Fact(starter && (starter->SmashStoneUID() == uid || starter->SpecialStoneUID() == uid));
        });
    case PemsikWearWeaponType:
        return With<config::WeaponType>([&](config::WeaponType type) {
            const Maybe<HeroData> starter = heroes.GetStarterHero();
            const Ref<Weapon> weapon = starter ? starter->CurEquippedWeapon() : nullptr;
            return weapon && Fact(weapon->WeaponType() == type);
        });
    default: return AnswerAboutItems();
    }
}

bool Question::AnswerAboutItems() const {
    using enum GuideConditionType;
    const auto equipment = [](const auto& matches) {
        return EquipmentBagController::Instance().GetOwnAllEquip(matches);
    };
    // Of the weapon or stone that was put into a slot: 0 any, 1 worn by nobody, 2 worn by a hero
    const auto isPut = [&](int64_t uid, bool isWorn) {
        const int32_t kind = Number();
        if (kind < 0 || kind > 2) return Unhandled("TriggerID: {0}, 未处理参数: {1}");
        return Fact(uid != 0 && (kind == 0 || isWorn == (kind == 2)));
    };
    HeroController& heroes = HeroController::Instance();
    switch (c_.Condition) {
    case TotalBagEquipCount: return Compare(FreeEquipment(Number()));
    case BagEquipCountByLv:
        return With([&](int32_t lv) {
            return Compare(
                std::ssize(equipment([&](const EquipData& piece) { return piece.Lv <= lv && !piece.IsEquipped(); })));
        });
    case OwnSuitEquip:
        return Fact(!equipment([part = Number()](const EquipData& piece) {
                         return piece.IsSuit() && (part == 0 || static_cast<int32_t>(piece.PartType) == part);
                     }).empty());
    case OpennedPartEquipBag:
        return With<config::EquipType>([&](config::EquipType part) { return Fact(IsPublished(c_.Condition, part)); });
    case StrengthenEquipCount: return Compare(EquipmentController::Instance().EquipStrengthenCount());
    case ReplacedEquipStrengthenLv: {
        const auto piece = Published<Ref<EquipData>>(c_.Condition);
        return piece && Compare(piece->StrengthenLv);
    }
    case PutMat: // the parameter has to be 4
        if (Number() != 4) return Unhandled("未处理类型: {1}");
        return Fact(!EquipmentStrengthenController::Instance().StrengthenMats.empty());
    case EquipmentInStrengthen: {
        if (Number() < 1 || Number() > 6) return Unhandled("参数错误, partID: {1}");
        const EquipData* piece = EquipmentStrengthenController::Instance().CurrentStrengthenEquip;
        return Fact(piece && static_cast<int32_t>(piece->PartType) == Number());
    }

    case OwnQualityWeaponCount:
        return With([&](int32_t quality) {
            return Compare(std::ssize(WeaponController::Instance().GetWeaponsByQuality(TableQuality(quality))));
        });
    case WeaponCanAscend: return Fact(WeaponController::Instance().HasCanAscend());
    case PutAscendWeapon: {
        const auto uid = Published<int64_t>(c_.Condition);
        return isPut(uid, heroes.GetWeaponWearer(uid) != nullptr);
    }

    case OwnSkillStone:
        GAME_ERROR("这里不能在用skillStoneID判断了，需要用skillStoneUID");
        return With<int64_t>([&](int64_t uid) { return Fact(SkillStoneController::Instance().HasSkillStone(uid)); });
    case SkillStoneCanAscend:
        if (Number() < 0 || Number() > 2) return Fact(Unhandled("未处理参数, param: {1}"));
        return Fact(HasStoneToAscend(Number()));
    case WearedSkillStoneCanAscend: return Fact(AnyActiveHero(WearsStoneToAscend));
    case PutAscendSkillStone: {
        const auto uid = Published<int64_t>(c_.Condition);
        return isPut(uid, heroes.GetStoneWearer(uid) != nullptr);
    }
    case PutAscendFodderNum: return Compare(Published<int32_t>(c_.Condition));
    case PutAscendFodderLocationInList:
        return With([&](int32_t index) {
            const auto places = Published<std::map<int32_t, bool>>(c_.Condition);
            const auto place = places.find(index);
            return Fact(place != places.end() && place->second);
        });

    case UpgradeFodderCount: return Compare(FodderController::Instance().GetFirstUpgradeCostFodderCount());
    case OwnFodderNum: return With([&](int32_t id) { return Compare(FodderController::Instance().GetCount(id)); });
    case OwnToken:
        return With<config::Token>(
            [&](config::Token token) { return Compare(TokenController::Instance().GetToken(token)); });
    case GiftPackNumInBag:
        return With([&](int32_t id) { // 0: of all packs
            int64_t held = 0;
            for (const Ref<GiftPack>& pack : GiftPackController::Instance().GetAllGiftPacks())
                if (id == 0 || pack->ID == id) held += pack->Num;
            return Compare(held);
        });
    default: return AnswerAboutFeatures();
    }
}

bool Question::AnswerAboutFeatures() const {
    using enum GuideConditionType;
    GuideController& counters = GuideController::Instance();
    PublicTalentController& talents = PublicTalentController::Instance();
    const AfkController& idle = AfkController::Instance();
    switch (c_.Condition) {
    case CommodityPurchasedCount:
        return With([&](int32_t id) { return Compare(ShopController::Instance().GetCommodityPurchasedCount(id)); });
    case CommodityCanPurchase:
        return With([&](int32_t id) { return Fact(bool(ShopController::Instance().IsPurchasableByAny(id))); });
    case ActivatedPublicTalentNum: return Compare(talents.GetActivatedNum(static_cast<TalentSizeFilter>(Number())));
    case PublicTalentCanActive: return Fact(talents.HasAnyCanActive(static_cast<TalentSizeFilter>(Number())));
    case IsFreeRelicShop: return Fact(IsFreeRelicShopOpen());

    case AfkRewardGetCount: return Compare(counters.TotalAfkRewardTimes());
    case AccelerateAfkCount: return Compare(counters.TotalAfkAccelerateTimes());
    case AfkTreasureUpgradeCount: return Compare(counters.TotalAfkUpgradeTimes());
    case AfkRewardCanGet: return Fact(!idle.Rewards().empty());
    case AfkTreasureCanUpgrade: return Fact(idle.TreasureCanUpgrade());
    case AfkDispatchingNum: return Compare(idle.GetDispatchingNum());
    case AfkCanDispatchingNum: return Compare(idle.GetCanDispatchingNum());
    case CanAccelerateAfk: return Fact(idle.CanAccelerate());

    case GachaTimes: {
        const int32_t pool = Number();
        return Compare(pool == 0 ? counters.GetTotalGashaponTimes() : counters.GetGashaponTimes(pool));
    }
    case SelectedGachaPool: {
        const auto pool = GashaponController::Instance().CurSelectedPool();
        return Fact(pool && pool->ID == Number());
    }
    case DrawCount: return Compare(ShopDrawController::Instance().GetTotalDrawTimes());
    case TodayHighestScore:
        if (const auto race = BaseRacingController::Find(config::PlayMode{Number()}))
            return Compare(race->MaxScoreToday());
        return false;
    case RacingTaskRewardCount:
        return Compare(static_cast<int32_t>(std::ranges::count(
            RacingController::Instance().GetPresentTasksByMaxScoreToday(), RacingTaskStatus::Awarded,
            &MinRacingTask::Status)));
    case FirstCharged: return Fact(GiftBagFirstChargeController::Instance().FirstChargeData().IsCharged);

    case WearWeaponCanStrengthen: return false;
    default: GAME_ERROR("ID: {0}未处理引导条件, condition.Condition: {1}", triggerID_, c_.Condition); return false;
    }
}

bool Question::Answer() const {
    using enum GuideConditionType;
    GuideController& counters = GuideController::Instance();
    RegionController& regions = RegionController::Instance();
    switch (c_.Condition) {
    case UIShow: return IsViewShown();
    case UIComponentShow: return IsComponentShown();
    case RemainGuideID: return With([&](int32_t id) { return Fact(GuideManager::Instance().FindGuideID(id)); });
    case FinishedBehavic: {
        const auto finished = Published<std::vector<std::string>>(c_.Condition);
        return Fact(std::ranges::find(finished, std::string_view(c_.ConditionParam1)) != finished.end());
    }

    case LevelProgress:
        return With([&](int32_t id) {
            return Compare(AdventureController::Instance().GetLevelData(id)->GetForemostProgress());
        });
    case LevelUnlocked: return With([&](int32_t id) { return Fact(IsLevelUnlocked(id)); });
    case QuestState:
        return With(
            [&](int32_t id) { return Compare(static_cast<int32_t>(QuestController::Instance().GetQuestState(id))); });
    case CurrentRegion: return With([&](int32_t id) { return Fact(regions.SelectedRegionID() == id); });
    case CurrentRegionDifficulty:
        return With([&](int32_t id) {
            return regions.SelectedRegionID() == id &&
                   Compare(static_cast<int32_t>(regions.GetRegionDifficultyType(id)));
        });
    case SelectedChapterDifficulty: {
        const Maybe<ChapterDifficulty> selected = regions.SelectedChapterDifficulty();
        if (!selected) return false;
        int32_t level = selected->DifficultyLevel;
        if (Number() == 0) return Compare(level);
        if (selected->ID != Number()) return false;
        if (int32_t shown = 0; ConditionTypeParamHelper::TryGet(c_.Condition, shown)) level = shown;
        return Compare(level);
    }

    case ChallengeGrade: return Compare(Published<int32_t>(c_.Condition));
    case CurrentSelectedCommodity:
    case GoodsMsgWndShow: {
        int32_t shown = 0;
        return ConditionTypeParamHelper::TryGet(c_.Condition, shown) &&
               With([&](int32_t id) { return Fact(shown == id); });
    }
    case CurSelectedSkillStone:
    case OpenLevelWndView: return With([&](int32_t id) { return Fact(IsPublished(c_.Condition, id)); });
    case IsSpecialBag:
    case IsSmashBag: return Fact(Published<bool>(c_.Condition));

    case WeaponStrengthenCount: return Compare(counters.WeaponStrengthenTimes());
    case WeaponReplacedCount:
        return Compare(Number() == 0 ? counters.GetAllQualityWeaponTakOnTimes()
                                     : counters.GetWeaponTakeOnTimes(TableQuality(Number())));
    case SkillStoneAscendCount: return Compare(counters.SkillStoneAscendTimes());
    case WeaponOrSkillStoneStrenghenCount:
        return Compare((Number() == 2 ? 0 : counters.WeaponStrengthenTimes()) +
                       (Number() == 1 ? 0 : counters.SkillStoneStrengthenTimes()));
    default: return AnswerAboutHeroes();
    }
}

} // namespace

bool GuideTrigger::CheckCondition(const config::GuideCondition& condition) const {
    return Question(ID(), condition).Answer();
}

bool GuideTrigger::CheckConditions() const {
    const auto holds = [this](const config::GuideCondition& condition) { return CheckCondition(condition); };
    if (config_.Condition.empty()) return true;
    return config_.ConditionRelation ? std::ranges::all_of(config_.Condition, holds)
                                     : std::ranges::any_of(config_.Condition, holds);
}

} // namespace client
