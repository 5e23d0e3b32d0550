/*
 * Shows the profile of the local player or of another one: name, icon, ranks, hero model, weapon
 * and skill stones, with a second tab for the race line-up. Show first requests the player's info
 * and wraps the reply in a PlayerInfoViewData; the window opens, or is refreshed in place, only
 * after that. RefreshPlayerInfoView stores the data in data_ and draws the parts from it, so it
 * must run before anything that reads data_. IsAnother separates the own profile from others
 * throughout. The line-up needs a request of its own.
 */
#include "client/features/social/profile/views/PlayerInfoView.h"

#include "client/features/adventure/ranks/PublicRankHelper.h"
#include "client/features/adventure/ranks/views/ProsperityViews.h"
#include "client/features/adventure/ranks/views/PublicRankView.h"
#include "client/features/adventure/ranks/views/RankDecorators.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/character/CharacterDataHelper.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/features/social/profile/views/BattleDeployTab.h"
#include "client/features/social/profile/views/ProfileParts.h"
#include "client/session/LogicServerData.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/SkillStoneType.h"
#include "framework/common/PlayerCode.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "platform/system/Device.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

// UIManager opens both by their type alone, so a declaration is enough here.
class AvatarSettingMainView;
class RenameView;

VIEW(PlayerInfoView, UICMD::Renamed)

using config::PublicRankType;
using config::SkillStoneType;

// A snapshot of one player, made anew for each reply. Later changes to the own name or icon reach
// the window through OnCmd and OnModelChangedEvent, not through this object.
struct PlayerInfoViewData final : Object {
    int64_t PlayerUID = 0;
    bool ShowsDeploy = false; // asks for the line-up at once
    protocol::GetPlayerInfoS2C Info;
    Ref<Weapon> FightWeapon; // null if the hero carries none
    std::vector<Ref<SkillStone>> SkillStones;

    // Builds the record that a friend request needs. Level and floor are raised to at least 1, so
    // a player whose reply has 0 and 0 is passed on as 1 and 1.
    Ref<UserBaseInfo> ToUser() const {
        const auto user = Make<UserBaseInfo>();
        user->UID = PlayerUID;
        user->LogicServerID = Info.LogicServerId;
        user->CharacterLv = Info.AdventureLevel;
        user->HeadID = Info.HeadId;
        user->AvatarFrameID = Info.AvatarFrameId;
        user->ChosenName = Info.Name;
        user->HighestLevelID = std::max(Info.HighestLevelId, 1);
        user->HighestLevelFloor = std::max(Info.HighestLevelFloor, 1);
        return user;
    }
};

void PlayerInfoView::Show(int64_t playerID, bool showsDeploy) {
    CharacterController::Instance().RequestPlayerInfo(
        playerID, [playerID, showsDeploy](const protocol::GetPlayerInfoS2C& info) {
            const auto data = Make<PlayerInfoViewData>();
            data->PlayerUID = playerID;
            data->ShowsDeploy = showsDeploy;
            data->Info = info;
            if (info.FightHeroWeapon) data->FightWeapon = ToWeaponData(*info.FightHeroWeapon);
            // A weapon without configuration is turned into null before anything else is done with
            // it, so the rest of the view has to check for null only.
            if (data->FightWeapon && !data->FightWeapon->IsConfigured()) data->FightWeapon = nullptr;
            // Weapon and stones get the level of the player they belong to, not of the one who is
            // looking.
            if (data->FightWeapon) data->FightWeapon->SetOwnerCharacterLv(info.AdventureLevel);
            data->SkillStones = ToSkillStoneList(info.FightHeroSkillStones);
            for (const Ref<SkillStone>& stone : data->SkillStones) stone->SetOwnerCharacterLv(info.AdventureLevel);

            UIManager& views = UIManager::Instance();
            const auto open = views.GetUI<PlayerInfoView>();
            // Refreshes in place only if the window is the top one. If it is open beneath another
            // view, it goes through the manager like a closed one.
            if (open && open.Get() == views.PeekUI().Get()) return open->RefreshPlayerInfoView(data);
            views.Show<PlayerInfoView>(data);
        });
}

