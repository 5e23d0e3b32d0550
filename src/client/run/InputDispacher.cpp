#include "client/run/InputDispacher.h"

#include "base/Logger.h"
#include "battle/rundata/RGDataManager.h"
#include "client/run/FixedPointExtension.h"
#include "client/run/InputEvents.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "framework/event/EventDispatcher.h"

namespace client {

namespace {

// Negates a direction when the camera is reversed. The zero vector is left alone, so that it never becomes -0.
template <class V>
V FromCamera(V vector) {
    const auto& run = battle::RGDataManager::Instance();
    const bool isZero = vector == V();
    return !isZero && run.RGData && run.ReverseCamera() ? -vector : vector;
}

} // namespace

void InputDispacher::PlayerMove(Vector2 vector) {
    vector = FromCamera(vector);
    EventDispatcher::TriggerEvent(EventDef::JoystickInput, vector);
    HandleInput(Type::PlayerMove, {.vector0 = FixedPointExtension::ToFVector3(vector)}, true);
}

void InputDispacher::PlayerRoll(Vector3 vector) {
    vector = FromCamera(vector);
    EventDispatcher::TriggerEvent(EventDef::RollInput, vector);
    HandleInput(Type::PlayerRoll, {.vector0 = FixedPointExtension::ToFVector3(vector)}, true);
}

void InputDispacher::SetPurchasingParam(int32_t eventIndex, battle::RogueEventInputParamType paramType,
                                        std::span<const int32_t> paramArr) {
    if (paramArr.size() > battle::InputArguments::ARRAY_MAX_LEN) {
        GAME_ERROR("SetPurchasingParam, paramArr.Length:{0}", paramArr.size());
        return;
    }
    battle::InputArguments arguments{.integer0 = static_cast<int32_t>(battle::PurchaseAction::SetParam),
                                     .integer1 = static_cast<int32_t>(paramType),
                                     .integer2 = eventIndex};
    arguments.SetArrayLength(static_cast<int32_t>(paramArr.size()));
    for (size_t i = 0; i < paramArr.size(); i++) arguments.Set(static_cast<int32_t>(i), paramArr[i]);
    HandleInput(Type::Purchase, arguments, false);
}

void InputDispacher::StoryChoice(int32_t choiceIndex) {
    Send(Type::StoryChoice, choiceIndex);
    EventDispatcher::TriggerEvent(ViewEventDef::StoryChoiceMainViewClose);
}

void InputDispacher::HandleInput(Type inputType, battle::InputArguments arguments, bool roundArgs) {
    if (roundArgs) arguments.Round();
    const auto me = battle::RGDataManager::Instance().MyOwnPlayer();
    if (!me || !RogueLikeGame::HasInstance()) return;
    arguments.playerIndex = me->PlayerIndex;
    RogueLikeGame::Instance().HandleInput(inputType, arguments);
}

} // namespace client
