/*
 * Plays the queued flights of tokens and hero experience, starting at most one per late update.
 * OnDataArrived puts arrivals in a waiting list, from which StartNext takes the oldest, looks up
 * its target and table row, and hands the icons to the launcher. The flight's callbacks and the
 * count-up share one Running object, while running_ holds only weak references to it. An entry
 * therefore expires by itself once the flight and its count-up are over, and IsFlying needs no
 * explicit sign-off.
 */
#include "client/features/items/fly/FlyEffect.h"

#include "base/Logger.h"
#include "client/features/items/fly/FlyTargets.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/items/fly/views/FlyTokenRootView.h"
#include "config/DefineExtensions.h"
#include "config/records/FlyEffectDefine.h"
#include "platform/loop/Loop.h"
#include "platform/time/Waits.h"

#include <algorithm>
#include <cmath>

namespace client {

// A flight counts as running for as long as its icons or its count-up refer to this.
struct FlyEffect::Running final : Object {
    Ref<FlyEffectShowData> data;
    int32_t id = 0;
    float countUpSeconds = 0;
    Action onCountUp;
    ShowEnd end;
};

namespace {

constexpr int32_t MostTokenIcons = 80; // the size of the icon pool

template <class Held>
Task<> EndShowAfter(float seconds, Held started) {
    // The local is destroyed when the body finishes, whereas the parameter would last as long as
    // the coroutine's frame and could keep IsFlying true for too long.
    const Held held = std::move(started);
    co_await Seconds(seconds);
    held->end();
}

} // namespace

void FlyEffect::PlayToken(config::Token token, int32_t num) {
    const auto data = Make<FlyEffectShowData>(config::GoodsType::Token, static_cast<int32_t>(token));
    data->Num = num;
    ShowSystemRefactor::Instance().PlayImmediately(Ref<BaseShowData>(data));
}

int32_t FlyEffect::FlyNum(const config::FlyEffectDefine& define, int32_t num) {
    if (num <= define.ConstNum) return std::min(num, MostTokenIcons);
    // With ConstNum 10 and Base 10, a gain of 2000 adds log10(2000) = 3.3, cut to 3, and so flies
    // 13 icons. A Base of 1 or less has no usable logarithm and adds nothing.
    const float more = define.Base > 1 ? static_cast<float>(std::log(num) / std::log(define.Base)) : 0;
    return std::clamp(define.ConstNum + static_cast<int32_t>(more), 1, MostTokenIcons);
}

void FlyEffect::OnInitialize() {
    FlyTokenDataManager::CreateInstance();
    ShowSystemRefactor& shows = ShowSystemRefactor::Instance();
    scope_.Add(Loop::On(Phase::Late, Bind<&FlyEffect::StartNext>(this)));
    // Both kinds share one handler and one waiting list, so they play in order of arrival.
    scope_.Add(shows.Subscribe<FlyExpEffectShowData>(Bind<&FlyEffect::OnDataArrived>(this)));
    scope_.Add(shows.Subscribe<FlyEffectShowData>(Bind<&FlyEffect::OnDataArrived>(this)));
}

void FlyEffect::OnDataArrived(FlyEffectShowData& data, DataOperator op, const ShowEnd& end) {
    if (op == DataOperator::Add) {
        GAME_LOG_T("飞行特效", "OnAddData");
        showDatas_.push_back({&data, end});
    } else if (op == DataOperator::Remove) {
        // Dropping an item ends its show, which can start the next one. So that happens last.
        const std::deque<Waiting> dropped = std::exchange(showDatas_, {});
        GAME_LOG_T("ShowSystemRefactor", "FlyEffectRefactor : 移除所有数据");
        // IsFlying must be false from here on, even while a reference to a cleared flight is still
        // held somewhere.
        running_.clear();
        launcher_.Clear();
        countUps_.End();
    }
}

bool FlyEffect::IsFlying(config::GoodsType effectType, int32_t id) const {
    const auto runs = [&](const WeakRef<Running>& one) {
        return one && one->data->Type == effectType && one->id == id;
    };
    // A waiting flight is matched by type alone: while gold waits, the answer is true for every
    // other token as well.
    const auto waits = [&](const Waiting& one) { return one.data->Type == effectType; };
    return std::ranges::any_of(running_, runs) || std::ranges::any_of(showDatas_, waits);
}

// A flight that can't be played ends its show by dropping `next`.
void FlyEffect::StartNext() {
    if (showDatas_.empty()) return;
    GAME_LOG_T("飞行特效", " 接收到新的数据");
    const Waiting next = std::move(showDatas_.front());
    showDatas_.pop_front();
    const FlyEffectShowData& data = *next.data;
    const std::optional<FlyHelper> helper = FlyTargets::HelperOf(data);
    if (!helper || data.Num < 1) return;
    const FlyTarget target = FlyTargets::Find(*helper, data);
    // Hero experience shares the table row with ID 0, whichever hero gains it. The running flight
    // stores that 0 too, so IsFlying finds it only when asked for ID 0.
    const int32_t id = data.Type == config::GoodsType::HeroExp ? 0 : data.ID;
    const auto define = config::DefineHelper::GetFlyEffectDefineByTypeAndID(data.Type, id);
    if (!define) return;

    const auto running = Make<Running>();
    running->data = next.data;
    running->id = id;
    // The count-up covers the gaps between units, capped at MaxNum: with FlyInterval 0.1, MaxNum
    // 10 and a gain of 4 it takes 0.1 * 3 = 0.3 seconds.
    running->countUpSeconds = define->FlyInterval * static_cast<float>(std::min(define->MaxNum, data.Num) - 1);
    running->onCountUp = target.OnBegin;
    running->end = next.end;
    // Expired entries are removed at each start, which keeps the list from growing over a session.
    std::erase_if(running_, [](const WeakRef<Running>& one) { return !one; });
    running_.emplace_back(running);

    GAME_LOG_T("ShowSystemRefactor", "FlyEffectRefactor : 开始飞代币");
    Flight flight{.Timing = FlyTiming::Of(*define), .StartPos = target.StartPos, .EndPos = target.EndPos};
    ui::Component* layer = FlyTokenRootView::Layer();
    for (int32_t i = FlyNum(*define, data.Num); i > 0; i--)
        flight.Icons.push_back(Make<FlyEffectItem>(data.Type, data.ID, *define, layer, 0));
    flight.OnFirstReach = data.OnFirstReach;
    // Capturing `running` keeps the flight listed until the first icon lands; from then on the
    // count-up coroutine holds it as well.
    if (target.CountsUp && !data.OnFirstReach) flight.OnFirstReach = [this, running] { TweenAddToken(running); };
    // The show ends once the icons have been sent off, without waiting for them to land, so the
    // next show can overlap the rest of this flight.
    flight.OnAllLaunched = [running] { running->end(); };
    launcher_.Launch(std::move(flight));
}

void FlyEffect::TweenAddToken(const Ref<Running>& running) {
    countUps_.Run(EndShowAfter(running->countUpSeconds, running));
    if (running->onCountUp) running->onCountUp();
}

} // namespace client
