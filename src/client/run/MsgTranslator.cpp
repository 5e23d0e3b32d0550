#include "client/run/MsgTranslator.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/RGData.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "config/records/QuestDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "protocol/Fight.h"

namespace client {

namespace {

void Append(std::vector<int32_t>& to, const std::vector<int32_t>& from) {
    to.insert(to.end(), from.begin(), from.end());
}

base::Ref<battle::RelicProto> TranslateRelic(const protocol::RelicData& relic) {
    const auto config = battle::ConfigData().GetRelicByID(relic.Id);
    if (!config) {
        base::EngineLog::Error(base::Format("A run came with the unknown relic {0}; it is left out.", relic.Id));
        return nullptr;
    }
    auto proto = base::Make<battle::RelicProto>();
    proto->Attribute = static_cast<config::Attribute>(relic.AttributeType);
    proto->AttributeParam = relic.AttributeValue;
    proto->SetCfg(config);
    return proto;
}

base::Ref<battle::RetinueProto> TranslateRetinue(const protocol::RGRetinue& retinue, bool isFight) {
    auto proto = base::Make<battle::RetinueProto>();
    proto->RetinueID = retinue.RetinueId;
    proto->AscendLv = retinue.AscendLv;
    proto->IsFight = isFight;
    return proto;
}

base::Ref<battle::RGPlayer> TranslatePlayer(const protocol::RGPlayer& player, int32_t index) {
    auto proto = base::Make<battle::RGPlayer>();
    Append(proto->UnlockedMainlineLevelID, player.UnlockMainlineLevel);
    Append(proto->GlobalTalent, player.PublicTalentId);
    proto->PlayerIndex = index;
    proto->FinalRoomRechallengeCount = player.FinalRoomRechallengeCount;
    proto->ConstData.PlayerName = player.PlayerName;
    proto->ConstData.PlayerID = player.PlayerId;
    proto->ConstData.CharacterLv = player.CharacterLv;
    proto->ConstData.WorldLv = player.WorldLv;
    proto->ConstData.InitHeroID = player.InitHeroId;
    proto->ConstData.InitTrialHeroID = player.HeroTrialId;
    Append(proto->OwnCards, player.OwnCards);
    Append(proto->OwnSkins, player.OwnSkin);
    for (const protocol::RelicData& relic : player.InitCards)
        if (auto translated = TranslateRelic(relic)) proto->Relics.push_back(std::move(translated));
    for (const protocol::RGPropertyEffect& effect : player.GlobalProperty) {
        battle::PropertyEffect& added = proto->CommonExternalPropertyAdditions.emplace_back();
        added.Type = static_cast<config::Attribute>(effect.Attribute);
        added.Pos = static_cast<decltype(added.Pos)>(effect.Pos);
        added.FormulaParam = effect.FormulaParam;
    }
    for (const protocol::RGHero& hero : player.FightHero) {
        const auto translated = MsgTranslator::TranslateHero(hero);
        proto->Heros.push_back(translated);
        if (!player.IsUnlockSmashStone) translated->DetachSmashStone();
        if (!player.IsUnlockScienceStone) translated->DetachSpecialStone();
    }
    if (!proto->Heros.empty()) proto->SwitchHero(player.InitHeroId, false);
    if (const auto* first = player.Retinues.Find(0)) proto->Retinues.push_back(TranslateRetinue(*first, true));
    for (const auto& [slot, retinue] : player.Retinues)
        if (slot != 0) proto->Retinues.push_back(TranslateRetinue(retinue, false));
    return proto;
}

} // namespace

void MsgTranslator::RGDataTranslate(const protocol::RGData& netRGData, battle::RGData& rgdata) {
    const protocol::FightLevel& level = netRGData.Level.OrEmpty();
    rgdata.LevelConstData = {.LevelID = level.LevelId,
                             .ModeID = level.ModeId,
                             .InfiniteModeID = level.InfiniteModeId,
                             .CatchMonsterRegionID = level.CatchMonsterRegionID,
                             .PassedFloorID = level.PassedFloorId,
                             .FightType = static_cast<battle::FightType>(level.FightType)};
    if (!level.Challenges.empty()) {
        rgdata.Challenges.clear();
        for (const protocol::Challenge& challenge : level.Challenges)
            rgdata.Challenges.push_back({challenge.ChallengeId, challenge.ChallengeLv});
    }
    if (rgdata.Players.size() < netRGData.Players.size()) rgdata.Players.resize(netRGData.Players.size());
    for (size_t i = 0; i < netRGData.Players.size(); i++)
        rgdata.Players[i] = TranslatePlayer(netRGData.Players[i], static_cast<int32_t>(i));
}

base::Ref<battle::HeroProto> MsgTranslator::TranslateHero(const protocol::RGHero& rgHero) {
    auto hero = base::Make<battle::HeroProto>();
    hero->HeroID = rgHero.HeroId;
    hero->Level = rgHero.HeroLv;
    hero->BattleData = battle::HeroBattleData::Nothing;
    Append(hero->AwakenID, rgHero.AwakenId);
    Append(hero->TalentID, rgHero.TalentId);
    hero->EquipedSkinID = rgHero.SkinId;
    hero->TrophyHeroType = static_cast<battle::TrophyHeroType>(rgHero.TrophyHeroType);

    const auto equip = [&](int32_t slot, std::vector<battle::StoneProto>& stones, auto put) {
        const protocol::RGStone* stone = rgHero.Stones.Find(slot);
        if (const int32_t id = stone ? TranslateStone(*stone, stones) : 0) ((*hero).*put)(id);
    };
    equip(0, hero->SmashStones, &battle::HeroProto::EquipSmashStoneByID);
    equip(1, hero->SpecialStones, &battle::HeroProto::EquipSpecialStoneByID);
    equip(2, hero->AmuletStones, &battle::HeroProto::EquipAmuletStoneByID);

    int32_t mainWeapon = 0;
    for (const auto& [slot, weapon] : rgHero.Weapons) {
        hero->Weapons.push_back({.WeaponID = weapon.WeaponId,
                                 .StrengthenLv = weapon.StrengthenLv,
                                 .AscendLv = weapon.AscendLv,
                                 .MorphLv = weapon.MorphLv,
                                 .Type = static_cast<battle::WeaponEquipType>(slot)});
        if (slot == static_cast<int32_t>(battle::WeaponEquipType::Main)) mainWeapon = weapon.WeaponId;
        if (mainWeapon != 0) hero->EquipMainWeapon(mainWeapon);
    }
    for (const protocol::Equipment& equipment : rgHero.Equips) {
        battle::EquipmentProto& added = hero->Equips.emplace_back();
        added.Part = equipment.Part;
        added.SuitID = equipment.SuitId;
        added.InitLv = added.Level = equipment.InitLv;
        added.StrengthenLv = equipment.StrengthenLv;
        for (const protocol::EquipAttribute& attribute : equipment.Attributes)
            added.Attributes.push_back({attribute.Type, attribute.IsBasic, attribute.FpRawValue});
    }
    hero->BuildSkillsWithEquipment();
    return hero;
}

int32_t MsgTranslator::TranslateStone(const protocol::RGStone& rgStone, std::vector<battle::StoneProto>& stoneList) {
    battle::StoneProto& stone = stoneList.emplace_back();
    stone.StoneID = rgStone.StoneId;
    stone.StrengthenLv = rgStone.StrengthenLv;
    stone.AscendLv = rgStone.AscendLv;
    stone.MorphLv = rgStone.MorphLv;
    for (const auto& [key, affix] : rgStone.Affixes)
        stone.AffixeList.push_back({static_cast<battle::StoneAffixeType>(key), affix});
    return stone.StoneID;
}

std::vector<int32_t> MsgTranslator::GetRoomTypes(const battle::Mode& mode) {
    std::vector<int32_t> types;
    for (const auto& floor : mode.FloorList) {
        if (floor->RoomList.empty()) GAME_ERROR("floor:{0} roomCount:{1}", floor->FloorID, floor->RoomList.size());
        types.push_back(floor->RoomList.empty() ? 0 : floor->RoomList.front()->RoomTypeID);
    }
    return types;
}

std::vector<LevelReward> MsgTranslator::ToLevelRewards(const std::vector<int32_t>& questIdList) {
    std::vector<LevelReward> rewards;
    for (auto id = questIdList.rbegin(); id != questIdList.rend(); ++id)
        if (const auto quest = battle::ConfigData().GetQuestByID(*id))
            rewards.push_back(
                {.QuestID = quest->ID,
                 .RewardList = StuffFactory::GenerateList(quest->GetGoodsType, quest->GetGoodsID, quest->GetGoodsNum)});
    return rewards;
}

std::string LevelReward::Desc() const {
    const auto quest = battle::ConfigData().GetQuestByID(QuestID);
    return quest ? framework::LocalizedStr(quest->DecText) : "";
}

} // namespace client
