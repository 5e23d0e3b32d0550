/*
 * Fills the parts of the share card from the controllers that hold the current data. ShareMainView
 * calls Refresh on the title, the gear, the relics and the player in turn; they don't depend on
 * one another, and just the title needs an argument, the level. Missing data is tolerated: an
 * unknown level leaves the title alone, and a missing hero gives an empty gear list.
 */
#include "client/features/social/share/views/ShareCard.h"

#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RelicProto.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/run/PlayerRecordController.h"
#include "client/session/PlayerController.h"
#include "client/ui/battle/results/ScoreBreakdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "framework/common/PlayerCode.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Package.h"

namespace platform::ui::Share {

COMPONENT(UI_ComClearTitle)
COMPONENT(UI_ComWeapon)
COMPONENT(UI_PRelicItem)
COMPONENT(UI_ComRelic)
COMPONENT(UI_ComPlayerInfo)

using client::UiToolkitExtension::RefreshValue;
using client::UiToolkitExtension::RefreshValues;
using framework::LocalizedStr;

void UI_ComClearTitle::Refresh(int32_t levelID) {
    const auto config = config::DataTableManager::Instance().ConfigData();
    const auto level = config->GetLevelByID(levelID);
    if (!level) return;
    // At least 1, so that the index below can't be negative before the first round.
    const int32_t round = std::max(client::RacingController::Instance().Round(), 1);
    // The modes repeat when there are more rounds than modes: with 3 modes, round 4 gives (4 - 1)
    // % 3 = 0, the first one again. The check for an empty list also prevents a division by zero.
    const int32_t modeID = level->Modes.empty() ? 0 : level->Modes[(round - 1) % level->Modes.Count()];
    const auto mode = modeID == 0 ? nullptr : config->GetModeByID(modeID);
    const std::string picture = mode ? Package::ItemUrl("ZoneRacing", mode->Image) : std::string();
    if (!picture.empty()) m_Loader->SetUrl(picture); // else the layout's
    // Without a mode the name is filled with empty text, so the placeholder doesn't stay visible.
    RefreshValues(m_TxtName, {{"grade", LocalizedStr(level->NameText)},
                              {"name", mode ? LocalizedStr(mode->NameText) : std::string()}});
    // The score comes from the player's record, not from the level passed in, and is converted to
    // the scale that players see.
    RefreshValue(m_TxtScore, "score", client::ToDisplayScore(client::PlayerRecordController::Instance().Score()));
}

void UI_ComWeapon::Refresh() {
    const auto hero = client::HeroController::Instance().GetFightHeroData();
    std::vector<base::Ref<client::StuffData>> gear;
    if (hero) {
        // The order of the cells: the weapon, then the stones in the order of the loop below.
        gear.push_back(hero->CurEquippedWeapon());
        using enum config::SkillStoneType;
        for (const config::SkillStoneType type : {Smash, Special, Amulet})
            gear.push_back(hero->GetEquippedSkillStoneByType(type).Get());
        // Empty slots are dropped rather than shown. A hero with a weapon and an amulet alone gets
        // two cells, not four.
        std::erase(gear, nullptr);
    }
    const auto fill = [](General::UI_CultivateCom& cell, const base::Ref<client::StuffData>& item) {
        cell.Refresh(item, client::CultivateType::BaseComInfo, false);
        // The card shows a single hero's gear, so the mark for the wearer is turned off here and
        // in the loaded content below.
        cell.m_CtrlHasHero->SetSelectedIndex(0);
        // The content is looked up at run time: the loader may be empty, and what it holds may
        // lack this controller.
        if (Component* content = cell.m_LoaderType->Component())
            if (Controller* wearer = content->GetController("CtrlShowHeroIcon")) wearer->SetSelectedIndex(0);
    };
    client::FillList<General::UI_CultivateCom>(m_List, gear, fill, {.resize = true});
}

void UI_PRelicItem::UpdateRelic(const battle::RelicProto* relic) {
    // A missing relic and a relic without a card row are treated alike, as an empty cell.
    const config::CardRelicDefine* card = relic ? relic->CardCfg() : nullptr;
    m_state->SetSelectedIndex(card != nullptr);
    // The icon, level and quality keep their old values; m_state alone marks the cell as empty.
    if (!card) return;
    m_ldIcon->SetUrl(client::ItemUtility::GetRelicImgUrl(card->Icon));
    client::UiToolkitExtension::Set(m_txtLevel, relic->Level);
    m_ctrlQuality->SetSelectedIndex(static_cast<int>(relic->Quality()));
    m_relicType->SetUrl(Package::ItemUrl("General", config::GameDefEnumExtension::MiniIcon(card->BelongersType)));
}

void UI_ComRelic::Refresh() {
    const auto fill = [](UI_PRelicItem& cell, const base::Ref<battle::RelicProto>& relic) {
        cell.UpdateRelic(relic.Get());
    };
    // Null entries in the record are harmless, as UpdateRelic shows them as empty cells.
    client::FillList<UI_PRelicItem>(m_List, client::PlayerRecordController::Instance().GetRelicProtos(), fill,
                                    {.resize = true});
}

void UI_ComPlayerInfo::Refresh() {
    const client::CharacterController& character = client::CharacterController::Instance();
    m_TxtName->SetText(character.Name());
    // Shown in base 32, which is shorter than the decimal number.
    RefreshValue(m_TxtPlayerID, "PlayerID", framework::LongToBase32(client::PlayerController::Instance().PlayerID));
    m_PlayerIcon->m_LoaderPlayerIcon->SetUrl(client::ItemUtility::GetPlayerPortraitIconURL(character.HeadID()));
    const int32_t frame = character.AvatarFrameID();
    // Having no frame is expressed by an ID of its own, so it's compared with that ID rather than
    // with 0.
    const bool hasFrame = frame != client::AvatarAndPortraitController::GetEmptyAvatarFrameID();
    // The empty URL is set on purpose: skipping the call would leave the frame of an earlier
    // refresh in place.
    m_PlayerIcon->m_LoaderPlayerAvatarFrame->SetUrl(hasFrame ? client::ItemUtility::GetPlayerAvatarFrameIconURL(frame)
                                                             : std::string());
}

} // namespace platform::ui::Share