void PlayerInfoView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PlayerInfo::UI_PlayerInfoMain>();
    info_ = main_->m_PlayerInfo;
    stand_.Init(info_->m_model, info_->m_TouchPad, ModelAnimatorType::Show);
    // The handlers are bound once but read data_ at the click, so they fit whichever player the
    // window has turned to. For another player this one does nothing.
    info_->m_CurPlayerIcon->OnClick().Set(Bind(this, [this] {
        if (!IsAnother()) UIManager::Instance().Show<AvatarSettingMainView>();
    }));
    info_->m_RenameBtn->OnClick().Set([] { UIManager::Instance().Show<RenameView>(); });
    info_->m_CopyBtn->OnClick().Set(Bind(this, [this] {
        MessageBoxView::ShowTips(config::MessageType::PlayerIDInClipboard);
        // Copies the text on display, which is the ID in the base 32 form that
        // RefreshPlayerInfoView wrote, not the raw number.
        Device::SetClipboard(info_->m_PlayerID->Text());
    }));
    // The buttons change through the callback, when the friends controller reports back, and not
    // at the click itself.
    info_->m_BtnAddFriend->OnClick().Set(Bind(this, [this] {
        FriendsController::Instance().TryMakeFriend(data_->ToUser(), Bind<&PlayerInfoView::RefreshSocialPart>(this),
                                                    true);
    }));
    // RemoveFriend is a coroutine that waits for a dialog, so it is run as a task of the current
    // showing.
    info_->m_BtnDeleteFriend->OnClick().Set(Bind(this, [this] { Shown().Run(RemoveFriend()); }));
    info_->m_ComProsperityInfo->m_BtnProsperityRank->OnClick().Set(
        [] { PublicRankView::Show(PublicRankType::KnighthoodProsperity); });
    info_->m_ComProsperityInfo->m_BtnProsperityDetailHelp->OnClick().Set(Bind(this, [this] {
        ProsperityDetailView::Show(data_->Info.KingdomProsperityRankNum, data_->Info.KingdomProsperityRankPercent);
    }));
    info_->m_ComLevelProgress->m_BtnRank->OnClick().Set([] { PublicRankView::Show(PublicRankType::LevelProgress); });
    info_->m_WeaponCom->OnClick().Set(Bind(this, [this] {
        using Card = ui::General::UI_SkillStonePopup;
        // The cell can be clicked even if the hero carries no weapon.
        if (!data_->FightWeapon) return;
        // The compare button is meant for another player's weapon; for the own one, the popup gets
        // no button set at all.
        std::optional<Card::ButtonTypes> buttons;
        if (IsAnother()) buttons = Card::ButtonTypes{Card::ButtonType::BtnCompare};
        GeneralSkillStonePopupView::Show(data_->FightWeapon.Get(), buttons, IsAnother());
    }));
    // Without this reset, the next click on the deploy tab would return early and never ask for
    // the line-up again.
    main_->m_BtnPlayerInfoTab->OnClick().Set(Bind(this, [this] { isDeployShown_ = false; }));
    // Puts the page back to the info page until the line-up is there; the reply handler then
    // selects page 1. If the request fails, the player thus stays on a page that is filled.
    main_->m_BtnDeployTab->OnClick().Set(Bind(this, [this] {
        if (isDeployShown_) return;
        main_->m_CtrlType->SetSelectedIndex(0);
        RequestRaceDeployInfo();
    }));
}

// A reply that comes after the window has turned to another player is dropped.
void PlayerInfoView::RequestRaceDeployInfo() {
    const auto show = [this, data = data_](const Response<protocol::MessageID::GetRaceDeployInfo>& reply) {
        if (!reply || data != data_) return;
        // A reply without a record is drawn from an empty one, so the tab can still be filled.
        RefreshBattleDeployTab(*main_->m_DeployInfo, data_->Info, reply->Info.OrEmpty());
        main_->m_CtrlShowTab->SetSelectedIndex(1); // the way back, also for a player without a score
        main_->m_CtrlType->SetSelectedIndex(1);
        // Set only after a successful reply, so that a click after a failure asks again.
        isDeployShown_ = true;
    };
    requests_.Ask<protocol::MessageID::GetRaceDeployInfo>({.PlayerUid = data_->PlayerUID}, show,
                                                          {.failureLog = "获取玩家奖杯赛战术配置失败，code:{0}"});
}

void PlayerInfoView::OnShow() {
    // Comes before the subscription, because the red dot handler reads data_ through IsAnother.
    RefreshPlayerInfoView(Param<Ref<PlayerInfoViewData>>(0));
    Shown().Add(RedPointController::Instance().Subscribe(RPath::PlayerInfo_AvatarSetting,
                                                         Bind(this, [this](IRedPoint*) { RefreshRedPoint(); })));
}

void PlayerInfoView::OnHide() {
    // A line-up still on its way is no longer wanted once the window is hidden.
    requests_.Cancel();
    stand_.Clear();
}

void PlayerInfoView::OnCmd(const ViewCmd& cmd) {
    // The command is about the local player's name, so a window that shows someone else ignores
    // it.
    if (cmd.Cmd == UICMD::Renamed && !IsAnother()) RefreshName(cmd.Arg(UICMD::Renamed));
}

