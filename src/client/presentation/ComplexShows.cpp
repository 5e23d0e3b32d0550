/*
 * Carries out the battle's requests for sounds, effects, views, countdowns and floating numbers.
 * Fixed-point values are turned into engine values here, and the work goes on to managers, to
 * static calls of views or to events; CameraShows, for instance, answers the shake and the
 * distance curve. Little is kept between calls: the ids of opened views for CloseAllUI, the debug
 * points, the two countdown values and the rift prompt. Several methods return without effect when
 * a configuration, doll or view can't be found.
 */
#include "client/presentation/ComplexShows.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/ShowTypes.h"
#include "client/features/progress/guide/RoomGuideHelper.h"
#include "client/presentation/BattleFigureDesc.h"
#include "client/presentation/CameraShows.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/GameShowsUtils.h"
#include "client/presentation/NumericEvents.h"
#include "client/presentation/PresentationTables.h"
#include "client/presentation/ScoreEvents.h"
#include "client/presentation/TimeShows.h"
#include "client/presentation/dolls/CharacterDoll.h"
#include "client/presentation/dolls/EffectDoll.h"
#include "client/presentation/dolls/PortalDoll.h"
#include "client/presentation/drops/DropEvents.h"
#include "client/presentation/effects/BattleEffects.h"
#include "client/presentation/effects/SharedEffectManager.h"
#include "client/run/FixedPointExtension.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/AudioManager.h"
#include "client/ui/battle/BulletCommentView.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/guide/GuideTips_TopView.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "client/ui/battle/pause/ReadyCountdownView.h"
#include "client/ui/battle/rooms/NPCDialogView.h"
#include "client/ui/battle/story/StoryNarrateView.h"
#include "client/ui/common/FGUIHelper.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/TransitionView.h"
#include "config/Global.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "engine/core/Transform.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/UIManager.h"
#include "platform/input/Input.h"
#include "platform/scene/Shape.h"

#include <algorithm>
#include <limits>

