/*
 * Fills the pause menu from the state of the run each time it opens, and carries out the choice to
 * go on or to leave. OnShow takes a hold on the pause and fills panel after panel; the equipment
 * cells get switches that open a details popup over a touch block. Going on hands the pause to a
 * count-down or ends it at once. Leaving asks first, except in a playback, and ends in DoBackHall,
 * which quits directly or sends a quit input. UpdateWeapon and RefreshListSkill fill the same
 * list, so their order matters.
 */
#include "client/ui/battle/pause/PauseView.h"

#include "base/Logger.h"
#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "client/debug/ConsoleController.h"
#include "client/debug/views/HackView.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/hall/help/views/HelpView.h"
#include "client/features/heroes/cards/CompareInfo.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/run/CurrentRun.h"
#include "client/run/InputDispacher.h"
#include "client/run/MultiFightController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/ScopedPause.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/services/AppConst.h"
#include "client/ui/battle/LevelTitle.h"
#include "client/ui/battle/SkillLook.h"
#include "client/ui/battle/pause/EquipmentPropertyWndView.h"
#include "client/ui/battle/pause/PauseCountdownView.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/battle/pause/PauseItems.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/DefineExtensions.h"
#include "config/GameDefEnumExtension.h"
#include "config/Global.h"
#include "config/enums/Attribute.h"
#include "config/enums/HelpType.h"
#include "config/enums/MessageType.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RoomDebtDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/TimeScale.h"
#include "platform/ui/Package.h"

namespace client {

class GameMainView;
class GameSettingView;

VIEW(PauseView)

namespace {

// OnShow passes these values to m_CtrlLeave as page indices, so their order has to stay that of
// the layout's pages.
enum LeavePage { GivesUp, SavesRun, EndsPlayback };
// UpdateRelics pads the list with empty slots up to this number: two relics are followed by four
// empty cells, seven by none.
constexpr size_t FewestRelicCells = 6;
constexpr int32_t PausedText = 46171, FightGoesOnText = 46172, EndsForAllText = 46173, OpponentWinsText = 46195;

bool IsPlaybackRun() {
    return RogueLikeGame::IsStartedWithOption(BootGameOption::Playback);
}

// The fight goes on behind the view, and ends for everybody when one player gives up.
bool IsSharedRun() {
    return RogueLikeGame::IsStartedWithOption(BootGameOption::MultiPlayer);
}

// Goes into the question whether to give up. It stays empty when nobody else is in the run.
std::string EffectOnOthers() {
    if (!IsSharedRun()) return {};
    return LocalizedStr(battle::RGDataManager::Instance().IsPVP() ? OpponentWinsText : EndsForAllText);
}

// Only a single-player fight in progress gets the count-down. A playback, a racing auto combat, a
// shared run and any status other than Battle go on at once.
bool NeedsResumeCountdown() {
    return battle::GameEnvironment::Status() == battle::GameStatus::Battle && !IsPlaybackRun() &&
           !battle::GameCoreFacade::Racing.IsAutoCombat() && battle::RGDataManager::Instance().IsSinglePlayerMode();
}

// How often the player can still leave and resume this run. 0 if it isn't an endless one.
int32_t SavesLeft() {
    if (battle::RGDataManager::Instance().RGData->InfiniteModeID() == 0) return 0;
    const int32_t used = CurrentRun::Instance().ResumeCount;
    // With a maximum of 3 and 2 resumes used, 1 is left. The lower bound matters because
    // Cmd_HomeBtnClick treats any number but 0 as saves left, so -1 would offer a save.
    return std::max(0, config::Global::Define()->ArchiveDataReadsMaxNum - used);
}

// Cuts towards zero, so 12.75 becomes 12 and -0.5 becomes 0.
int32_t WholeNumber(FP value) {
    return static_cast<int32_t>(value.ToFloat());
}

// In percent.
int32_t PerceptionBonus(FP perception, FP drop) {
    // The share by which perception lowers the drop value: 25 against 75 gives 1 - 75 / 100, which
    // is 25 percent. A negative perception makes the result negative, as -20 against 100 gives
    // -25. The sum is tested first because it is the divisor.
    return drop + perception == 0 ? 0 : WholeNumber((1 - drop / (drop + perception)) * 100);
}

// The item must be a resource of the class Cell, since the cast is dereferenced at once. The cell
// comes from the pool, so the caller has to set whatever an earlier use may have left in it.
template <class Cell>
Cell& AddPauseCell(ui::List& list, std::string_view item) {
    return *list.AddItemFromPool(ui::Package::ItemUrl("BattleInside", item))->As<Cell>();
}

void ShowRelicCard(battle::RelicProto* relic, const ui::Element& cell) {
    EquipmentPropertyWndView::Show(relic, cell, {.showMask = true, .copy = ItemStyle::Inventory, .needBlock = true});
}

} // namespace

// The flag travels as the view's first parameter, and OnShow reads it back with Param<bool>(0).
void PauseView::Show(bool losingFocus) {
    UIManager::Instance().Show<PauseView>(losingFocus);
}

void PauseView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_PauseView>();
    main_->m_homeBtn->OnClick().Set(Bind<&PauseView::Cmd_HomeBtnClick>(this));
    main_->m_continueBtn->OnClick().Set(Bind<&PauseView::Cmd_ContinueBtnClick>(this));
    main_->m_ButtonSettings->OnClick().Set([] { UIManager::Instance().Show<GameSettingView>(); });
    main_->m_BtnGMCheat->OnClick().Set([] { HackView::Show(); });
    const auto topBar = pane.GetChild<ui::BattleInside::UI_RoomTopBarBase>("topbar");
    topBar->m_ButtonHelp->OnClick().Set([] { HelpView::Show(config::HelpType::GameHelp); });
    topBar->m_ctrlIsPauseView->SetSelectedIndex(1);
}

