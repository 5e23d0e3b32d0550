/*
 * Lists avatar frames and portraits in an owned and a missing section, and lets the player put on
 * an owned one. OnShow collects both kinds into items_, RefreshListPart1 spreads them over the
 * sections, and FillIcon draws each cell. A click on an owned item opens the info panel, whose use
 * button requests the change and then has the list redrawn; a click on a missing one opens a goods
 * popup. Ownership is read from the item's Num throughout: above 0 means owned.
 */
#include "client/features/social/profile/views/AvatarSettingMainView.h"

#include "client/features/items/cards/GoodsCard.h"
#include "client/features/items/popups/GoodsPopupView.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/social/profile/views/ProfileParts.h"
#include "client/ui/common/FillList.h"
#include "config/DataTableManager.h"
#include "config/Tables.h"
#include "framework/mvc/Registry.h"

#include <algorithm>

namespace client {

VIEW(AvatarSettingMainView, UICMD::RefreshAvatarFrameAndPortraitRedPoint)

using config::GoodsType;

namespace {

// Everything that the controller knows, and the rows that this channel shows.
template <class Known, class Rows>
std::map<int32_t, Ref<StuffData>> Collect(const Known& known, const Rows& rows, GoodsType type,
                                          bool (*isShown)(int32_t)) {
    // Ordered by ID, which also becomes the order of the cells within a group.
    std::map<int32_t, Ref<StuffData>> items;
    // The known items go in first, so that a table row with the same ID can't replace one and lose
    // its count.
    for (const auto& [id, item] : known)
        if (item->IsConfigured()) items.emplace(id, item);
    // Rows not yet in the map become items with a count of 0, which later marks them as missing.
    // The channel filter applies to these alone: a configured item that the controller knows stays
    // in the list even if the channel wouldn't show its row.
    for (const auto& row : rows)
        if (!items.contains(row.ID) && isShown(row.ID)) items.emplace(row.ID, StuffFactory::Generate(type, row.ID, 0));
    return items;
}

} // namespace

void AvatarSettingMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PlayerInfo::UI_AvatarSettingMain>();
    main_->m_InfoMask->OnClick().Set(Bind<&AvatarSettingMainView::CloseInfoPop>(this));
}

void AvatarSettingMainView::OnShow() {
    const AvatarAndPortraitController& owned = AvatarAndPortraitController::Instance();
    const auto& tables = *config::DataTableManager::Instance().ConfigData();
    items_[Frame] = Collect(owned.GetAllAvatarFrames(), tables.CharacterAvatarframe, GoodsType::CharacterAvatarframe,
                            &AvatarAndPortraitModel::CheckAvatarFrameValidInCurAppChannel);
    // The entry can be absent, as the channel filter may have kept it out, so the result is
    // checked before use.
    const auto noFrame = items_[Frame].find(AvatarAndPortraitController::GetEmptyAvatarFrameID());
    if (noFrame != items_[Frame].end() && noFrame->second->Num == 0) items_[Frame].erase(noFrame); // nothing to find
    items_[Portrait] = Collect(owned.GetAllPortraits(), tables.CharacterPortrait, GoodsType::CharacterPortrait,
                               &AvatarAndPortraitModel::CheckPortraitValidInCurAppChannel);
    // OnHide just turns the panel off; this also resets the use button and drops the handler left
    // from an earlier showing.
    CloseInfoPop();
    RefreshListPart1();
}

void AvatarSettingMainView::OnHide() {
    // The cells' click handlers hold their own Ref to their item, so clearing the maps doesn't
    // take it from them.
    for (Items& items : items_) items.clear();
    main_->m_CtrlShowInfo->SetSelectedIndex(0);
}

// The owned section is added even if it is empty, the other one only if an item of either kind has
// a count of 0.
void AvatarSettingMainView::RefreshListPart1() {
    main_->m_ListPart1->RemoveChildrenToPool();
    AddSection(true);
    const auto lacks = [](const Items& items) {
        return std::ranges::any_of(items, [](const auto& one) { return one.second->Num == 0; });
    };
    if (std::ranges::any_of(items_, lacks)) AddSection(false);
}

// Builds one section with frames before portraits. The owned section keeps both groups even when
// empty; the other leaves an empty group out. With 2 of 5 frames and all portraits owned, the
// first section has both groups, and the second has a single group of 3 frames.
void AvatarSettingMainView::AddSection(bool isOwned) {
    struct Group {
        Kind kind;
        std::vector<Ref<StuffData>> items;
    };
    std::vector<Group> groups;
    for (const Kind kind : {Frame, Portrait}) {
        Group group{kind, {}};
        for (const auto& [id, item] : items_[kind])
            if ((item->Num > 0) == isOwned) group.items.push_back(item);
        if (isOwned || !group.items.empty()) groups.push_back(std::move(group));
    }
    auto& section = *main_->m_ListPart1->AddItemFromPool()->As<ui::PlayerInfo::UI_ComAvatarSettingPart1>();
    section.m_CtrlState->SetSelectedIndex(isOwned);
    const auto fillGroup = [this](ui::PlayerInfo::UI_ComAvatarSettingPart2& part, const Group& group) {
        part.m_CtrlTitleType->SetSelectedIndex(group.kind);
        const auto fill = [this, &group](ui::PlayerInfo::UI_ComPlayerIcon& icon, const Ref<StuffData>& item) {
            FillIcon(icon, group.kind, item);
        };
        FillList<ui::PlayerInfo::UI_ComPlayerIcon>(part.m_ListPlayerIcon, group.items, fill, {.resize = true});
    };
    FillList<ui::PlayerInfo::UI_ComAvatarSettingPart2>(section.m_ListPart2, groups, fillGroup, {.resize = true});
}

