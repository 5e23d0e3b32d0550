#include "client/presentation/models/ModelData.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "client/presentation/models/CharacterSkeleton.h"
#include "config/enums/WeaponType.h"
#include "config/records/MorphDefine.h"
#include "config/records/SkeletonDefine.h"
#include "config/records/WeaponDefine.h"
#include "framework/resource/AnimatorResource.h"
#include "platform/time/Waits.h"

#include <algorithm>
#include <ranges>

namespace client {

namespace {

std::vector<std::string> AccessoriesOfWeapon(const config::WeaponDefine& weapon, bool morph) {
    const auto morphed = morph ? battle::ConfigData().GetMorphByID(weapon.MorphID) : nullptr;
    const std::string_view list = morphed ? morphed->WeaponModel : weapon.WeaponModel;
    std::vector<std::string> names;
    for (const auto name : std::views::split(list, '|')) names.emplace_back(name.begin(), name.end());
    return names;
}

} // namespace

Task<bool> ModelData::LoadModel(int32_t poolType, std::string name) {
    if (!Model) {
        Model = Make<UIModelResource>();
        Model->SetVisible(false);
        Model->Load(poolType, name, false);
    }
    co_await Model->Loaded();
    Error = Model->State() == ResourceState::Error;
    co_return Model->Object() != nullptr;
}

void ModelData::Unload() {
    if (Model) Model->Unload();
}

// --- heroes

HeroModelData::HeroModelData(int32_t showModelID, ModelAnimatorType animatorType) : LoadAnimatorType(animatorType) {
    ID = showModelID;
}

HeroModelData::~HeroModelData() = default;

Task<> HeroModelData::Load() {
    const auto character = battle::ConfigManager::Instance().GetCharacterConfig(ID);
    if (!character) {
        GAME_ERROR("找不到对应的CharacterConfig, ID: {0}", ID);
        Error = true;
        co_return;
    }
    const bool isThere = co_await LoadModel(PoolType::HALL_MODEL, character->modelName + "_UI");
    if (Error) GAME_LOG_T("WeaponModel", "加载英雄失败，状态:{0}", Model->State());
    if (!isThere || std::exchange(Loaded, true)) co_return;
    Type = ModelType::Hero;
    Skeleton = Make<CharacterSkeleton>(
        *Model->Object(), character->skeletonNameUI.empty() ? character->skeletonName : character->skeletonNameUI);
}

void HeroModelData::Unload() {
    if (Skeleton) Skeleton->DisableAll();
    ModelData::Unload();
    animationWait_.Cancel();
    CurWeaponModelID = -1;
    CurWeaponModelRes.clear();
    wantedAccessories_.clear();
}

bool HeroModelData::Carries(int32_t weaponID, bool morph) const {
    const auto weapon = battle::ConfigData().GetWeaponByID(weaponID);
    return weapon && CurWeaponModelRes == AccessoriesOfWeapon(*weapon, morph);
}

Task<> HeroModelData::SwitchWeapon(int32_t weaponID, bool morph) {
    const auto weapon = battle::ConfigData().GetWeaponByID(weaponID);
    if (!weapon || !Skeleton) co_return;
    const std::vector<std::string> names = AccessoriesOfWeapon(*weapon, morph);
    for (const std::string& old : std::exchange(wantedAccessories_, names))
        if (std::ranges::count(names, old) == 0) Skeleton->Disable(old);

    std::vector<Task<>> loads;
    for (const std::string& name : names) loads.push_back(Skeleton->LoadAccessory(weaponID, name));
    for (Task<>& load : loads) co_await load;
    if (wantedAccessories_ != names) co_return;
    CurWeaponModelID = weaponID;
    CurWeaponModelRes = names;
}

void HeroModelData::LoadAnimator() {
    const auto animator = Model->Animator();
    if (!animator) return;
    const auto controller = Make<AnimatorResource>(battle::ConfigManager::Instance().GetCharacterConfig(ID)->modelName,
                                                   static_cast<int32_t>(LoadAnimatorType));
    controller->Load(PoolType::INVALID, controller->AnimatorInfo.ToString(), true);
    if (controller->Animator()) animator->SetController(controller->Animator());
}

HeroModelAnimationState HeroModelData::GetAnimationState(std::string_view clipName) {
    constexpr std::pair<std::string_view, HeroModelAnimationState> Words[] = {
        {"Idle_10", HeroModelAnimationState::IdleToWeapon},
        {"Idle_12", HeroModelAnimationState::WeaponToIdle},
        {"Pose_Weapon", HeroModelAnimationState::WeaponPose},
        {"Pose_Idle", HeroModelAnimationState::IdlePose},
    };
    for (const auto& [word, state] : Words)
        if (clipName.find(word) != clipName.npos) return state;
    return HeroModelAnimationState::Idle;
}

std::string HeroModelData::GetAnimationNameByWeaponType(config::WeaponType type, bool switchToWeapon) {
    const std::string state = switchToWeapon ? "Idle_10" : "Idle_12";
    switch (type) {
    case config::WeaponType::Dagger: return "Dual_" + state;
    case config::WeaponType::Heavy: return "Both_" + state;
    case config::WeaponType::bow: return "Bow_" + state;
    case config::WeaponType::Crossbow: return "Crossbow_" + state;
    default: return state;
    }
}

void HeroModelData::PlayAnimation(int32_t weaponID, bool switchToWeapon) {
    if (const auto weapon = battle::ConfigData().GetWeaponByID(weaponID))
        PlayAnimation(GetAnimationNameByWeaponType(weapon->WeaponType, switchToWeapon));
}

void HeroModelData::PlayAnimation(std::string_view stateName) {
    const auto animator = Model && Model->Object() ? Model->Animator() : nullptr;
    if (!animator) return;
    const std::string playing = animator->CurrentState();
    const HeroModelAnimationState state = GetAnimationState(playing);
    if (state == HeroModelAnimationState::Idle) {
        animationWait_.Cancel(); // or an older request would replace this one
        targetAnimationStateName_.clear();
        return animator->Play(stateName);
    }
    if (!std::exchange(targetAnimationStateName_, std::string(stateName)).empty()) return;
    const float remaining = std::max(0.0f, animator->StateSeconds() * (1 - animator->NormalizedTime()));
    animationWait_ = CallLater(remaining, [this, state, playing] { OnAnimationPlayEnd(state, playing); });
}

void HeroModelData::OnAnimationPlayEnd(HeroModelAnimationState state, const std::string& playedState) {
    const std::string target = std::exchange(targetAnimationStateName_, {});
    const std::string_view reached = state == HeroModelAnimationState::IdlePose     ? "Idle_12"
                                     : state == HeroModelAnimationState::WeaponPose ? "Idle_10"
                                                                                    : std::string_view(playedState);
    if (const auto animator = Model->Animator(); animator && target != reached) animator->Play(target);
}

// --- weapons

WeaponModelData::WeaponModelData(int32_t weaponID, bool morph) : Morph(morph) {
    ID = weaponID;
}

Task<> WeaponModelData::Load() {
    std::string name;
    if (const auto weapon = battle::ConfigData().GetWeaponByID(ID)) {
        const std::vector<std::string> nodes = AccessoriesOfWeapon(*weapon, Morph);
        const auto& rows = battle::ConfigData().Skeleton;
        const auto row = std::ranges::find_if(
            rows, [&nodes](const config::SkeletonDefine& one) { return !nodes.empty() && one.Node == nodes.front(); });
        if (row != rows.end()) name = std::string(row->Res) + "_Show";
    }
    Loaded = co_await LoadModel(PoolType::HALL_WEAPON, name);
    if (Loaded) Type = ModelType::Weapon;
}

} // namespace client