void PauseView::OnShow() {
    Shown().Add(ScopedPause::Hold());
    // Code elsewhere can close the menu with this event, which takes the same path as the continue
    // button.
    Shown().Add(EventDispatcher::Listen(EventDef::ContinueGame, Bind<&PauseView::Cmd_ContinueBtnClick>(this)));

    // The progress of level 1 alone decides whether the settings button is visible. Reaching
    // SetMainOpen exactly is enough.
    const int32_t progress = AdventureController::Instance().GetLevelData(1)->GetLevelProgress();
    GAME_LOG("Level Progress:{0} SetMainOpen:{1}", progress, config::Global::Define()->SetMainOpen);
    main_->m_ButtonSettings->SetVisible(progress >= config::Global::Define()->SetMainOpen);

    main_->m_CtrlShowBtnCheat->SetSelectedIndex(ConsoleController::CanChangeRun());
    // The playback is tested first, so it gets its own page even if the recorded run was an
    // endless one. An endless run without saves left looks like an ordinary one.
    main_->m_CtrlLeave->SetSelectedIndex(IsPlaybackRun() ? EndsPlayback : SavesLeft() > 0 ? SavesRun : GivesUp);

    // May be null. UpdatePropView then hides the attributes and UpdateWeapon leaves its list
    // empty.
    const auto player = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    UpdatePropView(player);
    UpdateWeapon(player);
    UpdateRelics();
    UpdateDebtState();
    // A shared run takes its time from the logic frames: at a rate of 20 a second, frame 900 would
    // show 45 seconds. Other runs use the fighting time that the room tracking has counted.
    const int32_t seconds =
        IsSharedRun() ? static_cast<int32_t>(RogueLikeGame::Instance().GetFrame().second / AppConst::MultiGameLogicFPS)
                      : RoomTrackController::Instance().level_fighting_seconds();
    UiToolkitExtension::RefreshValues(main_->m_TxtAllTime,
                                      {{"state", LocalizedStr(IsSharedRun() ? FightGoesOnText : PausedText)},
                                       {"time", TimeFormulateHelper::TimeFormulate2(seconds)}});
    main_->m_TxtRoom->SetVisible(IsSharedRun());
    UiToolkitExtension::RefreshValue(main_->m_TxtRoom, "room", std::to_string(MultiFightController::Instance().RoomID));
    // Has to follow UpdateWeapon. It replaces the skill cells in m_ListSkill when equipment is to
    // be shown; the other way round, UpdateWeapon would clear the equipment again.
    RefreshListSkill();
    RefreshLevelName();

    const bool losingFocus = Param<bool>(0);
    GAME_LOG("PauseView.OnShow losingFocus:{0}", losingFocus);
    EventDispatcher::TriggerEvent(EventDef::OpenPauseUI, losingFocus);
    // Starts without the touch block, which only an opened equipment cell turns on.
    SetMaskEnable(false);
}

