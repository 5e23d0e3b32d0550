// The paths of the client's red dots.
#pragma once

#include <string_view>

namespace framework::RPath {
// A constant's name is its text with _ for each slash, and the parents of a path are declared
// before it. Paths compare by exact text and case. None is ordinary text of four characters, so a
// test for an empty path doesn't catch it.
inline constexpr std::string_view None{"None"};
// The text has the capital C too; "Gacha" would be a different path.
inline constexpr std::string_view GaCha{"GaCha"};
inline constexpr std::string_view Quest{"Quest"};
inline constexpr std::string_view Social{"Social"};
// A child repeats its parent's text in full, and nothing derives one from the other. Renaming
// Social means changing both of its children as well.
inline constexpr std::string_view Social_FriendRequest{"Social/FriendRequest"};
inline constexpr std::string_view Social_SendGift{"Social/SendGift"};
inline constexpr std::string_view Chat{"Chat"};
inline constexpr std::string_view Mail{"Mail"};
inline constexpr std::string_view Mail_Important{"Mail/Important"};
inline constexpr std::string_view Mail_Normal{"Mail/Normal"};
inline constexpr std::string_view SecretKey{"SecretKey"};
inline constexpr std::string_view HandBook{"HandBook"};
inline constexpr std::string_view Knapsack{"Knapsack"};
// PackageShop, Shop and FestivalShop are three separate roots. The shared word doesn't link them,
// as none has a slash.
inline constexpr std::string_view PackageShop{"PackageShop"};
inline constexpr std::string_view FirstCharge{"FirstCharge"};
inline constexpr std::string_view BtnSetting{"BtnSetting"};
inline constexpr std::string_view BtnSetting_BtnAnnouncer{"BtnSetting/BtnAnnouncer"};
inline constexpr std::string_view HallHeroBtn{"HallHeroBtn"};
inline constexpr std::string_view HallHeroBtn_TabAbility{"HallHeroBtn/TabAbility"};
inline constexpr std::string_view HallHeroBtn_TabAbility_Strong{"HallHeroBtn/TabAbility/Strong"};
inline constexpr std::string_view HallHeroBtn_TabAbility_New{"HallHeroBtn/TabAbility/New"};
inline constexpr std::string_view HallHeroBtn_TabEquip{"HallHeroBtn/TabEquip"};
inline constexpr std::string_view HallHeroBtn_BtnAwaken{"HallHeroBtn/BtnAwaken"};
inline constexpr std::string_view Activity{"Activity"};
inline constexpr std::string_view Activity_FestivalActivity{"Activity/FestivalActivity"};
inline constexpr std::string_view Activity_FestivalActivity_WeekendSign{"Activity/FestivalActivity/WeekendSign"};
// The last underscore belongs to the text. Split at its slashes, this path has three segments,
// ending in PersonalActivity_101, so the text can't be rebuilt from the constant's name by
// replacing each underscore.
inline constexpr std::string_view Activity_FestivalActivity_PersonalActivity_101{
    "Activity/FestivalActivity/PersonalActivity_101"};
inline constexpr std::string_view Activity_FestivalActivity_PersonalActivity_2{
    "Activity/FestivalActivity/PersonalActivity_2"};
// This text is also the beginning of PersonalActivity_101's, though the two are siblings. A prefix
// test for children must include the slash after the segment, or 101 would pass as a child of 1.
inline constexpr std::string_view Activity_FestivalActivity_PersonalActivity_1{
    "Activity/FestivalActivity/PersonalActivity_1"};
inline constexpr std::string_view Activity_FestivalActivity_DailySign{"Activity/FestivalActivity/DailySign"};
inline constexpr std::string_view Activity_FestivalActivity_Turntable{"Activity/FestivalActivity/Turntable"};
inline constexpr std::string_view Activity_FestivalActivity_Turntable_Redeem{
    "Activity/FestivalActivity/Turntable/Redeem"};
inline constexpr std::string_view Activity_FestivalActivity_Turntable_Cumulative{
    "Activity/FestivalActivity/Turntable/Cumulative"};
// Btn stands in the middle here, but at the end in HallHeroBtn and HallChallengeBtn.
inline constexpr std::string_view HallBtnTerritory{"HallBtnTerritory"};
inline constexpr std::string_view HallBtnTerritory_Canteen{"HallBtnTerritory/Canteen"};
inline constexpr std::string_view HallBtnTerritory_Achievement{"HallBtnTerritory/Achievement"};
inline constexpr std::string_view Shop{"Shop"};
inline constexpr std::string_view FestivalShop{"FestivalShop"};
// The slots below don't share one set of children: BossRushSlot and RacingSlot have General,
// Reward and MopUp, RaceRoyalSlot has no MopUp, and BranchLevelSlot has only General. A path
// joined from a slot and a suffix may therefore not be declared here.
inline constexpr std::string_view HallChallengeBtn{"HallChallengeBtn"};
inline constexpr std::string_view HallChallengeBtn_BossRushSlot{"HallChallengeBtn/BossRushSlot"};
inline constexpr std::string_view HallChallengeBtn_BossRushSlot_General{"HallChallengeBtn/BossRushSlot/General"};
inline constexpr std::string_view HallChallengeBtn_BossRushSlot_Reward{"HallChallengeBtn/BossRushSlot/Reward"};
inline constexpr std::string_view HallChallengeBtn_BossRushSlot_MopUp{"HallChallengeBtn/BossRushSlot/MopUp"};
inline constexpr std::string_view HallChallengeBtn_BranchLevelSlot{"HallChallengeBtn/BranchLevelSlot"};
// General is a leaf under the other three slots but a parent here. Its children have four
// segments, as do those of Turntable; no path in this list is deeper.
inline constexpr std::string_view HallChallengeBtn_BranchLevelSlot_General{"HallChallengeBtn/BranchLevelSlot/General"};
inline constexpr std::string_view HallChallengeBtn_BranchLevelSlot_General_InfiniteMode{
    "HallChallengeBtn/BranchLevelSlot/General/InfiniteMode"};
inline constexpr std::string_view HallChallengeBtn_BranchLevelSlot_General_BranchLevel{
    "HallChallengeBtn/BranchLevelSlot/General/BranchLevel"};
inline constexpr std::string_view HallChallengeBtn_RacingSlot{"HallChallengeBtn/RacingSlot"};
inline constexpr std::string_view HallChallengeBtn_RacingSlot_General{"HallChallengeBtn/RacingSlot/General"};
inline constexpr std::string_view HallChallengeBtn_RacingSlot_Reward{"HallChallengeBtn/RacingSlot/Reward"};
inline constexpr std::string_view HallChallengeBtn_RacingSlot_MopUp{"HallChallengeBtn/RacingSlot/MopUp"};
inline constexpr std::string_view HallChallengeBtn_RaceRoyalSlot{"HallChallengeBtn/RaceRoyalSlot"};
inline constexpr std::string_view HallChallengeBtn_RaceRoyalSlot_Reward{"HallChallengeBtn/RaceRoyalSlot/Reward"};
inline constexpr std::string_view HallChallengeBtn_RaceRoyalSlot_General{"HallChallengeBtn/RaceRoyalSlot/General"};
inline constexpr std::string_view Wish{"Wish"};
inline constexpr std::string_view PublicTalent{"PublicTalent"};
inline constexpr std::string_view BattlePass{"BattlePass"};
inline constexpr std::string_view HasAnyCanQuickAscend{"HasAnyCanQuickAscend"};
inline constexpr std::string_view HasAnyCanQuickAscend_Weapon{"HasAnyCanQuickAscend/Weapon"};
// Skill stones have one level more than Weapon: Smash, Special and Amulet are children of
// SkillStone, not siblings of Weapon.
inline constexpr std::string_view HasAnyCanQuickAscend_SkillStone{"HasAnyCanQuickAscend/SkillStone"};
inline constexpr std::string_view HasAnyCanQuickAscend_SkillStone_Smash{"HasAnyCanQuickAscend/SkillStone/Smash"};
inline constexpr std::string_view HasAnyCanQuickAscend_SkillStone_Special{"HasAnyCanQuickAscend/SkillStone/Special"};
inline constexpr std::string_view HasAnyCanQuickAscend_SkillStone_Amulet{"HasAnyCanQuickAscend/SkillStone/Amulet"};
// This and the next three have no slash, so each is a root of its own. Despite the similar names,
// they aren't below HasAnyCanQuickAscend.
inline constexpr std::string_view HasWeaponCanAscend{"HasWeaponCanAscend"};
inline constexpr std::string_view HasSmashSkillStoneCanAscend{"HasSmashSkillStoneCanAscend"};
inline constexpr std::string_view HasSpecialSkillStoneCanAscend{"HasSpecialSkillStoneCanAscend"};
inline constexpr std::string_view HasAmuletSkillStoneCanAscend{"HasAmuletSkillStoneCanAscend"};
inline constexpr std::string_view PlayerInfo{"PlayerInfo"};
inline constexpr std::string_view PlayerInfo_AvatarSetting{"PlayerInfo/AvatarSetting"};
inline constexpr std::string_view ExposurePosition{"ExposurePosition"};
inline constexpr std::string_view GiftBagEntry{"GiftBagEntry"};
inline constexpr std::string_view GiftBagEntry_GiftBagBigMonthCard{"GiftBagEntry/GiftBagBigMonthCard"};
inline constexpr std::string_view GiftBagEntry_GiftBagGrowthReward{"GiftBagEntry/GiftBagGrowthReward"};
inline constexpr std::string_view GiftBagEntry_GiftBagMiniMonthCard{"GiftBagEntry/GiftBagMiniMonthCard"};
inline constexpr std::string_view GiftBagEntry_GiftBagSkillStone{"GiftBagEntry/GiftBagSkillStone"};
// The only child of GiftBagEntry without GiftBag in its own segment, so a search of the last
// segments for that word misses it.
inline constexpr std::string_view GiftBagEntry_PiggyBank{"GiftBagEntry/PiggyBank"};
inline constexpr std::string_view GiftBagEntry_GeneralGiftBagAscendBtn{"GiftBagEntry/GeneralGiftBagAscendBtn"};
inline constexpr std::string_view GiftBagEntry_GeneralGiftBagCharacterLvBtn{
    "GiftBagEntry/GeneralGiftBagCharacterLvBtn"};
inline constexpr std::string_view GiftBagEntry_GeneralGiftBagHeroCultivationBtn{
    "GiftBagEntry/GeneralGiftBagHeroCultivationBtn"};
inline constexpr std::string_view MorphNotice{"MorphNotice"};
inline constexpr std::string_view MorphNotice_EquippedWeaponCanMorph{"MorphNotice/EquippedWeaponCanMorph"};
inline constexpr std::string_view MorphNotice_EquippedSkillStoneCanMorph{"MorphNotice/EquippedSkillStoneCanMorph"};
// The last segment repeats its parent's words with the kind in the middle, while
// HasAnyCanQuickAscend/SkillStone has plain Smash. Swapping the root doesn't turn a path of one
// tree into a path of the other.
inline constexpr std::string_view MorphNotice_EquippedSkillStoneCanMorph_EquippedSkillStoneSmashCanMorph{
    "MorphNotice/EquippedSkillStoneCanMorph/EquippedSkillStoneSmashCanMorph"};
inline constexpr std::string_view MorphNotice_EquippedSkillStoneCanMorph_EquippedSkillStoneSpecialCanMorph{
    "MorphNotice/EquippedSkillStoneCanMorph/EquippedSkillStoneSpecialCanMorph"};
inline constexpr std::string_view MorphNotice_EquippedSkillStoneCanMorph_EquippedSkillStoneAmuletCanMorph{
    "MorphNotice/EquippedSkillStoneCanMorph/EquippedSkillStoneAmuletCanMorph"};
// Four roots again, separate from MorphNotice: HasWeaponCanMorph and
// MorphNotice/EquippedWeaponCanMorph are two different paths, and neither contains the other.
inline constexpr std::string_view HasWeaponCanMorph{"HasWeaponCanMorph"};
inline constexpr std::string_view HasSmashSkillStoneCanMorph{"HasSmashSkillStoneCanMorph"};
inline constexpr std::string_view HasSpecialSkillStoneCanMorph{"HasSpecialSkillStoneCanMorph"};
inline constexpr std::string_view HasAmuletSkillStoneCanMorph{"HasAmuletSkillStoneCanMorph"};
inline constexpr std::string_view Retinue{"Retinue"};
// New and Strong also end paths under HallHeroBtn/TabAbility, so the last segment alone doesn't
// identify a path.
inline constexpr std::string_view Retinue_New{"Retinue/New"};
inline constexpr std::string_view Retinue_Strong{"Retinue/Strong"};
inline constexpr std::string_view HasRetinueCanAscend{"HasRetinueCanAscend"};
// For the retinue, the quick path is a child of the general one. Weapons and skill stones have
// theirs under HasAnyCanQuickAscend instead, so that tree has no path for the retinue.
inline constexpr std::string_view HasRetinueCanAscend_HasRetinueCanQuickAscend{
    "HasRetinueCanAscend/HasRetinueCanQuickAscend"};
} // namespace framework::RPath
