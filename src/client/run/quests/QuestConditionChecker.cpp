/*
 * Evaluates quest conditions against the values that a DPTaskContext supplies, and joins the
 * results either as all-or-any or by a small bracketed expression. Both ways go through IsMatch,
 * which chooses the comparison by the kind of value it gets: a number, a list of numbers, a flag
 * or a text. If a counted quest is set, IsMatch also writes measured numbers to it, so the joining
 * code must not skip conditions in that case.
 */
#include "client/run/quests/QuestConditionChecker.h"

#include "base/Logger.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/run/quests/DPTaskContext.h"
#include "config/records/QuestCondition.h"
#include "config/records/QuestDefine.h"

#include <algorithm>
#include <bitset>
#include <string>

namespace client {

using config::ConditionOperator;
using config::QuestCondition;
using config::QuestConditionType;

namespace {

// ClosedInterval isn't listed because IsMatch deals with it earlier; an operator that is neither
// fails there before the context is asked for a value.
bool IsComparison(ConditionOperator op) {
    using enum ConditionOperator;
    constexpr ConditionOperator comparisons[] = {Greater, Less,     Equal,          Is,         IsNot,
                                                 Contain, NotEqual, GreaterOrEqual, LessOrEqual};
    return std::ranges::count(comparisons, op) > 0;
}

bool Compare(ConditionOperator op, int32_t value, int32_t constant) {
    switch (op) {
    case ConditionOperator::Greater: return value > constant;
    case ConditionOperator::Less: return value < constant;
    case ConditionOperator::Equal:
    case ConditionOperator::Is: return value == constant;
    case ConditionOperator::IsNot:
    case ConditionOperator::NotEqual: return value != constant;
    case ConditionOperator::GreaterOrEqual: return value >= constant;
    case ConditionOperator::LessOrEqual: return value <= constant;
    default: return false;
    }
}

bool MatchesAnyConstant(const QuestCondition& condition, int32_t value) {
    return std::ranges::any_of(condition.InputConstSet, [&](const config::ValueType& constant) {
        return Compare(condition.Operator, value, constant.GetIntValue());
    });
}

// Both ends belong to the interval: with 2 and 5, the values 2 and 5 hold and 6 doesn't. One
// element inside is enough for a list, and an empty list, a flag or a text doesn't hold.
bool IsIncluding(const QuestCondition& condition, const QuestValue& value) {
    const auto isInside = [&](int32_t one) {
        return condition.LeftEndpoint.GetIntValue() <= one && one <= condition.RightEndpoint.GetIntValue();
    };
    if (const auto* number = std::get_if<int32_t>(&value)) return isInside(*number);
    const auto* numbers = std::get_if<std::span<const int32_t>>(&value);
    return numbers && std::ranges::any_of(*numbers, isInside);
}

bool CompareEach(const QuestCondition& condition, int32_t value) {
    // An empty set has to fail here, because it matches nothing and the inversion below would turn
    // that into a success.
    if (condition.InputConstSet.empty()) {
        GAME_ERROR("输入常量集为空，该条件枚举为{0}，输入常量1：{1}", condition.InputValue1,
                   condition.InputConst1.GetIntValue());
        return false;
    }
    const bool inverts = condition.InputValue1 == QuestConditionType::NeverBeAttackedByThatMonster;
    // Comparing the two flags flips the match for the inverting type: with Equal and the constant
    // 7, the value 7 gives false and 8 gives true.
    return MatchesAnyConstant(condition, value) != inverts;
}

// For the inverting types the sequence holds when some element matches none of the constants.
bool CompareEach(const QuestCondition& condition, std::span<const int32_t> values) {
    if (condition.InputConstSet.empty()) {
        GAME_ERROR("输入常量集为空，该条件枚举为{0}", condition.InputValue1);
        return false;
    }
    const bool inverts = condition.InputValue1 == QuestConditionType::NeverAttachedBuff ||
                         condition.InputValue1 == QuestConditionType::NeverGetThatDamageSource ||
                         condition.InputValue1 == QuestConditionType::NeverBeAttackedByThatMonster;
    return std::ranges::any_of(values, [&](int32_t value) { return MatchesAnyConstant(condition, value) != inverts; });
}

bool CompareEachText(const QuestCondition& condition, std::string_view text) {
    const bool wantsEqual = condition.Operator == ConditionOperator::Equal;
    if (!wantsEqual && condition.Operator != ConditionOperator::NotEqual)
        GAME_ERROR("字符串比较未处理{0}类型", condition.Operator);
    if (condition.InputConstText.empty()) GAME_ERROR("输入常量集为空，该条件枚举为{0}", condition.InputValue1);
    return std::ranges::any_of(condition.InputConstText, [&](const config::Text& constant) {
        return (std::string_view(constant) == text) == wantsEqual;
    });
}

// Strings serve as the stacks, because short ones don't allocate.
class ExpressionStacks {
public:
    void PushValue(bool value) { values_.push_back(value); }
    void PushOperator(char op) { operators_.push_back(op); }

