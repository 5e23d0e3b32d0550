// Fills the calendar of a sign-in. Days have slots of their own, named "slot_7", or follow one another in "ListSlot".
#include "client/features/daily/activities/ScheduleActivityData.h"
#include "client/features/daily/activities/sign/ActivityModuleSign.h"
#include "client/features/daily/activities/sign/LocalActivityController_Sign.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/progress/quests/QuestDisplay.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ActivityScheduleDefine.h"
#include "config/records/SignActivityDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"

#include <charconv>

namespace client {

using config::QuestState;
using UiToolkitExtension::RefreshValue;
using UiToolkitExtension::Set;

namespace {

constexpr std::string_view SlotPrefix = "slot_";

// The filling and the clicks that both kinds of sign-ins share. The subclasses supply the texts,
// the times and whether rewards can still be claimed.
class SignWndHelper : public ActivityWndHelperBase {
protected:
    SignWndHelper(ui::Component& com, Object& shown, const SignQuests& sign)
        : ActivityWndHelperBase(com, shown), sign_(sign) {}

    virtual std::string Title() const = 0;
    virtual std::string Desc() const = 0;
    virtual void FillTime(ui::Component& time) = 0;
    // Hidden unless a subclass knows when the calendar goes on.
    virtual void FillResetTime(ui::Component& time) { time.SetVisible(false); }
    virtual bool IsActive() const = 0;

private:
    void Fill() override;
    void FillSlot(ui::Component& slot, const Ref<QuestData>& day);
    void OnSlotClicked(const Ref<QuestData>& day);

    // Belongs to the activity or module on show, which must therefore outlive this helper.
    const SignQuests& sign_;
};

// From 1; 0 if the name has no number.
size_t SlotNumber(const ui::Component& slot) {
    const std::string& name = slot.Name();
    size_t number = 0;
    // Skips the prefix and reads the digits: "slot_7" gives 7. For a bare "slot_" the range is
    // empty and number keeps its 0. The min keeps the start within names shorter than the prefix.
    std::from_chars(name.data() + std::min(name.size(), SlotPrefix.size()), name.data() + name.size(), number);
    return number;
}

void SignWndHelper::Fill() {
    // A copy from which each day with a slot of its own is taken out; what remains goes to the
    // list.
    std::vector<Ref<QuestData>> listed = sign_.Days();
    const auto ownSlot = [&](ui::Component& slot) {
        const size_t number = SlotNumber(slot);
        // Slots count from 1 and days from 0. With 7 days, slot_7 shows the day at index 6, while
        // slot_8 and a slot without a number are hidden. This check also keeps the index below in
        // range.
        slot.SetVisible(number > 0 && number <= sign_.Days().size());
        if (!slot.IsVisible()) return;
        FillSlot(slot, sign_.Days()[number - 1]);
        // Keeps the day from appearing a second time in the list.
        std::erase(listed, sign_.Days()[number - 1]);
    };
    FillChildren(Com(), {{"title", [&](ui::TextField& text) { Set(&text, Title()); }},
                         {"desc", [&](ui::TextField& text) { Set(&text, Desc()); }},
                         {"resetTime", [&](ui::Component& time) { FillResetTime(time); }},
                         {"time", [&](ui::Component& time) { FillTime(time); }},
                         {SlotPrefix, ownSlot}});
    // Needs a pass of its own: the list may be filled only after all the slots have taken their
    // days, whatever the order of the children. With 7 days and just a slot_7, the list gets days
    // 1 to 6.
    FillChildren(Com(), {{"listSlot", [&](ui::List& list) {
                              FillList<ui::Component>(
                                  &list, listed, [&](ui::Component& slot, const auto& day) { FillSlot(slot, day); });
                          }}});
}

void SignWndHelper::FillSlot(ui::Component& slot, const Ref<QuestData>& day) {
    const StuffData::Stuffs& rewards = day->GetRewards();
    // A slot has room for one reward, the first. A day without rewards gets an empty icon and
    // number.
    const Ref<StuffData> reward = rewards.empty() ? nullptr : rewards.front();
    FillChildren(slot,
                 {{"icon", [&](ui::Loader& icon) { icon.SetUrl(reward ? reward->Icon(IconType::MediumIcon) : ""); }},
                  {"num", [&](ui::TextField& text) { RefreshValue(&text, "num", reward ? reward->DisplayNum() : ""); }},
                  {"day", [&](ui::TextField& text) { Set(&text, day->Desc()); }}});
    TrySelectPage(slot, "ctrlReward", QuestDisplay::PageOf(day->State()));
    // Without a reward there is no quality to show, and the controller stays on the page it had.
    if (reward) TrySelectPage(slot, "CtrlOriginQuality", static_cast<int>(reward->OriginQuality()));
    // The handler keeps its own reference to the day, and OnSlotClicked reads the state at the
    // tap, so a day completed since the filling can be claimed.
    slot.OnClick().Set(Bind(this, [this, day] { OnSlotClicked(day); }));
}

// A day that can't be claimed, whether still to come or already claimed, shows its first reward
// instead; without rewards the tap does nothing.
void SignWndHelper::OnSlotClicked(const Ref<QuestData>& day) {
    if (day->State() != QuestState::Complete) {
        if (!day->GetRewards().empty()) GeneralStuffShow::GeneralClickCallBack(day->GetRewards().front());
        return;
    }
    // Asked at the tap, since the activity may end while its window is open. The player then gets
    // a message instead of a claim.
    if (!IsActive()) return MessageBoxView::ShowTips(config::MessageType::RewardExpiredSignActivity);
    // Hands over all the days, not just the tapped one.
    ActivityRefreshHelper::ClaimQuests(sign_.Days());
}

// --- the two kinds of sign-ins

class ScheduleSignActivityHelper final : public SignWndHelper {
public:
    using Shown = ActivityModuleSign;
    // The base keeps a reference to module.Sign, so the module must stay alive as long as the
    // helper.
    ScheduleSignActivityHelper(ui::Component& com, Shown& module)
        : SignWndHelper(com, module, module.Sign), module_(module) {}

private:
    // The title is the name of the whole scheduled activity, not the module's own name.
    std::string Title() const override { return LocalizedStr(module_.Parent.ScheduleDefine.NameText); }
    // Empty if the tables don't know the sign-in.
    std::string Desc() const override {
        return module_.Sign.Define() ? LocalizedStr(module_.Sign.Define()->DescText) : std::string();
    }
    // The time is bound to Filled(), the scope of this filling.
    void FillTime(ui::Component& time) override { ActivityRefreshHelper::RefreshAsTime(time, module_, Filled()); }
    bool IsActive() const override { return module_.IsActive(); }

