// The red dots of ascending and morphing.
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneEvents.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/FodderEvents.h"
#include "client/features/items/stuff/StuffEvents.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "framework/reddot/RPath.h"

#include <algorithm>

namespace client {

namespace {

using config::SkillStoneType;

// Filter for NewStuff: lets the event through if the item is an Item or derived from it. Null
// gives false, as dynamic_cast of null is null.
template <class Item>
bool IsKind(StuffData* stuff) {
    return dynamic_cast<Item*>(stuff) != nullptr;
}

// Both dots are set anew on each run, so a false answer puts a dot out just as a true one lights
// it. The handler needs no separate path for clearing.
void CheckWeaponAscension() {
    const WeaponController& weapons = WeaponController::Instance();
    RedPointController& dots = RedPointController::Instance();
    dots.Active(RPath::HasAnyCanQuickAscend_Weapon, weapons.HasAnyWeaponCanQuickAscend());
    dots.Active(RPath::HasWeaponCanAscend, weapons.HasCanAscend());
}

// Sets two dots for each stone type in ByType. A further type needs a row there, or this check
// would leave its dots untouched.
void CheckStoneAscension() {
    struct Paths {
        SkillStoneType type;
        std::string_view quickAscend;
        std::string_view ascend;
    };
    static constexpr Paths ByType[] = {
        {SkillStoneType::Smash, RPath::HasAnyCanQuickAscend_SkillStone_Smash, RPath::HasSmashSkillStoneCanAscend},
        {SkillStoneType::Special, RPath::HasAnyCanQuickAscend_SkillStone_Special, RPath::HasSpecialSkillStoneCanAscend},
        {SkillStoneType::Amulet, RPath::HasAnyCanQuickAscend_SkillStone_Amulet, RPath::HasAmuletSkillStoneCanAscend},
    };
    const SkillStoneController& stones = SkillStoneController::Instance();
    RedPointController& dots = RedPointController::Instance();
    for (const Paths& paths : ByType) {
        // The type is compared first, so CanAscend is asked just of stones of the row's type. The
        // scan ends at the first one that can ascend, and an empty list gives false.
        const auto canAscend = [&](const Ref<SkillStone>& stone) {
            return stone->SkillStoneType() == paths.type && stone->CanAscend(true);
        };
        dots.Active(paths.quickAscend, stones.HasStoneTypeCanQuickAscend(paths.type));
        dots.Active(paths.ascend, std::ranges::any_of(stones.GetAllSkillStones(), canAscend));
    }
}

// The quick ascension button in UI_AscendBag subscribes to the first of these paths when the bag
// is open for retinues, so a change of path here has to be made there too.
void CheckRetinueAscension() {
    const RetinueController& retinues = RetinueController::Instance();
    RedPointController& dots = RedPointController::Instance();
    dots.Active(RPath::HasRetinueCanAscend_HasRetinueCanQuickAscend, retinues.HasCanQuickAscend());
    dots.Active(RPath::HasRetinueCanAscend, retinues.HasCanAscend());
}

// Gives three answers for three dots, which is why MorphRedPointHandler registers it with Check,
// while the single weapon dot takes a predicate.
void CheckStoneMorphs() {
    const SkillStoneController& stones = SkillStoneController::Instance();
    RedPointController& dots = RedPointController::Instance();
    dots.Active(RPath::HasSmashSkillStoneCanMorph, stones.HasAnySkillStoneCanMorph(SkillStoneType::Smash));
    dots.Active(RPath::HasSpecialSkillStoneCanMorph, stones.HasAnySkillStoneCanMorph(SkillStoneType::Special));
    dots.Active(RPath::HasAmuletSkillStoneCanMorph, stones.HasAnySkillStoneCanMorph(SkillStoneType::Amulet));
}

} // namespace

// NewStuff is the one event with a filter here; the others recheck whatever they carry. An event
// that can change the answers of CheckWeaponAscension has to be listed, or the dots stay stale
// until a listed one fires.
RED_POINT_HANDLER(WeaponQuickAscendRedPointHandler) {
    handler.Check(&CheckWeaponAscension, Recheck::EndOfFrame)
        .On(EventDef::NewStuff, &IsKind<Weapon>)
        .On(EventDef::WeaponRemoved)
        .On(EventDef::WeaponAdded)
        .On(EventDef::OnHeroWeaponChange)
        .On(EventDef::OnFodderChanged);
}

// One check covers the three stone types, so a new Smash stone also recomputes the dots of Special
// and Amulet.
RED_POINT_HANDLER(SkillStoneQuickAscendRedPointHandler) {
    handler.Check(&CheckStoneAscension, Recheck::EndOfFrame)
        .On(EventDef::NewStuff, &IsKind<SkillStone>)
        .On(EventDef::SkillStoneRemoved)
        .On(EventDef::SkillStoneAdded)
        .On(EventDef::OnHeroSkillStoneChanged)
        .On(EventDef::OnFodderChanged);
}

// The filter names RetinueBase, so new retinues of derived classes trigger the check as well.
RED_POINT_HANDLER(RetinueQuickAscendRedPointHandler) {
    handler.Check(&CheckRetinueAscension, Recheck::EndOfFrame)
        .On(EventDef::NewStuff, &IsKind<RetinueBase>)
        .On(EventDef::RetinueRemoved)
        .On(EventDef::RetinueAdded)
        .On(EventDef::OnHeroRetinueChange)
        .On(EventDef::OnFodderChanged);
}

// Weapons and stones are registered apart, so a new weapon doesn't recompute the stone dots, nor a
// new stone the weapon dot.
RED_POINT_HANDLER(MorphRedPointHandler) {
    const auto weaponsCanMorph = [] { return WeaponController::Instance().HasAnyWeaponCanMorph(); };
    handler.Dot(RPath::HasWeaponCanMorph, weaponsCanMorph, Recheck::EndOfFrame)
        .On(EventDef::NewStuff, [](StuffData* stuff) { return IsKind<Weapon>(stuff) || IsKind<Fodder>(stuff); })
        .On(EventDef::OnFodderChanged)
        .On(EventDef::WeaponRemoved)
        .On(EventDef::WeaponAdded);
    // Fodder passes this filter beside stones. The ascension handlers above let no fodder through
    // NewStuff and follow it by OnFodderChanged alone.
    handler.Check(&CheckStoneMorphs, Recheck::EndOfFrame)
        .On(EventDef::NewStuff, [](StuffData* stuff) { return IsKind<SkillStone>(stuff) || IsKind<Fodder>(stuff); })
        .On(EventDef::OnFodderChanged)
        .On(EventDef::SkillStoneRemoved)
        .On(EventDef::SkillStoneAdded);
}

} // namespace client
