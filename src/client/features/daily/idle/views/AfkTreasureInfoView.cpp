/*
 * Shows the projects of idle production with their combined outputs, and lets the player select
 * one and upgrade it. An upgrade is a chain: the click sends a request, PlayUpgrade marks in
 * totalAfkProducts_ what has changed, hooks in the first transition play the effects and redraw
 * the rows one after another, and a second transition ends it. isUpgrading_ stays set along this
 * chain and blocks selection, another upgrade and redraws by command. The selection is kept as a
 * project ID, with 0 for none, and the project and its cell are looked up when needed.
 */
#include "client/features/daily/idle/views/AfkTreasureInfoView.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkUnlockShows.h"
#include "client/features/daily/idle/views/MainCells.h"
#include "client/features/daily/idle/views/ProductionCells.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "client/services/GrowthSound.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiComponentExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/MessageType.h"
#include "framework/mvc/Registry.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Transition.h"

#include <algorithm>
#include <ranges>

namespace client {

VIEW(AfkTreasureInfoView, UICMD::PrivilegeOutOfDate)

using namespace ui::AfkSystem;
using Group = ProductionGroupData;

void AfkTreasureInfoView::OnBind(ui::Component& pane) {
    main_ = pane.As<UI_AfkTreasureInfoWnd>();
    main_->m_UpgradeBtn->OnClick().Set(Bind<&AfkTreasureInfoView::OnUpgradeClicked>(this));
    // Binds a step of the upgrade to a label of the transition, which thereby sets the order and
    // timing of the steps. The view is tested for being active at each label, since it may have
    // gone since the transition began.
    const auto hook = [this](std::string_view label, auto call) {
        main_->m_Anim_UpGrade->SetHook(label, Bind(this, [this, call] {
                                           if (IsActive()) call();
                                       }));
    };
    hook("fx_consume", [this] { PlayFlyEffect(); });
    hook("fx_treasure", [this] {
        if (const auto item = SelectedItem()) item->PlayEffect();
    });
    hook("ani_Light", [this] {
        if (const auto item = SelectedItem()) item->m_Light->Play();
    });
    // The rows change one by one, and the closing transition starts only after the last of them.
    // The treasure list and the selected project don't wait for that and show the new level
    // straight away.
    hook("ani_ItemIn", [this] {
        RefreshProductionList(Bind(this, [this] {
            main_->m_Anim_UpGradeEnd->Play(Bind<&AfkTreasureInfoView::OnUpgradeEndPlayCompleted>(this));
        }));
        RefreshTreasureList();
        RefreshSelected();
    });
}

void AfkTreasureInfoView::OnShow() {
    // Hiding stops the transitions, so an upgrade cut off that way never reaches
    // OnUpgradeEndPlayCompleted. Without this line, the flag would block the next showing.
    isUpgrading_ = false;
    Shown().Add(SwitchManager::Instance().Add(main_->m_Rate, Bind(this, [this](bool isOn) {
                                                  if (isOn) RefreshRateTips(*main_->m_RateTips);
                                                  main_->m_CtrlShowRateTips->SetSelectedIndex(isOn);
                                              })));

    // A newly unlocked project comes before one that can be upgraded, and that before the first one.
    const auto& projects = AfkController::Instance().GetAfkProjects();
    unlockTreasureIDs_.clear();
    selectedID_ = 0;
    if (const auto show = ShowSysManager::Instance().TryGetSys<AfkProjectUnlockShow>()) {
        // The IDs are copied before the waiting show is removed. They stay in the list until
        // RefreshTreasureList has played the unlock effect of each. Of several new projects, the
        // last is selected: 2 and 5 select 5.
        unlockTreasureIDs_ = show->Data;
        if (!unlockTreasureIDs_.empty()) selectedID_ = unlockTreasureIDs_.back();
        ShowSysManager::Instance().RemoveSys<AfkProjectUnlockShow>();
    }
    // Does nothing once something is selected, so the order of the calls below is the order of
    // preference. If both find nothing, the selection stays 0.
    const auto find = [&](auto isWanted) {
        const auto found = std::ranges::find_if(projects, [&](const Ref<AfkProject>& one) { return isWanted(*one); });
        if (selectedID_ == 0 && found != projects.end()) selectedID_ = (*found)->ID;
    };
    find([](const AfkProject& one) { return one.CanUpgrade(); });
    find([](const AfkProject& one) { return one.IsUnlock(); });
    RefreshView();
    // Comes after RefreshView, which fills the list. The cells follow the order of the projects,
    // so the project's index is also that of its cell.
    for (size_t i = 0; i < projects.size(); i++)
        if (projects[i]->ID == selectedID_) main_->m_ListTreasure->ScrollToView(static_cast<int>(i));
}

void AfkTreasureInfoView::OnHide() {
    flyEffect_.Clear();
    // flight_ is null until the first upgrade has sent its effect flying.
    if (flight_) flight_->Kill();
    // Stopped so that the labels still ahead don't act on a hidden window.
    for (const auto& transition : {main_->m_Anim_UpGrade, main_->m_Anim_UpGradeEnd}) transition->Stop();
    for (const Ref<ui::Element>& child : main_->m_ListConsume->Children())
        if (const auto cost = child->As<UI_ConsumeItem>()) cost->UnloadEffect();
    for (const Ref<ui::Element>& child : main_->m_ListTreasure->Children())
        if (const auto item = child->As<TreasureItem>()) item->OnHide();
}

void AfkTreasureInfoView::OnCmd(const ViewCmd& cmd) {
    // RefreshView would rebuild totalAfkProducts_ and empty the row list while AddProductionItem
    // is still walking through both.
    if (cmd.Cmd == UICMD::PrivilegeOutOfDate && !isUpgrading_) RefreshView();
}

void AfkTreasureInfoView::RefreshView() {
    RefreshRate();
    totalAfkProducts_ = {};
    for (const Ref<AfkProject>& project : AfkController::Instance().GetAfkProjects())
        for (const AfkProduct& product : project->Products)
            Group::AddTo(totalAfkProducts_, product, Group::RefreshType::Direct);
    // Emptied first, because AddProductionItem reuses a row with the same key without moving it.
    // Starting from an empty list puts the rows in the order of the groups.
    main_->m_ListProduction->RemoveChildrenToPool();
    RefreshProductionList();
    RefreshTreasureList();
    RefreshSelected();
    RefreshInfo();
}

void AfkTreasureInfoView::RefreshRate() {
    const double rate = AfkController::Instance().GetTotalAddRate();
    main_->m_CtrlShowRate->SetSelectedIndex(rate != 0);
    UiToolkitExtension::RefreshValue(main_->m_TxtRate, "Rate", ui::AfkSystem::SignedPercentText(rate));
}

// --- outputs

void AfkTreasureInfoView::RefreshProductionList(Action onAllDone) {
    AddProductionItem(0, std::move(onAllDone));
}

// Each row starts the next one, at once or in the course of its animation.
void AfkTreasureInfoView::AddProductionItem(size_t index, Action onAllDone) {
    // Collected again at each step, with index counting into the result. The groups must therefore
    // stay the same until the last step, which is why those marked Remove are taken out only at
    // the end.
    std::vector<Ref<Group>> groups;
    for (const auto& [key, group] : totalAfkProducts_) groups.push_back(group);
    if (index >= groups.size()) {
        // The marks are spent: ended groups leave the map and the rest become Direct, so the next
        // pass doesn't animate the same change again.
        for (const Ref<Group>& group : groups) {
            if (group->Type == Group::RefreshType::Remove) totalAfkProducts_.Remove(group->Key);
            group->Type = Group::RefreshType::Direct;
        }
        GAME_LOG_T(LogTag::AfkTreasureTag, "产出条目更新完毕");
        if (onAllDone) onAllDone();
        return;
    }
    const Ref<Group> group = groups[index];
    ui::List& list = *main_->m_ListProduction;
    Ref<UI_ProductionItem> row;
    // Rows are matched by key, not by position, as ended groups still have their row at this point
    // and new ones don't have any yet.
    for (const Ref<ui::Element>& child : list.Children())
        if (const auto known = child->As<UI_ProductionItem>();
            known && known->ProductionGroupData() && known->ProductionGroupData()->Key == group->Key)
            row = known.Get();
    if (!row) {
        const auto added = list.AddItemFromPool();
        if (!added) return;
        row = added->As<UI_ProductionItem>().Get();
        // The rows of groups that have ended are gone.
        const auto before = std::ranges::count_if(groups | std::views::take(index), [](const Ref<Group>& one) {
            return one->Type != Group::RefreshType::Remove;
        });
        // The new row was added at the end and moves to its place here. If one of three groups
        // before it has ended, before is 2 and the row goes to index 2. The limit is the last
        // index, with the new row already counted.
        list.SetChildIndex(row, std::min(static_cast<int>(before), list.NumChildren() - 1));
    }
    // Rows come from a pool or have been animated before, so their transitions are put back to the
    // stored state before the row is filled again.
    for (const Ref<ui::Transition>& transition : row->Transitions()) transition->RecoverStateFromRestoreTargetState();
    const auto next = [this, index, group, row, onAllDone] {
        GAME_LOG_T(LogTag::AfkTreasureTag, "\t刷新产出条目, {0} - {1}", group->Key, static_cast<int>(group->Type));
        // The row of an ended group goes only now, after it has been refreshed for the last time.
        // Doing this before the next step keeps the positions of later rows right.
        if (group->Type == Group::RefreshType::Remove) main_->m_ListProduction->RemoveChildToPool(row.Get());
        AddProductionItem(index + 1, onAllDone);
    };
    row->Refresh(group, AfkController::Instance().GetTotalAddRate(), Shown().Guard(next));
}

// --- projects

void AfkTreasureInfoView::RefreshTreasureList() {
    const auto fill = [this](TreasureItem& item, const Ref<AfkProject>& project) {
        item.Refresh(project);
        item.SetSelected(project->ID == selectedID_);
        // Set anew for each cell, since a cell may have held another project. A locked project
        // can't be selected; the click tells what it still needs.
        item.OnClick().Set(Bind(this, [this, project] {
            if (project->IsUnlock())
                Select(project->ID);
            else
                MessageBoxView::ShowTips(project->Gate().LockedText());
        }));
        // erase returns how many IDs it removed, so the effect plays the first time the project is
        // drawn and not when the list is filled again.
        if (std::erase(unlockTreasureIDs_, project->ID) > 0) item.m_Unlock->Play();
    };
    FillList<TreasureItem>(main_->m_ListTreasure, AfkController::Instance().GetAfkProjects(), fill);
}

void AfkTreasureInfoView::Select(int32_t projectID) {
    if (projectID == selectedID_ || isUpgrading_) return;
    // The old cell has to be found before selectedID_ changes, because SelectedItem searches by
    // that ID.
    if (const auto before = SelectedItem()) before->SetSelected(false);
    selectedID_ = projectID;
    if (const auto item = SelectedItem()) item->SetSelected(true);
    RefreshSelected();
    RefreshInfo();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

Maybe<AfkProject> AfkTreasureInfoView::Selected() const {
    return selectedID_ == 0 ? nullptr : AfkController::Instance().GetAfkProject(selectedID_);
}

// Null when no cell holds the selected project, for instance before the list has been filled.
// Callers test for it.
Maybe<AfkTreasureInfoView::TreasureItem> AfkTreasureInfoView::SelectedItem() const {
    for (const Ref<ui::Element>& child : main_->m_ListTreasure->Children())
        if (const auto item = child->As<TreasureItem>();
            item && item->AfkProject() && item->AfkProject()->ID == selectedID_)
            return item;
    return nullptr;
}

void AfkTreasureInfoView::RefreshSelected() {
    const auto project = Selected();
    if (!project) return;
    UiToolkitExtension::Set(main_->m_TxtName, project->Name());
    main_->m_CtrlIsMaxLv->SetSelectedIndex(project->IsMax());
    // A project at its highest level has no next costs, so the cost cells and the currencies in
    // the top bar are set only below it.
    if (!project->IsMax()) {
        const StuffData::Stuffs costs = project->GetUpgradeCosts();
        FillList<UI_ConsumeItem>(main_->m_ListConsume, costs, [](auto& cell, const auto& cost) { cell.Refresh(cost); });
        TopBar()->InitAsStuff(costs);
    }
    TopBar()->RefreshView();
    const bool canUpgrade = project->CanUpgrade();
    main_->m_CtrlCanUpgradeBtn->SetSelectedIndex(canUpgrade);
    main_->m_UpgradeBtn->m_ctrlRed->SetSelectedIndex(canUpgrade);
}

void AfkTreasureInfoView::RefreshInfo() {
    const auto project = Selected();
    if (!project || project->IsMax()) return;
    std::vector<DifferProductionData> changes;
    // Equipment is listed only if its value rises, while other goods are also listed when they
    // fall: -0.1 for equipment is dropped, -5 for another type stays.
    for (const auto& [text, change] : GetDifferProducts(*project, AfkController::Instance().GetTotalAddRate()))
        if (change.GoodType != config::GoodsType::Equip || change.Value > 0) changes.push_back(change);
    const auto fill = [](UI_NextProductionItem& row, const DifferProductionData& change) {
        const bool isEquip = change.GoodType == config::GoodsType::Equip;
        // Only a gain needs its sign added. Zero gets none.
        const std::string sign = change.Value > 0 ? "+" : "";
        row.m_CtrlShowType->SetSelectedIndex(isEquip);
        row.m_icon->SetUrl(change.IconURL);
        // Equipment values are fractions shown in percent: 0.05 is handed to Text as 5 and framed
        // by "+" and "%". Other goods show the value itself.
        if (isEquip)
            UiToolkitExtension::RefreshValues(
                row.m_TxtDesc2, {{"name", change.RewardText}, {"rate", sign + change.Text(change.Value * 100) + "%"}});
        else
            UiToolkitExtension::RefreshValues(
                row.m_TxtDesc1, {{"name", change.RewardText}, {"count", sign + change.Text(change.Value)}});
    };
    FillList<UI_NextProductionItem>(main_->m_ListNextProduction, changes, fill);
}

// --- the upgrade

void AfkTreasureInfoView::OnUpgradeClicked() {
    const auto project = Selected();
    if (!project) return GAME_ERROR("没有选中任何宝物");
    if (project->IsMax() || isUpgrading_) return;
    // Level 0 is a project that isn't unlocked yet, so the player sees the unlock condition and
    // not a missing cost.
    if (project->Level == 0) return MessageBoxView::ShowTips(project->Gate().LockedText());
    // Checked before anything is sent. The first cost that can't be paid ends the attempt, and the
    // tip names it.
    for (const Ref<StuffData>& cost : project->GetUpgradeCosts())
        if (!SettlementController::Instance().IsEnough(*cost))
            return MessageBoxView::ShowTips(config::MessageType::RequireStuffNotEnough, cost->Name());
    // Set before the request, so a second click during the wait does nothing. After a success it
    // stays set until the last transition ends; a failure clears it at once.
    isUpgrading_ = true;
    GAME_LOG_T(LogTag::AfkTreasureTag, "请求升级, afkProjectID: {0}", project->ID);
    AfkController::Instance().ReqAfkUpgrade(project->ID, Shown().Guard([this] { PlayUpgrade(); }),
                                            Bind(this, [this] { isUpgrading_ = false; }));
}

void AfkTreasureInfoView::PlayUpgrade() {
    GAME_LOG_T(LogTag::AfkTreasureTag, "请求升级成功，开始播放升级动效");
    // Has to run before the transition, whose hooks redraw the rows by these marks. The controller
    // already holds the upgraded project here, while totalAfkProducts_ still holds the old
    // outputs.
    CalculateProductionDiffer();
    PlayGrowthSound(Growth::Level);
    main_->m_Anim_UpGrade->Play();
    RefreshInfo();
    GuideManager::Trigger(GuideOccasion::AfkTreasureUpgradeSuccess);
}

// Rows that end come first, then all others in their new order.
void AfkTreasureInfoView::CalculateProductionDiffer() {
    using enum Group::RefreshType;
    // Everything starts as New. The mark survives only for keys that had no group before, since
    // the old group is used for the others.
    Group::Groups now;
    for (const Ref<AfkProject>& project : AfkController::Instance().GetAfkProjects())
        for (const AfkProduct& product : project->Products) Group::AddTo(now, product, New);
    const Group::Groups before = std::exchange(totalAfkProducts_, {});
    for (const auto& [key, group] : before) {
        const Ref<Group> updated = now.GetOr(key);
        // A key that is gone gets Remove; one that remains gets Update if UpdateData reports a
        // change, else Direct. With a and b before and b and c now, a is removed, b is updated or
        // left as it is, and c is new.
        group->Type = !updated ? Remove : group->UpdateData(*updated) ? Update : Direct;
        if (!updated) totalAfkProducts_[key] = group;
    }
    // For a key in both, the old group is kept, since it is the one that took over the new data
    // and carries the mark.
    for (const auto& [key, group] : now) totalAfkProducts_[key] = before.Contains(key) ? before.GetOr(key) : group;
}

// The effect flies from the first cost cell to the selected treasure. Without a cell at either end
// there is no path, and the step is skipped.
void AfkTreasureInfoView::PlayFlyEffect() {
    constexpr float Seconds = 0.7f;
    const auto item = SelectedItem();
    if (!item || main_->m_ListConsume->NumChildren() == 0) return;
    const auto cost = main_->m_ListConsume->GetChildAt(0)->As<UI_ConsumeItem>();
    cost->PlayEffect();
    ui::Graph& graph = *main_->m_fx_upgrande_fly;
    const auto middleOf = [this](const ui::Element& element) {
        // The two cells lie in different lists, so their centres are converted to the coordinates
        // of the window. A cell of 100 by 60 gives the point 50, 30 before conversion.
        return element.LocalTo(main_, {element.Width() / 2, element.Height() / 2});
    };
    flyEffect_.Play(&graph, "UEF_AfkUpgrade_01", Seconds);
    // Kept so that OnHide can stop the flight. The effect gets the same duration, so both end
    // together.
    flight_ = &UiObjectExtension::Fly(graph, middleOf(*cost), middleOf(*item), Seconds);
}

void AfkTreasureInfoView::OnUpgradeEndPlayCompleted() {
    GAME_LOG_T(LogTag::AfkTreasureTag, "宝物升级效果播放完毕");
    // The last link of the chain: from here on selecting, upgrading and redraws by command work
    // again. The data is then requested anew, without a callback into this view.
    isUpgrading_ = false;
    AfkController::Instance().ReqAfkRefresh();
}

} // namespace client
