/*
 * Fills the deploy tab from a player's profile and race records. The chosen challenge levels
 * become relic cards and a point total, the trophy numbers become the current and the highest
 * group, and the three heroes go into the fight slots. RefreshBattleDeployTab is the way in and
 * runs these steps in turn. No state is kept between calls: what the click handlers need later,
 * they capture by value.
 */
#include "client/features/social/profile/views/BattleDeployTab.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/pointsrace/PointsRaceModel.h"
#include "client/features/adventure/pointsrace/views/RaceRoyalItems.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/roster/views/HeroInfoOverviewMainView.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "config/records/RelicDefine.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"
#include "protocol/Request.h"
#include "protocol/Types.h"

#include <algorithm>
#include <ranges>

namespace platform::ui::PlayerInfo {

COMPONENT(UI_ComFightSlot)

void UI_ComFightSlot::Refresh(const protocol::DeployHeroData* deployed) {
    // A missing entry and an entry without a hero both end up as null here, so both show as an
    // empty slot.
    const protocol::Hero* hero = deployed ? deployed->Hero.Get() : nullptr;
    m_CtrlEmpty->SetSelectedIndex(!hero);
    m_LoaderHeroVerticalDrawingIcon->SetUrl(
        hero ? client::PointsRaceHelper::GetHeroVerticalDrawingIconBySkinID(hero->Skin) : std::string());
    // An empty slot writes level 0, so that the level of a hero shown before doesn't stay behind.
    client::UiToolkitExtension::RefreshValue(m_TxtLevel, "level", hero ? hero->Level : 0);
}

} // namespace platform::ui::PlayerInfo

namespace client {

namespace {

// Plain pointers to config records, meant for the time of the fill; the click handler keeps the
// relic's ID instead.
struct DeployedRelic {
    const config::RelicDefine* relic;
    const config::CardRelicDefine* card;
};

void RefreshRelics(ui::PlayerInfo::UI_ComDeployInfo& tab, const protocol::RaceDeployInfo& deploy) {
    std::vector<DeployedRelic> relics;
    int32_t points = 0;
    // The way leads from the challenge to its relic and on to the relic's card, and each lookup
    // may find nothing. One gap drops the entry together with its points: three choices, one of
    // them without a card, give two cards and the points of two.
    for (const auto& [id, level] : deploy.ChallengeLevel) {
        const auto challenge = battle::ConfigData().GetLevelChallenge1(id, level);
        const auto relic = challenge ? battle::ConfigData().GetRelicByID(RelicOf(*challenge)) : nullptr;
        const auto card = relic ? battle::ConfigData().GetCardRelicByID(relic->CardID) : nullptr;
        if (!card) continue;
        points += challenge->PP;
        relics.push_back({relic.Get(), card.Get()});
    }
    // Goes by the choices themselves and not by the relics found: one level other than 0 is
    // enough, even if no card belongs to it.
    tab.m_CtrlShowCardList->SetSelectedIndex(
        std::ranges::any_of(deploy.ChallengeLevel, [](const auto& choice) { return choice.second != 0; }));
    FillList<ui::PlayerInfo::UI_BtnCardIcon>(
        tab.m_ListCard, relics, [](ui::PlayerInfo::UI_BtnCardIcon& item, const DeployedRelic& deployed) {
            item.m_LoaderIcon->SetUrl(ItemUtility::GetRelicImgUrl(deployed.card->Icon));
            // The stars need no content, just the right number of them: a quality of 3 gives the
            // range 0, 1, 2 and so three stars.
            FillList(item.m_ListStar, std::views::iota(0, static_cast<int>(deployed.relic->Quality)),
                     [](ui::Element&, int) {});
            item.OnClick().Set([id = deployed.relic->ID] { RelicPopupInfoView::ShowRelicInfo(id); });
        });
    UiToolkitExtension::RefreshValues(tab.m_TxtCostProcess, {{"value", points}, {"max", deploy.MaxDeployPoint}});
}

// If no group matches the trophy number, the three elements keep what they show.
void ShowGroup(int32_t trophies, ui::Loader* icon, ui::TextField* type, ui::TextField* groupClass) {
    const auto group = PointsRaceModel::GetGroupDefineByTrophyNum(trophies);
    if (!group) return;
    icon->SetUrl(PointsRaceHelper::GetRankIconUrl(group->GroupType));
    type->SetText(PointsRaceHelper::TypeText(group->GroupType));
    groupClass->SetText(PointsRaceHelper::ClassText(group->GroupClass));
}

} // namespace

void RefreshBattleDeployTab(ui::PlayerInfo::UI_ComDeployInfo& tab, const protocol::GetPlayerInfoS2C& player,
                            const protocol::RaceDeployInfo& deploy) {
    RefreshRelics(tab, deploy);
    // The controller follows the highest score alone; the groups and the score below are filled in
    // either case.
    tab.m_CtrlRankInfo->SetSelectedIndex(player.CompetitionHighestScore > 0);
    ShowGroup(player.TrophyNumCurrent, tab.m_LoaderCurrent, tab.m_TxtGroupTypeName_Current,
              tab.m_TxtGroupClassName_Current);
    ShowGroup(player.TrophyNumHighest, tab.m_LoaderHighest, tab.m_TxtGroupTypeName_Highest,
              tab.m_TxtGroupClassName_Highest);
    UiToolkitExtension::Set(tab.m_TxtHighestScore, player.CompetitionHighestScore);

    // Each slot gets a handler, even an empty one, so that the handler for a player shown before
    // is replaced. Without a hero the click does nothing.
    const auto show = [&](ui::PlayerInfo::UI_ComFightSlot& item, FightSlot slot,
                          const protocol::Optional<protocol::DeployHeroData>& hero) {
        item.Refresh(hero.Get());
        item.m_CtrlSlotType->SetSelectedIndex(static_cast<int>(slot));
        item.OnClick().Set([slot, hero, level = player.AdventureLevel, talents = deploy.PublicTalentNodeId] {
            if (hero) HeroInfoOverviewMainView::Show(slot, *hero, level, talents);
        });
    };
    show(*tab.m_DefaultFightSlot, FightSlot::Default, deploy.DefaultHero);
    show(*tab.m_BackupFightSlot, FightSlot::Backup, deploy.BackupHero);
    show(*tab.m_BossFightSlot, FightSlot::Boss, deploy.BossHero);
}

} // namespace client
