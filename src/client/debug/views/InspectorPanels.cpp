/*
 * Polls the battle and prints what it finds as rows of text. The inspector calls Update on the
 * visible panel; apart from the damage panel, each gathers its data anew every time and hands the
 * lines to ShowLines, so no creature pointer is kept between calls. The lists of creature IDs are
 * filled when their box is touched, and Update reads the chosen ID back from the box's text. The
 * damage panel limits itself with a timer.
 */
#include "client/debug/views/InspectorPanels.h"

#include "base/ParseNumber.h"
#include "base/Split.h"
#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/DamageStatistics.h"
#include "battle/creatures/ICreatureInfo.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCoreDebug.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/debug/AttributeDebugConfig.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/GameDefEnumExtension.h"
#include "config/enums/Attribute.h"
#include "config/records/RoleDefine.h"
#include "framework/resource/GameResRoller.h"
#include "platform/time/Time.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <map>

namespace platform::ui::BattleInside {

COMPONENT(UI_BuffPanel)
COMPONENT(UI_AttriPanel)
COMPONENT(UI_AffixePanel)
COMPONENT(UI_SkillPanel)
COMPONENT(UI_CIDPanel)
COMPONENT(UI_DMGPanel)

namespace {

using battle::GameCoreDebug;
using battle::ICreatureInfo;

// The index of a monster's kind is its rank plus one.
const std::vector<std::string> RoleKinds = {"英雄", "喽啰", "普通怪", "精英", "首领"};

void ShowLines(base::Maybe<List> list, const std::vector<std::string>& lines) {
    // Takes the line by value, because it is altered before it is shown and the caller's text is
    // constant.
    client::FillList<UI_PanelInfo>(list, lines, [](UI_PanelInfo& row, std::string line) {
        std::ranges::replace(line, '\t', ' '); // the font has no tabs
        row.m_TxtInfo->SetText(line);
    });
}

std::vector<std::string> SplitLines(std::string_view text) {
    std::vector<std::string> lines;
    // The parts are views into the text, so each is copied into a string of its own.
    for (const std::string_view line : base::Split(text, "\n")) lines.emplace_back(line);
    return lines;
}

// The pointers are borrowed from the battle. Callers use them within one call and do not store
// them.
std::vector<ICreatureInfo*> AllCreatures() {
    std::vector<ICreatureInfo*> creatures;
    GameCoreDebug::GetAllCreature(creatures);
    return creatures;
}

std::vector<int32_t> SortedAffixes(const ICreatureInfo& creature) {
    std::vector<int32_t> affixes;
    creature.GetAffixeList(affixes);
    std::ranges::sort(affixes);
    return affixes;
}

// An empty or unreadable choice becomes 0. The panels then look for 0 like any other ID and show
// an empty list if nothing has it.
int32_t SelectedID(const ComboBox& box) {
    return base::ParseNumber<int32_t>(box.Value()).value_or(0);
}

// Replaces the choices but keeps the selected creature by its value, because its index can move:
// if 3 leaves the list 3, 7, 9, the chosen 7 goes from index 1 to 0. The selection is saved before
// the items change. The IDs serve as labels and as values, so they are moved only on the second
// use.
void OfferIDs(ComboBox& box, std::vector<std::string> ids) {
    const std::string selected = box.Value();
    box.SetItems(ids);
    box.SetValues(std::move(ids));
    box.SetValue(selected);
    box.ApplyListChange();
}

} // namespace

// --- buffs

void UI_BuffPanel::Init() {
    m_CbxRole->SetItems(RoleKinds);
    m_CbxRole->SetSelectedIndex(0);
    m_InputCID->OnChanged().Set([this] {
        // Rebuilt from the whole text at each change. Parts that are not numbers are skipped, so
        // "12;x;40" gives 12 and 40, and an empty box gives an empty filter.
        cidFilterSet_.clear();
        for (const std::string_view part : base::Split(m_InputCID->Text(), ";"))
            if (const auto id = base::ParseNumber<int32_t>(part)) cidFilterSet_.push_back(*id);
    });
}

void UI_BuffPanel::Update() {
    std::string text;
    GameCoreDebug::GetAllCreatureBuffDebugStr(text, m_CbxRole->SelectedIndex(), cidFilterSet_,
                                              m_BtnInfoSwitch->IsSelected());
    ShowLines(m_ListBuffInfo, SplitLines(text));
}

// --- attributes

void UI_AttriPanel::Init() {
    std::vector<std::string> names;
    // The names keep the order of the groups, because Update uses the selected index to find the
    // group. Sorting them here would show the wrong attributes.
    for (const auto& group : client::AttributeDebugConfig::Instance()->SortDebugData) names.push_back(group.SortName);
    m_CbxAttriSort->SetItems(names);
    if (!names.empty()) m_CbxAttriSort->SetSelectedIndex(0);
    m_CbxCID->OnTouchBegin().Set([this] { OnDropdownShowBefore(); });
}

// Offers the IDs from the same source that Update searches, so a choice can be found for as long
// as the battle reports that creature.
void UI_AttriPanel::OnDropdownShowBefore() {
    base::OrderedMap<int32_t, base::Ref<battle::ICreaturePropertyInfo>> properties;
    GameCoreDebug::GetAffectedAttributeForDebugLog(properties);
    std::vector<std::string> ids;
    for (const auto& [id, property] : properties) ids.push_back(std::to_string(id));
    OfferIDs(*m_CbxCID, std::move(ids));
}

void UI_AttriPanel::Update() {
    const auto& groups = client::AttributeDebugConfig::Instance()->SortDebugData;
    // With nothing selected, an index of -1 turns into a huge unsigned number, which the range
    // check below rejects together with indices past the end.
    const auto index = static_cast<size_t>(m_CbxAttriSort->SelectedIndex());
    base::OrderedMap<int32_t, base::Ref<battle::ICreaturePropertyInfo>> properties;
    GameCoreDebug::GetAffectedAttributeForDebugLog(properties);
    const int32_t id = SelectedID(*m_CbxCID);
    const auto* found = properties.Find(id);
    if (!found || index >= groups.size()) return ShowLines(m_ListAttriInfo, {});

    const battle::ICreaturePropertyInfo& property = **found;
    std::vector<std::string> lines = {base::Format("CID:{0}", id)};
    for (const config::Attribute attribute : groups[index].Attributes) {
        lines.push_back(base::Format("{0}：{1:f4}", config::GameDefEnumExtension::Opt(attribute),
                                     property.Get(attribute).ToFloat()));
        // The maximum gets a second line, as its final value is kept among the extra attributes
        // and not in the group's list.
        if (attribute == config::Attribute::MaxHP)
            lines.push_back(
                base::Format("FinalMaxHP：{0:f4}", property.GetExtra(battle::ExtraAttribute::RealMaxHP).ToFloat()));
    }
    // The group is recognised by its displayed name, so renaming it in the configuration takes
    // this line away.
    if (groups[index].SortName == "速度")
        lines.push_back(
            base::Format("当前怒气：{0:f4}", property.GetExtra(battle::ExtraAttribute::CurAnger).ToFloat()));
    ShowLines(m_ListAttriInfo, lines);
}

// --- affixes

void UI_AffixePanel::Init() {
    m_CbxRole->SetItems(RoleKinds);
    m_CbxRole->SetSelectedIndex(0);
}

void UI_AffixePanel::Update() {
    const int kind = m_CbxRole->SelectedIndex();
    std::vector<ICreatureInfo*> creatures;
    // The first kind is the player, who is asked for directly and may be absent; the list is then
    // empty.
    if (kind == 0) {
        if (const auto player = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo())
            creatures.push_back(player.Get());
    } else {
        creatures = AllCreatures();
        // Creatures without a configuration go first, as they have no rank to compare. Kind 3, for
        // example, keeps those of rank 2.
        std::erase_if(creatures, [kind](const ICreatureInfo* creature) {
            return !creature->ExternalCfg() || static_cast<int>(creature->ExternalCfg()->Rank) + 1 != kind;
        });
    }
    base::OrderedMap<int32_t, std::vector<int32_t>> affixesByRole;
    for (const ICreatureInfo* creature : creatures) {
        const std::vector<int32_t> affixes = SortedAffixes(*creature);
        if (affixes.empty()) continue;
        std::vector<int32_t>& all = affixesByRole[creature->ExternalCfg()->ID];
        all.insert(all.end(), affixes.begin(), affixes.end());
    }
    std::vector<std::string> lines;
    for (auto& [roleID, affixes] : affixesByRole) {
        // Each creature's affixes were sorted, but appending one list to another breaks the order.
        std::ranges::sort(affixes);
        for (const int32_t affix : affixes) lines.push_back(base::Format("{0}\t{1}", roleID, affix));
    }
    ShowLines(m_ListAffixeInfo, lines);
}

// --- skills

void UI_SkillPanel::Update() {
    std::string text;
    GameCoreDebug::GetSkillDebugString(text);
    text += base::Format("活跃的特效个数: {0}\n", framework::GameResRoller::Instance().activeCount());
    ShowLines(m_ListSkillInfo, SplitLines(text));
}

// --- one creature

void UI_CIDPanel::Init() {
    m_CbxCID->OnTouchBegin().Set([this] { OnDropdownShowBefore(); });
}

// Offers every creature, while the attribute panel offers only those with reported properties.
void UI_CIDPanel::OnDropdownShowBefore() {
    std::vector<std::string> ids;
    for (const ICreatureInfo* creature : AllCreatures()) ids.push_back(std::to_string(creature->CreatureID()));
    OfferIDs(*m_CbxCID, std::move(ids));
}

void UI_CIDPanel::Update() {
    const int32_t id = SelectedID(*m_CbxCID);
    const std::vector<ICreatureInfo*> creatures = AllCreatures();
    // Searched anew each time, because the chosen creature may have left the battle since; the
    // list is then emptied.
    const auto found = std::ranges::find(creatures, id, &ICreatureInfo::CreatureID);
    if (found == creatures.end()) return ShowLines(m_ListInfo, {});
    std::string text = base::Format("RoleID：{0}\n", (*found)->ExternalCfg()->ID);
    for (const int32_t affix : SortedAffixes(**found)) text += base::Format("AffixID：{0}\n", affix);
    GameCoreDebug::GetCreatureBuffDebugStr(text, {id}, m_BtnInfoSwitch->IsSelected());
    // The text goes into a single row with its line breaks, unlike in the other panels, which make
    // a row of each line.
    ShowLines(m_ListInfo, {text});
}

// --- damage

void UI_DMGPanel::Update() {
    constexpr double Interval = 1;
    const double now = Time::Now();
    // After a refresh at 10.0, a call at 10.4 returns early and one at 11.0 goes through. Counting
    // restarts from the actual time, so refreshes are never less than the interval apart.
    if (now - lastUpdateTime_ < Interval) return;
    lastUpdateTime_ = now;
    const auto damage = battle::DamageStatistics::GetDamage();
    client::UiToolkitExtension::Refresh(m_TxtSumDMG, damage.totalDamage.ToInt());
    client::UiToolkitExtension::Refresh(m_TxtDps, damage.dps.ToInt());
}

} // namespace platform::ui::BattleInside