    // Applies the operators down to the last open bracket, or all of them.
    void Apply(bool stopsAtBracket) {
        // Operators come off the top, so the last one written is combined first. For 0&1|2 with
        // the results false, false, true, the '|' gives true and then the '&' gives false. The
        // final call, which doesn't stop at brackets, just drops any '(' still open.
        while (!operators_.empty()) {
            const char op = operators_.back();
            operators_.pop_back();
            if (op != '(')
                Combine(op);
            else if (stopsAtBracket)
                return;
        }
    }

    bool Result() const { return !isMalformed_ && !values_.empty() && values_.back(); }

private:
    void Combine(char op) {
        // An operand is missing, as in "0&". The flag stays set, so the whole expression fails
        // whatever is combined afterwards.
        if (values_.size() < 2) {
            isMalformed_ = true;
            return;
        }
        const bool right = values_.back();
        values_.pop_back();
        values_.back() = op == '&' ? values_.back() && right : values_.back() || right;
    }

    std::string operators_;
    std::string values_;
    bool isMalformed_ = false;
};

} // namespace

bool QuestConditionChecker::CheckQuestCondition(std::span<const QuestCondition> conditions, bool needsAll,
                                                std::string_view logicExpression) {
    return logicExpression.empty() ? CheckSimple(conditions, needsAll) : CheckByExpression(conditions, logicExpression);
}

bool QuestConditionChecker::CheckSimple(std::span<const QuestCondition> conditions, bool needsAll) {
    // Without this return an empty list would fail when needsAll is false, since the result starts
    // as needsAll.
    if (conditions.empty()) return true;
    bool result = needsAll;
    for (const QuestCondition& condition : conditions) {
        // One condition that differs from needsAll settles the result, and later ones can't turn
        // it back. The loop still goes on for a counted quest, because the remaining conditions
        // may have progress to record.
        if (IsMatch(condition) != needsAll) result = !needsAll;
        if (result != needsAll && !counted_) break;
    }
    return result;
}

bool QuestConditionChecker::CheckByExpression(std::span<const QuestCondition> conditions, std::string_view expression) {
    std::bitset<10> results;
    // IsMatch stands first so that it runs for every condition, even one past the tenth, which no
    // digit can name.
    for (size_t i = 0; i < conditions.size(); i++)
        if (IsMatch(conditions[i]) && i < results.size()) results.set(i);

    ExpressionStacks stacks;
    for (const char c : expression) {
        if (c == '&' || c == '|' || c == '(') stacks.PushOperator(c);
        if (c == ')') stacks.Apply(true);
        if (c < '0' || c > '9') continue;
        const auto index = static_cast<size_t>(c - '0');
        // A digit without a condition fails the whole expression: with two conditions, 0|2 is
        // false even if condition 0 holds.
        if (index >= conditions.size()) return false;
        stacks.PushValue(results[index]);
    }
    stacks.Apply(false);
    return stacks.Result();
}

bool QuestConditionChecker::IsMatch(const QuestCondition& condition) {
    if (condition.Operator == ConditionOperator::ClosedInterval)
        return IsIncluding(condition, context_.TryGet(condition));
    if (!IsComparison(condition.Operator)) return false;

    const QuestValue value = context_.TryGet(condition);
    if (const auto* number = std::get_if<int32_t>(&value)) {
        // Recorded before the comparison, so progress is kept while the condition still fails.
        RecordProgress(condition, *number);
        return CompareEach(condition, *number);
    }
    if (const auto* numbers = std::get_if<std::span<const int32_t>>(&value)) return CompareEach(condition, *numbers);
    // The constants play no part for a flag: true holds only under Is, and false only under IsNot.
    if (const auto* flag = std::get_if<bool>(&value))
        return condition.Operator == (*flag ? ConditionOperator::Is : ConditionOperator::IsNot);
    if (const auto* text = std::get_if<std::string_view>(&value)) return CompareEachText(condition, *text);
    return false;
}

void QuestConditionChecker::RecordProgress(const QuestCondition& condition, int32_t value) {
    if (!counted_) return;
    // With ConditionRelation set, the condition is recognised by its address, so callers must pass
    // the quest's own conditions and not copies. Otherwise the largest value wins: from a count of
    // 0, the values 3, 7 and 5 leave 7.
    const bool isProgress = counted_->QuestCfg()->ConditionRelation
                                ? QuestDataHelper::HaveToCountDpQuestProgress(*counted_) == &condition
                                : value > counted_->DpProgressCount();
    // A room counter is written even when the value is lower than the count, so its progress can
    // fall again.
    const bool isRoomCounter = QuestDataHelper::IsDpCurRoomTypeQuest(*counted_) == &condition &&
                               condition.InputValue1 != QuestConditionType::RoomFightTime;
    if (isProgress || isRoomCounter) counted_->SetDpProgressCount(value);
}

} // namespace client