// Drops the question along with the view, and resets the popup page because OnShow doesn't do so.
// Otherwise the next opening could start with the details of the last one.
void PauseView::OnHide() {
    question_ = {};
    main_->m_CtrlShowPopType->SetSelectedIndex(0);
    EquipmentPropertyWndView::Close();
}

// The card of a relic closes onto this view too, so the cells keep their scroll position.
void PauseView::OnResume() {
    // Read before the refill and written back after it, as filling the list can move it.
    const float scrolled = main_->m_relicList->ScrollPane()->PosY();
    UpdateRelics();
    main_->m_relicList->ScrollPane()->SetPosY(scrolled);
}

// False keeps the key from going on to the views below. ReadyCountdownView returns true to let it
// pass.
bool PauseView::OnEscapeButtonDown() {
    Cmd_ContinueBtnClick();
    return false;
}

// --- contents

void PauseView::UpdatePropView(const battle::IPlayerCreatureInfo* player) {
    using config::Attribute;
    // Without a player or with the feature still locked, the whole panel is switched off, and the
    // return below comes before the player is used.
    const bool isShown = player && LockGate::Of(Feature::RelicAttribute).IsOpen();
    main_->m_CtrlShowRelicAttribute->SetSelectedIndex(isShown ? 1 : 0);
    if (!isShown) return;

    const auto properties = player->VarietyProperty();
    // Writes the attribute as a whole number but returns the exact value, so that the bonuses
    // below aren't computed from a cut one.
    const auto show = [&](ui::TextField* field, Attribute attribute) {
        const FP value = properties->Get(attribute);
        UiToolkitExtension::RefreshValues(field, {{"name", LocalizedStr(config::GameDefEnumExtension::Text(attribute))},
                                                  {"value", WholeNumber(value)}});
        return value;
    };
    const FP strength = show(main_->m_txtStrength, Attribute::Strength);
    const FP constitution = show(main_->m_txtConstitution, Attribute::Constitution);
    const FP perception = show(main_->m_txtPerception, Attribute::Perception);
    // The share is a fraction: a strength of 4 at 0.0625 each gives 0.25 and is shown as 25.
    // Exactly one of the field and its "none" label is visible. A share below one percent is cut
    // to 0 and counts as none.
    const auto showBonus = [this](ui::TextField* field, const char* none, FP share) {
        UiToolkitExtension::Refresh(field, WholeNumber(share * 100));
        field->SetVisible(WholeNumber(share * 100) != 0);
        main_->GetChild(none)->SetVisible(!field->IsVisible());
    };
    showBonus(main_->m_txtStrengthAdd, "noStrengthBonus", strength * properties->Get(Attribute::StrengthDmg));
    showBonus(main_->m_txtConstitutionAdd, "noConstitutionBonus",
              constitution * properties->Get(Attribute::ConstitutionHP));
    const int32_t bonus = PerceptionBonus(perception, properties->Get(Attribute::PerceptionDrop));
    // The bonus is a reduction, so its sign is turned round for display: 25 reads "-25", and -25
    // reads "+25".
    UiToolkitExtension::Refresh(main_->m_txtPerceptionAdd, (bonus >= 0 ? "-" : "+") + std::to_string(std::abs(bonus)));
    main_->m_Perception->SetSelectedIndex(bonus != 0 ? 1 : 0);
}

void PauseView::UpdateWeapon(const battle::IPlayerCreatureInfo* player) {
    using config::SkillSlot;
    // Emptied before the test below, so a missing player or a ghost doesn't keep the cells of an
    // earlier opening.
    main_->m_ListSkill->RemoveChildrenToPool();
    if (!player || player->IsGhost()) return;
    const auto& creatures = battle::GameCoreFacade::Creature;
    // The order here is the order of the cells. Locked slots get no cell at all, unlike missing
    // relics.
    for (const SkillSlot slot : {SkillSlot::Attack, SkillSlot::Smash, SkillSlot::Special})
        if (creatures.IsSkillUnlocked(slot))
            AddPauseCell<ui::BattleInside::UI_PSkillItem>(*main_->m_ListSkill, "PSkillItem")
                .UpdateSkill(creatures.GetPlayerAttachedWeapon(slot).Get());
}