void AvatarSettingMainView::FillIcon(ui::PlayerInfo::UI_ComPlayerIcon& icon, Kind kind, const Ref<StuffData>& item) {
    const CharacterController& character = CharacterController::Instance();
    AvatarAndPortraitController& marks = AvatarAndPortraitController::Instance();
    const bool isOwned = item->Num > 0;
    const bool isFrame = kind == Frame;
    // Frames and portraits have separate IDs in use, so an item must be compared with the one of
    // its own kind.
    const int32_t inUse = isFrame ? character.AvatarFrameID() : character.HeadID();
    const bool isNew = isFrame ? marks.IsAvatarFrameNew(item->ID) : marks.IsPortraitNew(item->ID);
    icon.m_CtrlLock->SetSelectedIndex(!isOwned);
    // Used and new both require ownership, so a locked cell shows neither mark.
    icon.m_CtrlUsed->SetSelectedIndex(isOwned && item->ID == inUse);
    icon.m_CtrlNew->SetSelectedIndex(isOwned && isNew);

    const std::string picture = item->Icon(IconType::MediumIcon);
    // An owned frame is previewed around the player's current portrait, while a portrait cell
    // shows its own picture and is marked as having no frame.
    const std::string behindFrame = isOwned ? character.Portrait().Icon(IconType::MediumIcon) : "";
    icon.m_PlayerIcon->m_LoaderPlayerIcon->SetUrl(isFrame ? behindFrame : picture);
    icon.m_PlayerIcon->m_LoaderPlayerAvatarFrame->SetUrl(isFrame ? picture : "");
    icon.m_PlayerIcon->m_CtrlNoFrame->SetSelectedIndex(!isFrame);

    // The count is read at the click, not when the cell is drawn. The new mark is cleared by hand,
    // because OpenInfoPop removes the red dot but doesn't redraw the cells.
    icon.OnClick().Set(Bind(this, [this, kind, item, &icon] {
        if (item->Num == 0) return GoodsPopupView::Show(*item);
        OpenInfoPop(kind, *item);
        icon.m_CtrlNew->SetSelectedIndex(0);
    }));
}

// Meant for owned items, as it offers them for use; FillIcon sends the missing ones to the goods
// popup instead.
void AvatarSettingMainView::OpenInfoPop(Kind kind, const StuffData& item) {
    const int32_t id = item.ID;
    CharacterController& character = CharacterController::Instance();
    AvatarAndPortraitController& marks = AvatarAndPortraitController::Instance();
    main_->m_CtrlShowInfo->SetSelectedIndex(1);
    main_->m_BtnUse->SetEnabled(id != (kind == Frame ? character.AvatarFrameID() : character.HeadID()));
    // The cast gives null if the panel holds another kind of component, and the card is then left
    // as it is. The card is given a newly generated item with a count of 0, not the player's own.
    if (auto* card = dynamic_cast<ui::General::UI_ComGoodsMsg*>(main_->m_InfoPopCom.Get()))
        card->Rfs(*StuffFactory::Generate(item.Type, id, 0), Bind<&AvatarSettingMainView::CloseSelf>(this));

    // The redraw moves the used mark, which FillIcon reads anew from CharacterController. items_
    // can stay, as putting something on doesn't change what is owned.
    const Action onChanged = Bind(this, [this] {
        RefreshListPart1();
        CloseInfoPop();
    });
    if (kind == Frame) {
        // Captures the ID instead of item, a reference that may not outlive this call. Set also
        // replaces the request of the item opened before.
        main_->m_BtnUse->OnClick().Set(
            [&character, id, onChanged] { character.RequestChangeAvatarFrame(id, onChanged); });
        marks.RemoveNewAvatarFrameRedPoint(id);
    } else {
        main_->m_BtnUse->OnClick().Set([&character, id, onChanged] { character.RequestChangeHead(id, onChanged); });
        marks.RemoveNewPortraitRedPoint(id);
    }
}

// Dropping the handler makes sure that the button can't request the item of a panel already
// closed.
void AvatarSettingMainView::CloseInfoPop() {
    main_->m_CtrlShowInfo->SetSelectedIndex(0);
    main_->m_BtnUse->SetEnabled(true);
    main_->m_BtnUse->OnClick().Clear();
}

} // namespace client
