// Player inputs: a type and a small record that every peer applies in the same logic frame.
#pragma once

#include "base/Enum.h"
#include "base/math/FPVector3.h"
#include "battle/Names.h"

#include <cstdint>
#include <string>

namespace battle {

enum class GameInputType : int32_t {
    None,
    PlayerMove,
    PlayerRoll,
    PlayerUseAttack,
    PlayerUseSmash,
    PlayerUseSpecial,
    PlayerUseShield,
    BeatCommand,
    Quit,
    Purchase,
    Exhibit,
    Revive,
    TryShowingGate,
    EnableCreaturesBehaviors,
    SwitchHero,
    UnlockSkill,
    Rescue,
    ChatBubble,
    StoryChoice,
    DialogSentenceEnd,
    NarrationEnd,
    ConfirmRechallengeFinalBossRoom,
    ConfirmRiftInteraction,
    UpdateQuestProgress,
    PurchaseCatchMonsterItem,
};
BASE_ENUM(GameInputType, None, PlayerMove, PlayerRoll, PlayerUseAttack, PlayerUseSmash, PlayerUseSpecial,
          PlayerUseShield, BeatCommand, Quit, Purchase, Exhibit, Revive, TryShowingGate, EnableCreaturesBehaviors,
          SwitchHero, UnlockSkill, Rescue, ChatBubble, StoryChoice, DialogSentenceEnd, NarrationEnd,
          ConfirmRechallengeFinalBossRoom, ConfirmRiftInteraction, UpdateQuestProgress, PurchaseCatchMonsterItem)

enum class PurchaseAction : int32_t { Watch, Select, Dice, Finish, SetParam };
BASE_ENUM(PurchaseAction, Watch, Select, Dice, Finish, SetParam)

enum class RogueEventInputParamType : int32_t { SetRelicChangeList, SetInvestRelic };
BASE_ENUM(RogueEventInputParamType, SetRelicChangeList, SetInvestRelic)

enum class ExhibitType : int32_t { Attack, Magic, Special };
BASE_ENUM(ExhibitType, Attack, Magic, Special)

enum class PurchaseCatchMonsterItemType : int32_t { Forget, Advertise, Fodder, Gem };
BASE_ENUM(PurchaseCatchMonsterItemType, Forget, Advertise, Fodder, Gem)

// The payment for a revival: score, or an item.
enum class ReviveCostType : int32_t { None, Fodder };
BASE_ENUM(ReviveCostType, None, Fodder)

struct FVector3 {
    float x = 0;
    float y = 0;
    float z = 0;

    FPVector2 ToTSVector2() const { return {x, y}; }
    FPVector3 ToTSVector() const { return {x, y, z}; }
    // Rounds to 3 decimals, halves away from zero.
    void Round();
    bool IsFinite() const;
    bool operator==(const FVector3&) const = default;
};
std::string ToText(const FVector3& vector);

struct InputArguments {
    int32_t playerIndex = 0;
    int32_t integer0 = 0;
    int32_t integer1 = 0;
    int32_t integer2 = 0;
    FVector3 vector0 = {};
    FVector3 vector1 = {};

    // A record can store up to five integers in place of its vectors. Don't round it in that case.
    static constexpr int32_t ARRAY_MAX_LEN = 5;
    int32_t ArrayLength() const;
    void SetArrayLength(int32_t length);
    int32_t Get(int32_t index) const; // throws ArgumentOutOfRangeException if the index is too large
    void Set(int32_t index, int32_t value);

    void Round();
    bool operator==(const InputArguments&) const = default;
};

} // namespace battle