void PauseView::UpdateRelics() {
    const auto player = battle::RGDataManager::Instance().MyOwnPlayer();
    if (!player) return;
    // A copy, because the padding with null below must not reach the relics of the player.
    std::vector<Ref<battle::RelicProto>> relics = player->Relics;
    relics.resize(std::max(relics.size(), FewestRelicCells));
    const auto fill = [](ui::BattleInside::UI_PRelicItem& cell, const Ref<battle::RelicProto>& relic) {
        cell.UpdateRelic(relic);
        // The weak reference tests false for an empty slot and for a relic that is gone by the
        // time of the click, so neither opens a card.
        cell.OnClick().Set([&cell, shown = WeakRef<battle::RelicProto>(relic.Get())] {
            if (shown) ShowRelicCard(shown.Get(), cell);
        });
    };
    FillList<ui::BattleInside::UI_PRelicItem>(main_->m_relicList, relics, fill);
}

void PauseView::UpdateDebtState() {
    const int32_t silver = battle::RGDataManager::Instance().MyOwnPlayer()->Inventory.GetToken(config::Token::Silver);
    // Debt is silver below zero. A balance of -30 looks up the definition for 30, while 0 or more
    // has none.
    const auto debt = silver < 0 ? config::RoomDebtDefineHelper::GetDebtDefine(-silver) : nullptr;
    // A debt whose definition carries no debuff isn't shown either.
    const bool isShown = debt && !debt->Debuff.empty();
    if (isShown) UiToolkitExtension::Refresh(main_->m_txtDebt, debt->ShowNum.Get(0));
    main_->m_debt->SetSelectedIndex(isShown ? 1 : 0);
}

void PauseView::RefreshListSkill() {
    using namespace ui::BattleInside;
    const battle::RGDataManager& run = battle::RGDataManager::Instance();
    const bool showsEquipment =
        run.RGData->GetPlayMode() != config::PlayMode::Catch && HeroController::IsUnlockSpecial();
    main_->m_ctrlShowSkill->SetSelectedIndex(showsEquipment ? 1 : 0);
    // Leaves the list alone, so the skill cells from UpdateWeapon stay.
    if (!showsEquipment) return;

    ui::List& list = *main_->m_ListSkill;
    list.RemoveChildrenToPool();
    const battle::HeroProto& hero = *run.MyOwnPlayer()->CurrentHero;
    if (const Ref<Weapon> weapon = CarriedWeapon()) {
        UI_WeaponCom& cell = AddPauseCell<UI_WeaponCom>(list, "WeaponCom");
        cell.Refresh(*weapon);
        AddEquipmentSwitch(cell, weapon);
    }
    for (const auto proto :
         {hero.GetSmashStoneProto(hero.EquipedSmashStoneID), hero.GetSpecialStoneProto(hero.EquipedSpecialStoneID),
          hero.GetAmuletProto(hero.EquipedAmuletStoneID)}) {
        // Skips a slot without a stone, and a stone that has no affixes to show.
        if (!proto || proto->AffixeList.empty()) continue;
        const Ref<SkillStone> stone = SkillStoneHelper::ToSkillStone(*proto);
        UI_SkillStoneCom& cell = AddPauseCell<UI_SkillStoneCom>(list, "SkillStoneCom");
        cell.Refresh(*stone);
        AddEquipmentSwitch(cell, stone);
    }
}

void PauseView::RefreshLevelName() {
    const int32_t levelID = battle::RGDataManager::Instance().RGData->LevelConstData.LevelID;
    const LevelTitleForm form = FillLevelTitle(
        levelID, {main_->m_TxtLevelName, main_->m_TxtRegionLevelName, main_->m_TxtBranchLevelName,
                  main_->m_TxtRacingLevelName, main_->m_TxtBossRushLevelName, main_->m_TxtRaceRoyalLevelName});
    // The form doubles as the page index, so the values of LevelTitleForm must match the pages of
    // this controller.
    main_->m_CtrlLevelType->SetSelectedIndex(static_cast<int>(form));
}

// --- the details of the weapon and the stones

void PauseView::AddEquipmentSwitch(ui::Component& cell, Ref<StuffData> item) {
    // A cell from the pool can still be on the selected page of its last use.
    cell.GetController("CtrlSelect")->SetSelectedIndex(0);
    // The handler keeps its own reference to the item. RefreshListSkill lets go of the converted
    // stone at the end of each pass, long before a click needs it.
    const auto onChanged = [this, &cell, item](bool isOn) { OnListSkillItemClicked(cell, *item, isOn); };
    Shown().Add(SwitchManager::Instance().Add(&cell, onChanged, {main_->m_AbilityInfoPopup.Get(), &cell}));
}