namespace client {

class BattleResultView;

using battle::GameCoreFacade;
using battle::UIType;
using FixedPointExtension::ToEngineQuaternion;
using FixedPointExtension::ToEngineVector3;

namespace {

// Texts of the first lesson.
constexpr int32_t WalkingLesson = 321;
constexpr int32_t WalkingLessonWithKeys = 326;

constexpr int32_t OneRelicText = 12560;
constexpr int32_t SeveralRelicsText = 12591;
constexpr int32_t TrophyPriority = 40;

BattleFigureDesc::SubStyle SubStyleOf(battle::TipsType type) {
    switch (type) {
    case battle::TipsType::Shield: return BattleFigureDesc::SubStyle::Shield;
    case battle::TipsType::Miss: return BattleFigureDesc::SubStyle::Miss;
    case battle::TipsType::TakeShield: return BattleFigureDesc::SubStyle::TakeShiled;
    case battle::TipsType::BrokenShield: return BattleFigureDesc::SubStyle::BrokenShield;
    }
    return BattleFigureDesc::SubStyle::None;
}

// One after the other: the transition view is closed only once the loading view has finished
// closing.
Task<> CloseLoadingViews() {
    co_await LoadingView::Close();
    TransitionView::Close();
}

} // namespace

void ComplexShows::OnUninit() {
    ClearDebugPoints();
}

// --- sounds

void ComplexShows::PlaySound(std::string_view soundType, bool isLooping, float volume, float pitchRange) {
    AudioManager::Instance().PlaySoundAt({}, soundType, isLooping, volume, pitchRange);
}

// In beat mode the world position is dropped and the sound takes the same way as PlaySound, so it
// doesn't depend on where it arises.
void ComplexShows::PlaySoundAt(const FPVector3& worldPos, std::string_view soundType, bool isLooping, float volume,
                               float pitchRange) {
    if (GameCoreFacade::Racing.IsBeatMode()) return PlaySound(soundType, isLooping, volume, pitchRange);
    AudioManager::Instance().PlaySoundAt(ToEngineVector3(worldPos), soundType, isLooping, volume, pitchRange);
}

void ComplexShows::PlayBgMusic(std::string_view clipName, bool isLooping) {
    AudioManager::Instance().PlayBgMusic(clipName, isLooping);
}

void ComplexShows::StopBgMusic() {
    AudioManager::Instance().StopBgMusic(false);
}

// --- effects

void ComplexShows::CameraShake(int32_t shakeID) {
    // An id without a configuration causes no shake. Otherwise CameraShows::ShakeCamera receives
    // the event and copies the values it needs.
    if (const auto shake = battle::ConfigManager::Instance().GetShakeConfig(shakeID))
        EventDispatcher::TriggerEvent(EventDef::ShakeCamera, *shake);
}

void ComplexShows::PlayEffect(std::string_view effectName, float delay, const FPVector3& position,
                              const FPQuaternion& rotation, const FPVector3& scale) {
    BattleEffects::PlayOnce(effectName, ToEngineVector3(position), ToEngineQuaternion(rotation), ToEngineVector3(scale),
                            delay);
}

// Plays at a point of the doll's body. The offset is added after that point is in world space, so
// it doesn't turn with the doll; spark and name together choose the effect.
void ComplexShows::PlayEffect(std::string_view effectName, battle::ISparkInfo* spark, battle::ICharacterDoll* doll,
                              battle::CharacterLocalPos localPos, const FPQuaternion& rotation, const FPVector3& scale,
                              const FPVector3& offset) {
    const CharacterDoll* character = CharacterDoll::From(doll);
    if (!character) return;
    BattleEffects::PlayOnce(GameShowsUtils::GetSkillEffect(spark, effectName),
                            character->GetLocalPositionInWorldSpace(localPos) + ToEngineVector3(offset),
                            ToEngineQuaternion(rotation), ToEngineVector3(scale));
}

void ComplexShows::PlayBashScreenEffect() {
    EventDispatcher::TriggerEvent(EventDef::PlayScreenEffect, ScreenEffectType::Bash, 0);
}

void ComplexShows::PlayDarkEffect(int32_t darkID) {
    EventDispatcher::TriggerEvent(EventDef::PlayScreenEffect, ScreenEffectType::Dark, darkID);
}

void ComplexShows::StopDarkEffect() {
    EventDispatcher::TriggerEvent(EventDef::StopDarkEffect);
}

void ComplexShows::PlayBarrage(int32_t barrageID) {
    BulletCommentView::Show(barrageID);
}

void ComplexShows::PlayBossComeEffect(battle::BossComeStyle style, const FPVector3& worldPos) {
    // The entrance begins after the room was loaded, so OnRoomLoaded can't hide them.
    CameraShows::ShowBattleControls(false);
    SharedEffectManager::Instance().PlayBossComeEffect(style, ToEngineVector3(worldPos));
}

void ComplexShows::BlockFrame(float frameCount) {
    EventDispatcher::TriggerEvent(EventDef::BlockFrame, frameCount);
}

void ComplexShows::BulletTime(int32_t curveID, int32_t priority) {
    TimeShows::RequestBulletTime(curveID, priority);
}

Ref<battle::IEffectDoll> ComplexShows::CreateEffect(std::string_view effectName) {
    Ref<EffectDoll> doll = Make<EffectDoll>();
    doll->Load(effectName);
    return doll;
}

Ref<battle::IPortalDoll> ComplexShows::CreatePortal(std::string_view portalName) {
    Ref<PortalDoll> doll = Make<PortalDoll>();
    doll->Load(portalName);
    return doll;
}

// With clearOthers the earlier points go first; without it they add up until ClearDebugPoints or
// OnUninit.
void ComplexShows::DebugPoint(std::string_view name, const FPVector3& position, float size, bool clearOthers) {
    if (clearOthers) ClearDebugPoints();
    SceneObject& point = SceneObject::Create(std::string(name));
    point.Add<Shape>().settings.Kind = ShapeKind::Ball;
    point.GetTransform().SetLocalScale(size);
    point.GetTransform().SetPosition(ToEngineVector3(position));
    points_.emplace_back(&point);
}

void ComplexShows::ClearDebugPoints() {
    // The list is emptied first and the loop runs over the old content. The references are weak,
    // so a point that was destroyed elsewhere is skipped.
    for (const WeakRef<SceneObject>& point : std::exchange(points_, {}))
        if (point) point->Destroy();
}

// --- the run

void ComplexShows::CloseLoadingUI() {
    scope_.Run(CloseLoadingViews());
}

void ComplexShows::PauseGame() {
    // Only a single-player run may stop; with several players the others play on, so this call and
    // ContinueGame do nothing.
    if (battle::RGDataManager::Instance().IsSinglePlayerMode()) RogueLikeGame::Instance().Pause(PauseReason::Normal);
}

void ComplexShows::ContinueGame() {
    if (battle::RGDataManager::Instance().IsSinglePlayerMode()) RogueLikeGame::Instance().Continue(PauseReason::Normal);
}

// --- views

void ComplexShows::OpenUI(UIType uiType, int32_t localizerID, std::string_view imgName) {
    // Passed to the two guide tips as their duration, so that they stay until CloseUI or
    // CloseAllUI; other views get no parameter.
    constexpr float UntilClosed = std::numeric_limits<float>::max();
    const int32_t id = RoomGuideHelper::GetUIID(uiType);
    const bool isTip = uiType == UIType::GuideTips_Top || uiType == UIType::GuideTips_Mid;
    const auto view = UIManager::Instance().Show(id, isTip ? ViewParams{Value(UntilClosed)} : ViewParams{});
    // A view that wasn't opened isn't recorded, so CloseAllUI won't try to close it.
    if (!view) return;
    // On a device with a keyboard, text 321 becomes 326; any other id, say 322, passes unchanged.
    FGUIHelper::SetDefaultText(
        *view, localizerID == WalkingLesson && Input::HasKeyboard() ? WalkingLessonWithKeys : localizerID);
    FGUIHelper::SetDefaultImg(*view, imgName);
    openUI_.push_back(id);
    GAME_LOG("ComplexShows.OpenUI:{0}", uiType);
}

void ComplexShows::CloseUI(UIType uiType) {
    const int32_t id = RoomGuideHelper::GetUIID(uiType);
    UIManager::Instance().Close(id);
    // Removes one entry; the list may hold an id more than once, since OpenUI and ShowTips add it
    // at each call. An id that isn't listed is still closed above.
    if (const auto open = std::ranges::find(openUI_, id); open != openUI_.end()) openUI_.erase(open);
    GAME_LOG("ComplexShows.CloseUI:{0}", uiType);
}

void ComplexShows::CloseAllUI() {
    // Taken out of the member before the loop, so closing a view can't change the list that is
    // being walked.
    for (const int32_t id : std::exchange(openUI_, {})) UIManager::Instance().Close(id);
    GAME_LOG("ComplexShows.CloseAllUI");
}

void ComplexShows::ShowTips(std::string_view tips) {
    GuideTips_TopView::Show(tips, 3);
    openUI_.push_back(UIID::GetID<GuideTips_TopView>());
    GAME_LOG("ComplexShows.OpenUI:{0}", UIType::GuideTips_Top);
}

void ComplexShows::ShowNarrationUI(const std::vector<int32_t>& localizers) {
    StoryNarrateView::Show(localizers);
}

void ComplexShows::ShowBattleUI(bool showJoystick, bool showSpecialButton, bool showOtherUI) {
    RogueLikeGame::Instance().ShowBattleUI(showJoystick, showSpecialButton, showOtherUI);
}

// Each input type has its own event, so dragging can be off while clicking still works.
void ComplexShows::EnableInput(battle::InputType inputType, bool enabled) {
    switch (inputType) {
    case battle::InputType::Drag: return EventDispatcher::TriggerEvent(EventDef::EnableJoystickDragging, enabled);
    case battle::InputType::Click: return EventDispatcher::TriggerEvent(EventDef::EnableJoystickClicking, enabled);
    case battle::InputType::Slide: return EventDispatcher::TriggerEvent(EventDef::EnableJoystickSliding, enabled);
    }
}

void ComplexShows::ShowReadyCountdown(bool show, int32_t countdown) {
    // 0 stands for no countdown, whether show is false or the time is up.
    secondsToGo_ = show ? countdown : 0;
    ShowCountdown();
}

// Ending the decision lets a departure that is still counting appear again: with 5 to decide and
// 10 to go, the view shows 5; after a call with show = false it shows 10.
void ComplexShows::ShowDecisionCountdown(bool show, int32_t countdown) {
    secondsToDecide_ = show ? countdown : 0;
    ShowCountdown();
}

// Both may run at once. The player's own decision matters more. The battle counts on behind the result.
void ComplexShows::ShowCountdown() const {
    if (UIManager::Instance().IsOpen<BattleResultView>()) return;
    if (secondsToDecide_ > 0)
        ReadyCountdownView::Show(ReadyCountdownView::Reason::Decision, secondsToDecide_);
    else if (secondsToGo_ > 0)
        ReadyCountdownView::Show(ReadyCountdownView::Reason::Departure, secondsToGo_);
    else
        UIManager::Instance().Close<ReadyCountdownView>();
}

void ComplexShows::ShowChallengeAdded(const battle::ChallengeProto& challenge) {
    // An unknown pair of type and level gives no tip. Otherwise the name stands on the first line
    // and the description below it.
    if (const auto define = battle::ConfigData().GetLevelChallenge1(challenge.Type, challenge.Level))
        ShowTips(LocalizedStr(define->NameText) + "\n" + LocalizedStr(define->DecText));
}

void ComplexShows::ShowRelicTips(const std::vector<Ref<battle::RelicProto>>& protos) {
    // Several relics give one tip with their number, say 3; a single one gives its name. An empty
    // list, or a single relic without a card configuration, gives none.
    if (protos.size() > 1) return ShowTips(LocalizedFormatStr(SeveralRelicsText, static_cast<int32_t>(protos.size())));
    if (protos.size() == 1 && protos[0]->CardCfg())
        ShowTips(LocalizedFormatStr(OneRelicText, LocalizedStr(protos[0]->CardCfg()->Name)));
}

void ComplexShows::UpdateQuickKillTimer(FP ratio) {
    EventDispatcher::TriggerEvent(EventDef::OnUpdateQuickKillTimer, ratio);
}

void ComplexShows::UpdateQuickKillFigure(int32_t killCount, int32_t nextBonusCount) {
    EventDispatcher::TriggerEvent(EventDef::OnUpdateQuickKillFigure, killCount, nextBonusCount);
}

void ComplexShows::OpenRiftInteractionUI(int32_t portalIndex, battle::IPortalDoll* portal, int32_t riftID) {
    SceneObject* object = DollBody::ObjectOf(portal);
    if (!object) return;
    // A prompt that hasn't ended is reused, so repeated calls don't stack prompts on the screen.
    if (!riftInteractionHud_ || riftInteractionHud_->IsEnded())
        riftInteractionHud_ = BattleHUDView::AddHud<HUDRiftInteraction>(object, {0, 4, 0});
    if (!riftInteractionHud_) return;
    riftInteractionHud_->SetRift(riftID);
    riftInteractionHud_->In();
    // Replaced at each call, and portalIndex is copied into it, so a reused prompt confirms the
    // portal asked for last.
    riftInteractionHud_->onClick = [portalIndex] { InputDispacher::ConfirmRiftInteraction(portalIndex); };
}

void ComplexShows::CloseRiftInteractionUI(bool immediately) {
    // Cleared before either way of closing, so the next OpenRiftInteractionUI builds a new prompt,
    // even while the old one is still going out.
    const Ref<HUDRiftInteraction> prompt = std::exchange(riftInteractionHud_, nullptr);
    if (!prompt) return;
    if (immediately)
        BattleHUDView::Remove(prompt);
    else
        prompt->Out();
}

void ComplexShows::CloseNPCDialogUI() {
    NPCDialogView::Close();
}

void ComplexShows::ShowTrophyUI(battle::TrophySwitchType type) {
    EventDispatcher::TriggerEvent(EventDef::ShowTrophyUI, type);
    if (type == battle::TrophySwitchType::压轴上场 || type == battle::TrophySwitchType::压轴下场) return;
    const config::GlobalDefine& global = *config::Global::Define();
    const CurveConfig* slow = CurveTable::Find(global.TrophyCurve);
    // Without the curve there is neither slow motion nor a camera move, since both are driven by
    // it.
    if (!slow) return;
    // Time and camera share one curve and one length, so they run side by side. CameraShows counts
    // unscaled time, so the slowdown doesn't stretch its part.
    EventDispatcher::TriggerEvent(EventDef::BulletTime, slow->curve, slow->length, TrophyPriority);
    EventDispatcher::TriggerEvent(EventDef::CameraDistanceCurve, slow->curve, slow->length, global.TrophyCameraRatio);
}

// --- floating numbers

void ComplexShows::ShowBeatNum(battle::ICreatureInfo* actor, const FPVector3& worldPos, std::string_view num) {
    // Taken before actor is replaced below: without an actor the number stands at worldPos, though
    // it then belongs to the player's creature.
    const Vector3 anchor = ToEngineVector3(actor ? actor->TransformInfo()->Position() : worldPos);
    if (!actor) actor = GameCoreFacade::Creature.GetPlayerCreatureInfo();
    // The number drifts towards the side of x = 0 it stands on: x = -2 gives -1, while 0 and 2
    // give +1. carrier stays empty, so the text doesn't move with its owner.
    BattleFigureDesc desc{.style = BattleFigureDesc::Style::BeatScore,
                          .text = std::string(num),
                          .dir = anchor.x >= 0 ? 1.0f : -1.0f,
                          .followTarget = anchor};
    // Without a doll the number is still sent, with owner 0 and no offset.
    if (const CharacterDoll* doll = CharacterDoll::Of(actor)) {
        desc.ownerID = doll->GetObject()->Id();
        desc.relative = doll->GetLocalPosition(battle::CharacterLocalPos::Middle);
    }
    EventDispatcher::TriggerEvent(EventDef::CreateNumeric, desc);
}

// Shares just its name with the tip above: this one raises a floating text at an object. A broken
// shield also asks for slow motion, with priority 0.
void ComplexShows::ShowTips(battle::TipsType type, std::string_view text, const FPVector3& fromPosition,
                            const SceneObject& owner, Vector3 relative) {
    if (type == battle::TipsType::BrokenShield)
        TimeShows::RequestBulletTime(config::Global::Define()->BrokenShieldCurveID, 0);
    const Vector3 position = owner.GetTransform().Position();
    const Vector3 from = ToEngineVector3(fromPosition);
    // The text drifts away from the source: an owner at x = 3 hit from x = 5 gets -1, and an equal
    // x gives +1. style keeps its default, PlayerHurt, so subStyle alone tells the kinds of tip
    // apart.
    EventDispatcher::TriggerEvent(EventDef::CreateNumeric, BattleFigureDesc{.subStyle = SubStyleOf(type),
                                                                            .ownerID = owner.Id(),
                                                                            .text = std::string(text),
                                                                            .dir = position.x >= from.x ? 1.0f : -1.0f,
                                                                            .followTarget = position,
                                                                            .relative = relative,
                                                                            .fromPositioin = from});
}

} // namespace client