// Takes the IDs from the controller, because those in data_ date from the time of the reply.
void PlayerInfoView::OnModelChangedEvent(const ModelEventArgs&) {
    const CharacterController& character = CharacterController::Instance();
    if (!IsAnother()) RefreshPlayerIcon(character.HeadID(), character.AvatarFrameID());
}

// Reads data_ unchecked, so it mustn't be called before RefreshPlayerInfoView has set it.
bool PlayerInfoView::IsAnother() const {
    return data_->PlayerUID != PlayerController::Instance().PlayerID;
}

// Serves both a new showing and an open window that turns to another player, so each part has to
// overwrite what the previous player left.
void PlayerInfoView::RefreshPlayerInfoView(Ref<PlayerInfoViewData> data) {
    // Must be the first step: the helpers below take the player from data_, not from a parameter.
    data_ = std::move(data);
    const protocol::GetPlayerInfoS2C& info = data_->Info;
    // Page and flag are reset together, since a line-up already drawn belongs to the former data.
    main_->m_CtrlType->SetSelectedIndex(0);
    isDeployShown_ = false;
    main_->m_CtrlShowTab->SetSelectedIndex(info.CompetitionHighestScore > 0);
    info_->m_PlayerID->SetText(LongToBase32(data_->PlayerUID));
    UiToolkitExtension::RefreshValue(info_->m_TxtServerName, "name",
                                     LogicServerDataHelper::ServerName(info.LogicServerId));
    RefreshName(info.Name);
    RefreshPlayerIcon(info.HeadId, info.AvatarFrameId);
    info_->m_ComAdventureLv->m_TxtLevel->SetText(std::to_string(info.AdventureLevel));
    info_->m_ComAdventureLv->m_CtrlMax->SetSelectedIndex(info.AdventureLevel >=
                                                         CharacterController::Instance().GetMaxLv());
    RefreshSocialPart();
    info_->m_TxtShowNum1->SetText(std::to_string(info.RegionStarPoint));
    info_->m_TxtShowNum2->SetText(std::to_string(info.AchievementPoint));
    RefreshRanks();
    ShowHeroModel();
    info_->m_WeaponCom->RefreshAsWeapon(data_->FightWeapon.Get());
    RefreshSkillStones();
    // Comes last, after the page was reset above: the reply selects the deploy page, and a reset
    // after it would undo that.
    if (data_->ShowsDeploy) RequestRaceDeployInfo();
}

void PlayerInfoView::RefreshName(std::string_view name) {
    info_->m_Name->SetText(CharacterDataHelper::GetNameNormalization(data_->PlayerUID, name));
}

// The IDs are parameters because they have two sources: the reply when the window is filled, and
// the controller when the local player changes them.
void PlayerInfoView::RefreshPlayerIcon(int32_t headID, int32_t frameID) {
    const auto icon = info_->m_CurPlayerIcon;
    icon->Refresh(headID);
    icon->m_LoaderPlayerAvatarFrame->SetUrl(ItemUtility::GetPlayerAvatarFrameIconURL(frameID));
    icon->m_CtrlNoFrame->SetSelectedIndex(0);
    RefreshRedPoint();
}

// The path tells about the local player's own avatars, so the dot is kept off on other profiles
// even while the path is active.
void PlayerInfoView::RefreshRedPoint() {
    info_->m_CurPlayerIcon->m_CtrlRedPoint->SetSelectedIndex(
        !IsAnother() && RedPointController::Instance().IsActive(RPath::PlayerInfo_AvatarSetting));
}

// Also the callback for adding and removing a friend. On the own profile, the friend flag is false
// without asking the friends controller.
void PlayerInfoView::RefreshSocialPart() {
    info_->m_CtrlOther->SetSelectedIndex(IsAnother());
    const bool isFriend = IsAnother() && FriendsController::Instance().IsFriend(data_->PlayerUID);
    info_->m_CtrlIsFriend->SetSelectedIndex(isFriend);
}

// Waits for the answer to the warning, and anything but Yes ends it without a request. The removal
// itself is reported through the callback.
Task<> PlayerInfoView::RemoveFriend() {
    const MsgBoxChoice choice = co_await MessageBoxView::ShowASyncForChoice(config::MessageType::DeleteFriendWarning);
    if (choice != MsgBoxChoice::Yes) co_return;
    FriendsController::Instance().RequestRemoveFromFriendList(data_->PlayerUID,
                                                              Bind<&PlayerInfoView::RefreshSocialPart>(this));
}

