// Decides whether quest conditions hold for the values of a DPTaskContext.
//
//   QuestConditionChecker(context).CheckQuestCondition(define.Condition, define.ConditionRelation);
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace config {
struct QuestCondition;
}

namespace client {

class DPTaskContext;
class QuestData;

class QuestConditionChecker {
public:
    // With a counted quest, every condition is evaluated, and the measured value becomes the quest's progress count.
    explicit QuestConditionChecker(DPTaskContext& context, QuestData* counted = nullptr)
        : context_(context), counted_(counted) {}

    // Without an expression all conditions must hold if needsAll is set, otherwise any; an empty list holds. An
    // expression joins the conditions, named by one digit each, with '&', '|' and brackets. Its operators have no
    // precedence and group to the right: 0&1|2 is 0&(1|2). A malformed expression doesn't hold.
    bool CheckQuestCondition(std::span<const config::QuestCondition> conditions, bool needsAll,
                             std::string_view logicExpression = {});
    bool IsMatch(const config::QuestCondition& condition);

private:
    bool CheckSimple(std::span<const config::QuestCondition> conditions, bool needsAll);
    bool CheckByExpression(std::span<const config::QuestCondition> conditions, std::string_view expression);
    void RecordProgress(const config::QuestCondition& condition, int32_t value);

    DPTaskContext& context_;
    QuestData* counted_;
};

} // namespace client