// Runs for both directions of the switch. Selection page, popup page and touch block change
// together; switching off also closes an open property card, and switching on fills and places the
// popup.
void PauseView::OnListSkillItemClicked(ui::Component& cell, StuffData& item, bool isOn) {
    cell.GetController("CtrlSelect")->SetSelectedIndex(isOn ? 1 : 0);
    main_->m_CtrlShowPopType->SetSelectedIndex(isOn ? 1 : 0);
    SetMaskEnable(isOn);
    if (!isOn) {
        EquipmentPropertyWndView::Close();
        return main_->m_ListSkill->ClearSelection();
    }
    ui::Component& popup = *main_->m_AbilityInfoPopup;
    // Filled before the popup is placed, since the lines below read its size.
    if (const auto card = popup.As<ui::General::UI_CompareInfo>()) card->RefreshNotInBagType(&item);
    popup.SetX((main_->Width() - popup.Width()) / 2);
    const float belowCell = cell.LocalTo(main_, {0, cell.Height()}).y;
    // Places the popup under the cell, but no lower than where it still fits. In a view 800 high,
    // a popup of 300 with its pivot at the top may start at 500 at most, so a cell ending at 600
    // gives 500 and one ending at 350 gives 350.
    popup.SetY(std::min(belowCell, main_->Height() - popup.Height() * (1 - popup.Pivot().y)));
}

// The relic list is switched along with the block, so that it can't be dragged while the details
// are open.
void PauseView::SetMaskEnable(bool isEnabled) {
    main_->m_touchBlock->SetVisible(isEnabled);
    main_->m_relicList->ScrollPane()->SetTouchEffect(!isEnabled);
}

// --- leaving

void PauseView::Cmd_ContinueBtnClick() {
    // The count-down takes the pause over without a gap.
    Subscription pause = ScopedPause::Hold();
    CloseSelf();
    // Goes out in every case, whereas ClosePauseUI is left out when the guide is waiting for
    // input.
    EventDispatcher::TriggerEvent(EventDef::PauseUIOpened, false);
    if (battle::GameEnvironment::IsGuideAwaitingInput()) return; // the guide keeps its own pause
    if (NeedsResumeCountdown()) {
        PauseCountdownView::Show();
    } else {
        RogueLikeGame::Instance().Continue(PauseReason::Normal);
        // Ends the hold before the event below goes out. Left to the end of the scope, it would
        // still be in force while the listeners run.
        pause.Cancel();
    }
    EventDispatcher::TriggerEvent(EventDef::ClosePauseUI);
}

// A playback has nothing to lose and leaves without a question. With saves left, the question
// names their number and the run is quit directly; otherwise it names the effect on others and the
// run is given up through the quit input.
void PauseView::Cmd_HomeBtnClick() {
    if (IsPlaybackRun()) return DoBackHall(true);
    const auto leave = [this](bool quitDirectly) { return Bind(this, [=, this] { DoBackHall(quitDirectly); }); };
    if (const int32_t savesLeft = SavesLeft())
        question_ = MessageBoxView::ShowWhile(config::MessageType::InterruptionSave, leave(true), {}, savesLeft);
    else
        question_ = MessageBoxView::ShowWhile(config::MessageType::QuitFight, leave(false), {}, EffectOnOthers());
}

// Both ways first let the run go on and close the views. Without quitDirectly, the quit is sent as
// an input and the battle handles it; with it, the game is quit from here.
void PauseView::DoBackHall(bool quitDirectly) {
    RogueLikeGame& game = RogueLikeGame::Instance();
    // The quit input needs a logic frame, also if a window below this one holds a pause.
    game.Continue(PauseReason::Held);
    game.Continue(PauseReason::Normal);
    // A playback may have been running at another speed, which would outlast the run.
    TimeScale::SetSpeed(1);
    UIManager::Instance().Close<GameMainView>();
    CloseSelf();
    if (!quitDirectly) return InputDispacher::Quit();

    RoguelikePlaybackManager::Clear();
    // Takes back the Continue above, since no input is sent on this way and no further logic frame
    // is needed.
    game.Pause(PauseReason::Normal);
    game.Quit(false, true);
}

} // namespace client
