// The conditions of the tutorial's triggers. A feature answers those about its own state in its own source file:
//
//   GUIDE_CONDITIONS(Afk) {
//       switch (q.Type()) {
//       case config::GuideConditionType::AfkRewardCanGet: return q.Fact(!AfkController::Instance().Rewards().empty());
//       default: return std::nullopt;
//       }
//   }
//
// Screens publish the facts that only they know in ConditionTypeParamHelper.
#pragma once

#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "client/Names.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "config/enums/ConditionOperator.h"
#include "config/records/GuideCondition.h"

#include <optional>

namespace client {

// One condition of a trigger. Fact and Compare answer it as its operator demands.
class GuideQuestion {
public:
    GuideQuestion(int32_t triggerID, const config::GuideCondition& condition) : triggerID_(triggerID), c_(condition) {}

    config::GuideConditionType Type() const { return c_.Condition; }
    config::ConditionOperator Operator() const { return c_.Operator; }
    std::string_view Parameter() const { return c_.ConditionParam1; }
    // The parameter as a number, or 0.
    int32_t Number() const { return ParseNumber<int32_t>(c_.ConditionParam1).value_or(0); }
    int32_t Wanted() const { return c_.CompareParam1; }

    bool Fact(bool value) const { return value == (c_.Operator == config::ConditionOperator::Is); }
    bool Compare(int64_t left) const { return Compare(left, c_.CompareParam1); }
    bool Compare(int64_t left, int64_t right) const;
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
    // Logs a parameter that no rule covers. Returns false.
    bool Unhandled(std::string_view log) const;

    // What a screen has published for this type of condition.
    template <class T>
    T Published() const {
        T value{};
        ConditionTypeParamHelper::TryGet(Type(), value);
        return value;
    }
    template <class T>
    bool IsPublished(const T& wanted) const {
        T value;
        return ConditionTypeParamHelper::TryGet(Type(), value) && value == wanted;
    }

    // Logs a condition that no feature answers, and returns false.
    bool Answer() const;

    // For GUIDE_CONDITIONS. Returns nullopt for a condition of another feature.
    using Answers = std::optional<bool> (*)(const GuideQuestion& q);
    static bool Add(Answers answers);

private:
    const int32_t triggerID_;
    const config::GuideCondition& c_;
};

} // namespace client

#define GUIDE_CONDITIONS(name) \
    static std::optional<bool> Answer##name##Conditions(const ::client::GuideQuestion& q); \
    [[maybe_unused]] static const bool name##Conditions_are_registered = \
        ::client::GuideQuestion::Add(&Answer##name##Conditions); \
    static std::optional<bool> Answer##name##Conditions(const ::client::GuideQuestion& q)