    const Shown& module_;
};
ACTIVITY_WND_HELPER(ScheduleSignActivityHelper)

class SignActivityActivityWndHelper final : public SignWndHelper {
public:
    using Shown = ActivityData_Sign;
    // The local kind takes its texts from the activity's own data, not from the sign-in table, so
    // they need no check for a missing row.
    SignActivityActivityWndHelper(ui::Component& com, Shown& activity)
        : SignWndHelper(com, activity, activity.Sign), activity_(activity) {}

private:
    std::string Title() const override { return activity_.Name(); }
    std::string Desc() const override { return LocalizedStr(activity_.Define.DecText); }
    void FillTime(ui::Component& time) override { ActivityRefreshHelper::RefreshAsTime(time, activity_, Filled()); }
    bool IsActive() const override { return activity_.IsActive(); }

    // Until the calendar goes on.
    void FillResetTime(ui::Component& time) override {
        // An activity whose type is None has no next day to wait for: the child is hidden and no
        // countdown starts.
        const config::RefreshType type = activity_.Define.RefreshType;
        time.SetVisible(type != config::RefreshType::None);
        if (!time.IsVisible()) return;
        // The helper gives the time left, but the countdown is run to a point in time: at game
        // time 1000 with 600 left, it runs to 1600. The countdown is handed to Filled(), so that
        // it belongs to this filling of the window.
        const int64_t next = TimeUtility::GetGameTime() + TimeUtility::GetNextRefreshTimeDiffByRefreshType(type);
        FillChildren(
            time,
            {{"time", [&](ui::TextField& text) { Filled().Add(Countdown::Run(&text, next, {.variable = "time"})); }}});
    }

    const Shown& activity_;
};
ACTIVITY_WND_HELPER(SignActivityActivityWndHelper)

} // namespace
} // namespace client