// The unlock test depends on the type of rank and not on the player shown. A locked box gets its
// lock and is otherwise left unfilled.
void PlayerInfoView::RefreshRanks() {
    const protocol::GetPlayerInfoS2C& info = data_->Info;
    const bool hasProsperity = PublicRankHelper::IsPublicRankTypeUnlocked(PublicRankType::KnighthoodProsperity);
    info_->m_CtrlLockProsperityInfo->SetSelectedIndex(!hasProsperity);
    if (hasProsperity) {
        const auto box = info_->m_ComProsperityInfo;
        box->m_CtrlOther->SetSelectedIndex(IsAnother());
        ComponentDecorator::Create<PublicRankPositionDecorator>(box)->RfsRankPos(info.KingdomProsperityRankNum,
                                                                                 info.KingdomProsperityRankPercent);
        box->m_TxtPoints->SetText(std::to_string(info.KingdomProsperityScore));
    }
    const bool hasProgress = PublicRankHelper::IsPublicRankTypeUnlocked(PublicRankType::LevelProgress);
    info_->m_CtrlLockLevelProgress->SetSelectedIndex(!hasProgress);
    if (hasProgress) {
        const auto box = info_->m_ComLevelProgress;
        box->m_CtrlOther->SetSelectedIndex(IsAnother());
        ComponentDecorator::Create<PublicRankPositionDecorator>(box)->RfsRankPos(info.LevelProgressRankNum,
                                                                                 info.LevelProgressRankPercent);
        // Raised to at least 1 as in ToUser, so that a player without progress is shown at 1 and 1
        // and not at 0.
        PublicRankHelper::RefreshLevelProgressText(box->m_TxtLevelProgress, std::max(info.HighestLevelId, 1),
                                                   std::max(info.HighestLevelFloor, 1));
    }
}

// Without a weapon, the stand gets 0 as both weapon ID and morph level. The stance is taken in the
// callback given to Show, not right after the call.
void PlayerInfoView::ShowHeroModel() {
    const Weapon* weapon = data_->FightWeapon.Get();
    stand_.Show(data_->Info.FightHeroId, data_->Info.FightHeroSkin, weapon ? weapon->WeaponID() : 0,
                weapon ? weapon->MorphLv() : 0, Bind(this, [this] { stand_.TakeStance(true); }));
}

void PlayerInfoView::RefreshSkillStones() {
    struct Slot {
        SkillStoneType type;
        Maybe<ui::PlayerInfo::UI_IconWeaponCom> cell;
        bool isUnlocked; // for the player; other players' stones are always shown
    };
    // Amulets have no unlock test of their own, hence the fixed true; ShowComparerButton follows
    // the same rule.
    const Slot slots[] = {{SkillStoneType::Smash, info_->m_SmashSkillStone, HeroController::IsUnlockSmash()},
                          {SkillStoneType::Special, info_->m_SpecialSkillStone, HeroController::IsUnlockSpecial()},
                          {SkillStoneType::Amulet, info_->m_AmuletSkillStone, true}};
    for (const Slot& slot : slots) {
        // Draws the slot without a stone first, so that a locked slot or one with no match doesn't
        // keep the stone of the player before.
        slot.cell->RefreshAsSkillStone(nullptr, slot.type);
        if (!IsAnother() && !slot.isUnlocked) continue;
        // The loop goes on after a match, so if two stones had the same type, the later one would
        // win both the cell and its click.
        for (const Ref<SkillStone>& stone : data_->SkillStones) {
            if (stone->SkillStoneType() != slot.type) continue;
            slot.cell->RefreshAsSkillStone(stone.Get(), slot.type);
            // Whether to offer a comparison is decided at the click, as the local player's
            // equipment may have changed since the cell was drawn.
            slot.cell->OnClick().Set(Bind(this, [this, stone] {
                using Card = ui::General::UI_SkillStonePopup;
                std::optional<Card::ButtonTypes> buttons;
                if (ShowComparerButton(stone->SkillStoneType()))
                    buttons = Card::ButtonTypes{Card::ButtonType::BtnCompare};
                GeneralSkillStonePopupView::Show(stone.Get(), buttons, IsAnother());
            }));
        }
    }
}

// The player needs a stone of that type to compare with.
bool PlayerInfoView::ShowComparerButton(SkillStoneType type) const {
    const bool isUnlocked = type == SkillStoneType::Smash     ? HeroController::IsUnlockSmash()
                            : type == SkillStoneType::Special ? HeroController::IsUnlockSpecial()
                                                              : true;
    // This is the local player's fight hero, not the one on display.
    const auto hero = HeroController::Instance().GetFightHeroData();
    // The hero is tested before being asked for a stone, so having no fight hero just means no
    // button. With a stone of that type unlocked but none equipped, the button is left out as
    // well.
    return isUnlocked && IsAnother() && hero && hero->GetEquippedSkillStoneByType(type);
}

} // namespace client
