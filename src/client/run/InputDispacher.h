// Turns everything that the player does in a run into a battle input. Views and devices never call the core directly.
//
//   InputDispacher::PlayerMove(stick);
//   InputDispacher::Purchase(eventIndex, PurchaseAction::Select, 0);
#pragma once

#include "battle/shell/GameInput.h"
#include "platform/math/Vector2.h"
#include "platform/math/Vector3.h"

#include <cstdint>
#include <span>

namespace config {
enum class BeatCommand : int32_t;
enum class SkillSlot : int32_t;
} // namespace config
namespace battle {
enum class ReviveType : int32_t;
}

namespace client {

class InputDispacher {
    using Type = battle::GameInputType;

public:
    static void SwitchHero(int32_t heroID) { Send(Type::SwitchHero, heroID); }
    static void HandleBeatCommand(config::BeatCommand cmd) { Send(Type::BeatCommand, static_cast<int32_t>(cmd)); }
    static void UnlockSkill(config::SkillSlot slot) { Send(Type::UnlockSkill, static_cast<int32_t>(slot)); }
    static void PlayerAttack() { Send(Type::PlayerUseAttack); }
    static void PlayerSmash() { Send(Type::PlayerUseSmash); }
    static void PlayerSpecial() { Send(Type::PlayerUseSpecial); }
    static void PlayerShield() { Send(Type::PlayerUseShield); }
    // The stick's deflection; the zero vector stops the hero.
    static void PlayerMove(platform::Vector2 vector);
    static void PlayerRoll(platform::Vector3 vector);
    static void Quit() { Send(Type::Quit); }
    static void Purchase(int32_t eventIndex, battle::PurchaseAction type, int32_t index) {
        Send(Type::Purchase, static_cast<int32_t>(type), index, eventIndex);
    }
    static void FinishPurchasing(int32_t eventIndex) { Purchase(eventIndex, battle::PurchaseAction::Finish, 0); }
    // At most five numbers.
    static void SetPurchasingParam(int32_t eventIndex, battle::RogueEventInputParamType paramType,
                                   std::span<const int32_t> paramArr);
    static void PurchaseCatchMonsterItem(battle::PurchaseCatchMonsterItemType type) {
        Send(Type::PurchaseCatchMonsterItem, static_cast<int32_t>(type));
    }
    static void Exhibit(battle::ExhibitType type) { Send(Type::Exhibit, static_cast<int32_t>(type)); }
    static void Revive(battle::ReviveType type, int32_t heroID, battle::ReviveCostType costType) {
        Send(Type::Revive, static_cast<int32_t>(type), heroID, static_cast<int32_t>(costType));
    }
    static void EnableCreaturesBehaviors(bool enabled) { Send(Type::EnableCreaturesBehaviors, enabled); }
    static void Rescue(int32_t targetPlayerIndex) { Send(Type::Rescue, targetPlayerIndex); }
    static void StoryChoice(int32_t choiceIndex);
    static void NextSentenceDialog() { Send(Type::DialogSentenceEnd); }
    static void NarrationEnd() { Send(Type::NarrationEnd); }
    static void ChatBubble(int32_t chatBubbleID) { Send(Type::ChatBubble, chatBubbleID); }
    static void TryShowingGate() { Send(Type::TryShowingGate); }
    static void ConfirmRiftInteraction(int32_t portalIndex) { Send(Type::ConfirmRiftInteraction, portalIndex); }
    static void ConfirmRechallengeFinalBossRoom(bool rechallenge) {
        Send(Type::ConfirmRechallengeFinalBossRoom, rechallenge);
    }
    static void UpdateQuestProgress(bool success) { Send(Type::UpdateQuestProgress, success); }

    // Overwrites playerIndex with the local player's. Does nothing outside a run.
    static void HandleInput(Type inputType, battle::InputArguments arguments, bool roundArgs);

private:
    static void Send(Type type, int32_t integer0 = 0, int32_t integer1 = 0, int32_t integer2 = 0) {
        HandleInput(type, {.integer0 = integer0, .integer1 = integer1, .integer2 = integer2}, true);
    }
};

} // namespace client
