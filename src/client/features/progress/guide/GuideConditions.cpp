/*
 * Answers the conditions under which the tutorial's triggers may act. CheckConditions puts the
 * conditions of a trigger to CheckCondition, which wraps each in a short-lived GuideQuestion. Its
 * Answer asks the registered functions in turn until one knows the type of the condition. The
 * function at the end reads counters and stocks from controllers, and facts about screens from
 * ConditionTypeParamHelper. Those functions are registered before main runs, through the static
 * constants that GUIDE_CONDITIONS defines.
 */
#include "client/features/progress/guide/GuideConditions.h"

#include "base/Split.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/GiftPackController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/guide/GuideTrigger.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/ui/battle/rooms/RelicRoomView.h"
#include "client/ui/common/UiComponentExtension.h"
#include "framework/mvc/UIManager.h"
#include "framework/mvc/ViewTable.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace client {

class HallView;

using config::ConditionOperator;
using config::GuideConditionType;

namespace {

// Filled during static initialisation.
std::vector<GuideQuestion::Answers>& AllAnswers() {
    // A local static is built at the first call, so a source file can register its function
    // however early its own statics are initialised.
    static std::vector<GuideQuestion::Answers> answers;
    return answers;
}

bool IsFreeRelicShopOpen() {
    const Maybe<RelicRoomView> shop = UIManager::Instance().GetUI<RelicRoomView>();
    return shop && battle::GameCoreFacade::RogueEvent.IsInteractingWithKeeper() && shop->IsFirstRelicFree();
}

bool IsViewShown(const GuideQuestion& q) {
    // A screen may publish a name that has no view ID. Such a name is judged by the published
    // value alone.
    const bool isPublished = q.IsPublished(std::string(q.Parameter()));
    const int32_t viewID = UIID::GetID(q.Parameter());
    if (viewID == -1) return q.Fact(isPublished);
    // The shop is a window and a page of the hall.
    const UIBase* top = UIManager::Instance().PeekUI();
    // A published page counts only while the hall is on top of the stack, because a window that
    // covers the hall hides the page as well.
    return q.Fact(UIManager::Instance().UIIsShowingByID(viewID) ||
                  (isPublished && top && top->ID == UIID::GetID<HallView>()));
}

// The parameter is "Package/Component" or "Package/Component/Widget".
bool IsComponentShown(const GuideQuestion& q) {
    // The parts are views into the parameter, which belongs to the condition and outlives this
    // call.
    const std::vector<std::string_view> path = Split(q.Parameter(), "/");
    if (q.Parameter().empty()) return q.Unhandled("引导条件配置错误, TriggerID: {0}");
    if (path.size() != 2 && path.size() != 3) return q.Unhandled("未定义条件参数1的形式：{1}");
    const bool isWanted = q.Operator() == ConditionOperator::Is;
    if (!isWanted && q.Operator() != ConditionOperator::IsNot) return false;
    std::string shown;
    // With nothing published the condition fails under both operators, so IsNot doesn't hold
    // either.
    if (!ConditionTypeParamHelper::TryGet(GuideConditionType::UIComponentShow, shown)) return false;

    // The search through the whole UI comes last
    const std::string name = std::string(path[0]) + "/" + std::string(path[1]);
    const auto names = Split(shown, ConditionTypeParamHelper::UIComponentShowValueSplitter);
    // The published text is one name or several joined by the splitter. A name missing from it
    // settles the answer without a search: false for Is, true for IsNot.
    if (shown != name && std::ranges::find(names, name) == names.end()) return !isWanted;
    const std::string url = ui::Package::ItemUrl(path[0], path[1]);
    const Maybe<ui::Element> found = UiComponentExtension::GetChildRecursionByURL(ui::Root::Inst(), url, false);
    const Maybe<ui::Component> component = found ? found->AsComponent() : nullptr;
    // "Bag/Main" needs only the component, while "Bag/Main/Close" also needs the child Close
    // inside it. An element that isn't a component counts as not shown.
    const bool isShown =
        component && (path.size() == 2 || UiComponentExtension::GetChildRecursion(*component, path[2], path[0]));
    return isShown == isWanted;
}

} // namespace

