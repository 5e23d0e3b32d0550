/*
 * Runs a light around a window's prizes and ends on the won ones. Fill must come first: it stores
 * the prizes and finds a light for each slot, both of which a spin uses by the same index. Show
 * masks the window, lets Spin move the light, and on its way out shows rewards that are already
 * granted, so a failed or skipped animation costs the player nothing. The last stop is kept
 * between spins, and the next one starts there.
 */
#include "client/features/daily/activities/draws/Roulette.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "base/Subscription.h"
#include "base/Text.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/ChildRules.h"
#include "platform/time/Random.h"
#include "platform/time/Waits.h"

#include <algorithm>

namespace client {

MoveTimeCurve::MoveTimeCurve() : a_(Random::Range(0.05f, 0.2f)), b_(Random::Range(0.01f, 0.05f)) {}

float MoveTimeCurve::Get(float point) const {
    // Maps the way to -1 to 1, so the square is largest at both ends and 0 in the middle. With a_
    // 0.1 and b_ 0.02 a step takes 0.12 seconds at the ends, 0.045 at a quarter and 0.02 halfway.
    const float x = (point - 0.5f) * 2;
    return std::clamp(x * x * a_ + b_, b_, 1.f);
}

// --- the slots

namespace {

constexpr std::string_view SlotPrefix = "Slot_";
constexpr std::string_view MaskController = "CtrlMask";

// From 1; 0 for a name without a number.
size_t SlotNumber(std::string_view name) {
    const size_t number = base::ParseNumber<size_t>(name.substr(SlotPrefix.size())).value_or(0);
    if (number > 0) return number;
    EngineLog::Error("Slot组件名称非法: " + std::string(name));
    return 0;
}

bool IsShownAs(const StuffData& item, const StuffData& prize) {
    // Kind and number must both agree, so 2 of an item don't match a slot that shows 5. The
    // OriginData counts as well, for items that carry another form of themselves.
    const auto isSame = [&](const StuffData& one) { return one.IsSimilar(prize) && one.Num == prize.Num; };
    return isSame(item) || (item.OriginData && isSame(*item.OriginData));
}

} // namespace

void Roulette::Fill(const ui::Component& wnd, const StuffData::Stuffs& prizes) {
    prizes_ = prizes;
    lights_.assign(prizes.size(), nullptr);
    const auto fillSlot = [&](ui::Component& slot) {
        const size_t number = SlotNumber(slot.Name());
        slot.SetVisible(number > 0 && number <= prizes.size());
        if (!slot.IsVisible()) return;
        FillChildren(slot, {{"RewardCom", [&](ui::Component& cell) {
                                 ActivityRefreshHelper::RefreshAsRewardCom(cell, prizes[number - 1]);
                             }}});
        Maybe<ui::Controller> light = slot.GetController("Rolling");
        const auto lamp = wnd.GetChild<ui::Component>(Format("Rolling_{0}", number));
        // The slot's own controller goes first. If neither exists the entry stays null, and Light
        // passes over it.
        if (!light && lamp) light = lamp->GetController("Rolling");
        lights_[number - 1] = light.Get();
    };
    // It only takes touches if something listens there.
    const auto fillMask = [](ui::Loader& mask) { mask.OnClick().Set([] {}); };
    FillChildren(wnd, {{SlotPrefix, fillSlot}, {"Mask", fillMask}});
}

void Roulette::Light(size_t slot, bool isOn) {
    if (slot < lights_.size() && lights_[slot]) lights_[slot]->SetSelectedIndex(isOn);
}

bool Roulette::IsMasked(const ui::Component& wnd) {
    const auto mask = wnd.GetController(MaskController);
    return mask && mask->SelectedIndex() == 1;
}

// --- a draw

std::vector<size_t> Roulette::FindStops(const StuffData::Stuffs& items, const StuffData::Stuffs& prizes) {
    std::vector<size_t> stops;
    for (const Ref<StuffData>& item : items) {
        std::vector<size_t> free;
        // Equal prizes may fill several slots, and one free slot is picked at random. Each slot is
        // used once: two equal items on slots 0 and 4 take both, and a third is skipped, so the
        // result can be shorter than the items.
        for (size_t slot = 0; slot < prizes.size(); slot++)
            if (IsShownAs(*item, *prizes[slot]) && std::ranges::count(stops, slot) == 0) free.push_back(slot);
        if (free.empty())
            GAME_WARNING("查找索引失败，跳过，物品：name: {0} count: {1}", item->Name(), 0);
        else
            stops.push_back(free[static_cast<size_t>(Random::Range(0, static_cast<int>(free.size())))]);
    }
    return stops;
}

Task<> Roulette::Show(ui::Component& wnd, Draw draw) {
    const Ref<ui::Controller> mask(wnd.GetController(MaskController));
    if (mask) mask->SetSelectedIndex(1);
    // Runs when the coroutine's frame is destroyed, at its normal end as well as on cancellation.
    // It holds its own copy of the rewards and a reference to the mask.
    const Subscription end([mask, rewards = draw.Rewards] {
        RewardFlow::Show(rewards, [] { LocalActivityController::Instance().OnUpdatedActivity(); });
        if (mask) mask->SetSelectedIndex(0);
    });
    for (size_t slot = 0; slot < lights_.size(); slot++) Light(slot, false);
    if (!draw.SkipsAnimation) co_await Spin(draw.Shown);
}

Task<> Roulette::Spin(StuffData::Stuffs items) {
    const std::vector<size_t> stops = FindStops(items, prizes_);
    if (stops.empty()) {
        GAME_ERROR("找不到任何一个合适的停留物品");
        co_return;
    }
    const size_t count = prizes_.size();
    const size_t turns = static_cast<size_t>(Random::Range(2, 5));
    // Completes the round to slot 0, adds whole turns, then goes on to the stop. With 8 slots, a
    // last stop of 3, 2 turns and a stop at 5 this is 5 + 16 + 5 = 26 steps, and 3 + 26 = 29 is
    // slot 5 again.
    const size_t steps = count - lastStop_ % count + turns * count + stops.front();
    // The floor keeps the division below from a zero or negative speed.
    const float speed = std::max(0.01f, ARPGBasicConfig::Instance().TurntableSpeedScale);
    const MoveTimeCurve curve;
    size_t lit = lastStop_ % count;
    lastStop_ = stops.front();
    for (size_t step = 0; step < steps; step++) {
        Light(lit, false);
        lit = (lit + 1) % count;
        Light(lit, true);
        co_await Seconds(curve.Get(static_cast<float>(step) / static_cast<float>(steps)) / speed);
    }
    // The light has run to the first stop only; now all stops light up together, for half a second
    // before the rewards appear.
    Light(lit, false);
    for (const size_t stop : stops) Light(stop, true);
    co_await Seconds(0.5f);
}

} // namespace client
