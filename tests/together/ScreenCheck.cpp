#include "together/ScreenCheck.h"

#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/BuffData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "client/presentation/dolls/DollBody.h"
#include "client/support/Elements.h"
#include "client/ui/common/FGUIBase.h"
#include "config/enums/Token.h"
#include "engine/core/Transform.h"
#include "engine/shell/GameTime.h"
#include "platform/scene/Raycast.h"
#include "platform/screen/Screen.h"
#include "platform/time/Time.h"
#include "platform/time/TimeScale.h"
#include "platform/ui/Shapes.h"

#include <algorithm>
#include <cmath>

namespace client {

namespace {

// Windows that may lie over a battle without holding the player up.
const std::set<std::string> Harmless{"VirtualJoystickView", "GameMainView",      "BattleHUDView",
                                     "BattleFigureView",    "ChatBubbleView",    "BuffProgressView",
                                     "ReadyCountdownView",  "NPCDialogView",     "TipsView",
                                     "FlyTokenRootView",    "BulletCommentView", "BattleOnlineOverlayView",
                                     "GuideTips_TopView"};
// Questions, offers and notices. The player answers them.
const std::set<std::string> Answered{"PauseView",
                                     "MessageBoxView",
                                     "ReviveSelectionPopupView",
                                     "RelaySelectionPopupView",
                                     "GeneralPurchasePopupView",
                                     "EquipmentPropertyWndView",
                                     "GoodsPopupView",
                                     "HelpView",
                                     "RelicChooseView",
                                     "SystemSettingView",
                                     "BlurEffectView",
                                     "StoryChoiceMainView",
                                     "BattleResultView",
                                     "ConnectTipsView",
                                     "WaitingMaskView",
                                     "TransitionView",
                                     "LoadingView"};

bool IsFallen(const battle::PlayerCreature& hero) {
    return hero.IsGhost() || hero.IsDead() || hero.IsState(battle::CharacterState::Knockdown);
}

// The gate would hide the heroes.
bool IsGateInFront() {
    const battle::Room& room = *battle::GameSystemManager::Get<battle::LevelSubSystem>()->room;
    const FPVector3 place = room.GetGatePosition();
    const Vector3 gate{place.x.ToFloat(), 0.8f, place.z.ToFloat()};
    const Vector3 eye = Camera::Main()->GetTransform().Position();
    if (eye.z < gate.z) return false; // it is behind them
    for (const platform::RayHit& hit : platform::RaycastAll({eye, (gate - eye).Normalized()}))
        for (const SceneObject* part = hit.object; part; part = part->Parent())
            if (part->Name() == room.mapData.GateName) return true;
    return false;
}

bool HasBuildUp(const battle::PlayerCreature& hero) {
    for (const battle::Buff* buff : battle::GameSystemManager::Get<battle::BuffSubSystem>()->GetBuffList(hero.ID))
        if (buff->BuffConfig().progressBarType == battle::BuffProgressBarType::RightBar) return true;
    return false;
}

} // namespace

const std::set<std::string>& ScreenCheck::KeepersWindows() {
    static const std::set<std::string> names{"RelicRoomView",     "HealRoomView",      "RelicChangeView",
                                             "WeaponEnhanceView", "SelectiveRoomView", "RelayView"};
    return names;
}

void ScreenCheck::Expect(const std::string& fault, bool isWrong, double patience, const std::string& details) {
    const double now = platform::Time::UnscaledNow();
    if (!isWrong) {
        since_.erase(fault);
        return;
    }
    const double since = since_.try_emplace(fault, now).first->second;
    if (now - since < patience || !reported_.insert(fault).second) return;
    std::string windows;
    for (const FGUIBase* view : Elements::OpenViews()) windows += " " + view->Name();
    journal_.Fault(
        Format("{0} {1} ({2}; open windows:{3})", fault, details, battle::GameEnvironment::Status(), windows));
}

void ScreenCheck::EnterRoom() {
    since_.clear();
    roomTime_ = platform::Time::UnscaledNow();
}

void ScreenCheck::Look(bool isSteering) {
    if (!battle::GameSystemManager::Initialized()) return;
    const auto hero = battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MyOwnPlayer();
    if (!hero) return;
    const double now = platform::Time::UnscaledNow();
    if (std::exchange(frame_, engine::GameTime::FrameCount()) != engine::GameTime::FrameCount()) frameTime_ = now;
    if (now - frameTime_ > 0.5) { // everybody waits, or this player's connection is lost
        since_.clear();
        placeTime_ = now;
        return;
    }
    CheckWindows(*hero);
    CheckHero(*hero, isSteering);
    CheckNumbers(*hero);
}

void ScreenCheck::CheckWindows(const battle::PlayerCreature& hero) {
    const battle::GameStatus status = battle::GameEnvironment::Status();
    const bool isFight = status == battle::GameStatus::Battle;
    const bool isTrading = battle::GameCoreFacade::RogueEvent.IsInteractingWithKeeper();
    std::string keeper, asking, unknown;
    for (const FGUIBase* view : Elements::OpenViews()) {
        if (KeepersWindows().contains(view->Name())) keeper = view->Name();
        if (Answered.contains(view->Name())) asking = view->Name();
        if (!Harmless.contains(view->Name()) && !Answered.contains(view->Name()) &&
            !KeepersWindows().contains(view->Name()))
            unknown = view->Name();
    }
    Expect("a window lies over the battle", !unknown.empty(), 10, unknown);
    const bool isInPlay = isFight || battle::GameEnvironment::IsInEventState() || status == battle::GameStatus::Cleared;
    isPlain_ = isInPlay && keeper.empty() && asking.empty() && unknown.empty() && !isTrading;

    Expect("a keeper's window is open without a trade", !keeper.empty() && !isTrading, 3, keeper);
    Expect("there is a trade without a keeper's window", isTrading && isInPlay && keeper.empty() && asking.empty(), 5);
    Expect("there is a trade during a fight", isTrading && isFight, 2);
    const bool isOffer = asking == "RelaySelectionPopupView" || asking == "ReviveSelectionPopupView";
    Expect("an offer to come back lies over a hero who stands", isOffer && !isTrading && !IsFallen(hero), 12, asking);
    Expect("the transition covers a battle that goes on", asking == "TransitionView" || asking == "LoadingView", 4);
    // A keeper who waits may go on speaking.
    Expect("a speech stays", isPlain_ && !battle::GameEnvironment::IsInEventState() && game_.IsOpen("NPCDialogView"),
           15);
    Expect("a countdown stays in the fight", isFight && !IsFallen(hero) && Shows("ReadyCountdownView"), 3);
    Expect("the joystick is missing", isPlain_ && !Shows("VirtualJoystickView"), 4);
    ui::Element* const pause = isPlain_ ? game_.Find("GameMainView/pauseBtn") : nullptr;
    Expect("the pause button can't be reached", isPlain_ && !(pause && Elements::ReachablePoint(*pause)), 5);
}

void ScreenCheck::CheckHero(const battle::PlayerCreature& hero, bool isSteering) {
    const double now = platform::Time::UnscaledNow();
    const FPVector3 place = hero.transform->Position();
    const bool isWalking = isPlain_ && isSteering && !hero.IsState(battle::CharacterState::Knockdown);
    if (!isWalking || (place - place_).Length() > FP(0.2)) {
        place_ = place;
        placeTime_ = now;
    }
    const double patience = hero.IsMoving() ? 20 : 5; // it may push against somebody for a while
    Expect("the joystick doesn't move the hero", isWalking && now - placeTime_ > patience, 0);

    const SceneObject* doll = DollBody::ObjectOf(static_cast<const battle::ICreatureInfo*>(&hero));
    Expect("the hero isn't shown", isPlain_ && !doll, 3);
    if (!doll || !Camera::Main()) return;
    const Vector3 shown = doll->GetTransform().Position();
    const Vector2 point = Camera::Main()->WorldToScreen(shown);
    const Vector2 screen = Screen::Size();
    const bool isInPicture = point.x > 0.02f * screen.x && point.x < 0.98f * screen.x && point.y > 0.05f * screen.y &&
                             point.y < 0.9f * screen.y;
    Expect("the camera has lost the hero", isPlain_ && !isInPicture, 4, Format("at {0:f0}, {1:f0}", point.x, point.y));
    Expect("the gate hides the heroes", isPlain_ && IsGateInFront(), 1);
    const float distance = std::hypot(place.x.ToFloat() - shown.x, place.z.ToFloat() - shown.z);
    Expect("the hero is shown elsewhere", isPlain_ && distance > 2, 3, Format("{0:f1} away", distance));
}

void ScreenCheck::CheckNumbers(const battle::PlayerCreature& hero) {
    const auto compare = [&](const char* path, int64_t number, double patience) {
        const std::string text = isPlain_ && Shows(path) ? game_.Text(path) : "";
        const std::string expected = std::to_string(number);
        Expect(std::string(path) + " isn't the player's own", !text.empty() && text != expected, patience,
               text + " instead of " + expected);
    };
    const auto own = battle::RGDataManager::Instance().MyOwnPlayer();
    const auto& life = *hero.BaseProperty();
    compare("GameMainView/txtSilver", own->Inventory.GetToken(config::Token::Silver), 15); // coins fly there
    compare("BattleHUDView/hpnum", static_cast<int64_t>(std::ceil(life.CurHP().ToFloat())), 4);

    const ui::Element* rage =
        isPlain_ && !hero.IsGhost() ? game_.Find("VirtualJoystickView/btnSpecial/imgProgress") : nullptr;
    const FP most = life.Get(config::Attribute::MaxAnger);
    const float share = most > 0 ? (life.GetExtra(battle::ExtraAttribute::CurAnger) / most).ToFloat() : 0;
    const auto* image = dynamic_cast<const ui::Image*>(rage);
    Expect("the rage isn't the player's own",
           image && std::abs(image->FillAmount() - std::clamp(share, 0.f, 1.f)) > 0.05f, 4);
    Expect("a build-up is shown that the hero doesn't have",
           isPlain_ && Shows("BuffProgressView/progress") && !HasBuildUp(hero), 4);
}

} // namespace client