// Only the five ordering operators are valid here. Is and IsNot belong to Fact and end in the
// error below, so the condition fails.
bool GuideQuestion::Compare(int64_t left, int64_t right) const {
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

// The log text can use {0} for the trigger's ID and {1} for the parameter.
bool GuideQuestion::Unhandled(std::string_view log) const {
    GAME_ERROR(log, triggerID_, c_.ConditionParam1);
    return false;
}

// The result exists only so that a static constant can be initialised with the call.
bool GuideQuestion::Add(Answers answers) {
    AllAnswers().push_back(answers);
    return true;
}

bool GuideQuestion::Answer() const {
    // The test is whether the optional holds a value, so an answer of false ends the search too.
    // The order of registration across source files isn't fixed, so a type should be answered by
    // one feature only.
    for (const Answers answers : AllAnswers())
        if (const std::optional<bool> answer = answers(*this)) return *answer;
    GAME_ERROR("ID: {0}未处理引导条件, condition.Condition: {1}", triggerID_, c_.Condition);
    return false;
}

// Types not listed here must reach the default and return nullopt. A plain false there would stop
// the search before other features are asked.
GUIDE_CONDITIONS(Common) {
    using enum GuideConditionType;
    GuideController& counters = GuideController::Instance();
    switch (q.Type()) {
    // The parameter picks the counter and CompareParam1 is the limit: parameter 12 with
    // GreaterOrEqual and 3 holds once GetAwakenActiveTimes(12) reaches 3.
    case AwakenActiveCount: return q.With([&](int32_t id) { return q.Compare(counters.GetAwakenActiveTimes(id)); });
    case UpgradeFodderCount: return q.Compare(FodderController::Instance().GetFirstUpgradeCostFodderCount());
    case OwnFodderNum: return q.With([&](int32_t id) { return q.Compare(FodderController::Instance().GetCount(id)); });
    case OwnToken:
        return q.With<config::Token>(
            [&](config::Token token) { return q.Compare(TokenController::Instance().GetToken(token)); });
    case GiftPackNumInBag:
        return q.With([&](int32_t id) { // 0: of all packs
            // Entries with the same ID are added up, so two of them with 2 and 3 packs count as 5.
            int64_t held = 0;
            for (const Ref<GiftPack>& pack : GiftPackController::Instance().GetAllGiftPacks())
                if (id == 0 || pack->ID == id) held += pack->Num;
            return q.Compare(held);
        });
    case IsFreeRelicShop: return q.Fact(IsFreeRelicShopOpen());

    case AfkRewardGetCount: return q.Compare(counters.TotalAfkRewardTimes());
    case AccelerateAfkCount: return q.Compare(counters.TotalAfkAccelerateTimes());
    case AfkTreasureUpgradeCount: return q.Compare(counters.TotalAfkUpgradeTimes());
    case GachaTimes: {
        // Number turns a parameter that isn't a number into 0, which selects the total of all
        // pools. With would fail the condition instead.
        const int32_t pool = q.Number();
        return q.Compare(pool == 0 ? counters.GetTotalGashaponTimes() : counters.GetGashaponTimes(pool));
    }
    case WearWeaponCanStrengthen: return false;
    case UIShow: return IsViewShown(q);
    case UIComponentShow: return IsComponentShown(q);
    case RemainGuideID: return q.With([&](int32_t id) { return q.Fact(GuideManager::Instance().FindGuideID(id)); });
    case FinishedBehavic: {
        // If nothing is published the list is empty, so Is fails and IsNot holds.
        const auto finished = q.Published<std::vector<std::string>>();
        return q.Fact(std::ranges::find(finished, std::string_view(q.Parameter())) != finished.end());
    }

    case QuestState:
        // The state is compared by its number, so Greater and Less depend on the order of the
        // enum's values.
        return q.With(
            [&](int32_t id) { return q.Compare(static_cast<int32_t>(QuestController::Instance().GetQuestState(id))); });
    case ChallengeGrade: return q.Compare(q.Published<int32_t>());
    case CurrentSelectedCommodity:
    case GoodsMsgWndShow: {
        int32_t shown = 0;
        // Both operators fail while nothing is published. The two types below differ: there IsNot
        // holds in that case.
        return ConditionTypeParamHelper::TryGet(q.Type(), shown) &&
               q.With([&](int32_t id) { return q.Fact(shown == id); });
    }
    case CurSelectedSkillStone:
    case OpenLevelWndView: return q.With([&](int32_t id) { return q.Fact(q.IsPublished(id)); });
    case IsSpecialBag:
    case IsSmashBag: return q.Fact(q.Published<bool>());

    case WeaponStrengthenCount: return q.Compare(counters.WeaponStrengthenTimes());
    case WeaponReplacedCount: // the tables count qualities from 1
        // Parameter 0 adds up all qualities, and parameter 3 reads Quality{2}.
        return q.Compare(q.Number() == 0 ? counters.GetAllQualityWeaponTakOnTimes()
                                         : counters.GetWeaponTakeOnTimes(config::Quality{q.Number() - 1}));
    case SkillStoneAscendCount: return q.Compare(counters.SkillStoneAscendTimes());
    case WeaponOrSkillStoneStrenghenCount:
        // Parameter 1 counts weapons only, 2 skill stones only, and other values both. With 4
        // weapon and 3 stone upgrades the results are 4, 3 and 7.
        return q.Compare((q.Number() == 2 ? 0 : counters.WeaponStrengthenTimes()) +
                         (q.Number() == 1 ? 0 : counters.SkillStoneStrengthenTimes()));
    default: return std::nullopt;
    }
}

bool GuideTrigger::CheckCondition(const config::GuideCondition& condition) const {
    // The question keeps a reference to the condition, so it mustn't outlive this statement.
    return GuideQuestion(ID(), condition).Answer();
}

bool GuideTrigger::CheckConditions() const {
    const auto holds = [this](const config::GuideCondition& condition) { return CheckCondition(condition); };
    // This has to come first, since any_of is false for an empty list and a trigger without
    // conditions would never act.
    if (config_.Condition.empty()) return true;
    // A set ConditionRelation demands all conditions, otherwise one is enough. Both searches stop
    // as soon as the result is known, so later conditions may not be evaluated.
    return config_.ConditionRelation ? std::ranges::all_of(config_.Condition, holds)
                                     : std::ranges::any_of(config_.Condition, holds);
}

} // namespace client
