/*
 * Fills one card of the exhibition panel with the pictures for a skill, a relic or a custom entry.
 * LookOf picks the addresses and scales, SetData hands them to the card's child sprites, and
 * PlayAnim lets the card spring up. An entry without a look leaves all sprites hidden. Without its
 * scene object a card ignores these calls.
 */
#include "client/presentation/dolls/ExhibitItem.h"

#include "battle/config/ConfigData.h"
#include "battle/creatures/Exhibition.h"
#include "battle/rundata/HeroProto.h"
#include "battle/rundata/RGPlayer.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/ui/common/SpriteTools.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/SkillCollectionDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponDefine.h"
#include "platform/render/SpriteRenderer.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Package.h"

namespace client {

namespace {

struct CardLook {
    std::string icon = {};            // an address
    std::string_view background = {}; // an image of the package General
    float iconScale = 1;
    float backgroundScale = 1;
    bool isWide = false;
};

CardLook LookOfWeapon(int32_t id) {
    // An ID without a weapon gives an empty look, and so an empty card.
    const auto weapon = battle::ConfigData().GetWeaponByID(id);
    return weapon ? CardLook{ItemUtility::GetWeaponImgUrl(weapon->Icon), "LV1_Square", 1.25f, 1.5f} : CardLook{};
}

CardLook LookOf(const Value& entry, const battle::RGPlayer* player) {
    // The attack case must stand before the general skill case, which would show the skill's own
    // icon. Without a player or a main weapon (ID 0) an attack falls through to that case.
    const auto* skill = entry.AsObject<battle::SkillProto>();
    // Weapons share attacks, so an attack looks like the weapon.
    if (skill && skill->Slot == config::SkillSlot::Attack && player && player->CurrentHero->EquipedMainWeaponID != 0)
        return LookOfWeapon(player->CurrentHero->EquipedMainWeaponID);
    // A skill whose Attack isn't empty is wide, which sends its icon to another child in SetData.
    if (skill && skill->Cfg)
        return {ItemUtility::GetWeaponImgUrl(skill->Cfg->Icon), "LV1外框", 1.88f, 1, !skill->Cfg->Attack.empty()};
    if (const auto* relic = entry.AsObject<battle::RelicProto>(); relic && relic->CardCfg())
        return {ItemUtility::GetRelicImgUrl(relic->CardCfg()->Icon), "局外通用圣物底1"};
    const auto* custom = entry.As<battle::ExhibitionCustomData>();
    if (!custom) return {};
    if (custom->type == battle::ExhibitionCustomDataType::Weapon) return LookOfWeapon(custom->id);
    if (const auto stone = battle::ConfigData().GetSkillStoneByID(custom->id))
        return {ItemUtility::GetSkillStoneImgUrl(stone->Icon), "", 1.4f, 1.5f};
    return {};
}

} // namespace

bool ExhibitItem::CanShow(const Value& entry) {
    return entry.AsObject<battle::SkillProto>() || entry.AsObject<battle::RelicProto>() ||
           entry.As<battle::ExhibitionCustomData>();
}

void ExhibitItem::SetData(const Value& entry, const battle::RGPlayer* player) {
    const CardLook look = LookOf(entry, player);
    const Vector3 mirrored = Vector3{-1, 1, 1} * look.iconScale; // the panel is turned towards the camera
    // Both icon children are set each time, one of them to nothing, so a reused card doesn't keep
    // the icon of its last entry. A scale of 1.88 becomes (-1.88, 1.88, 1.88).
    ShowSprite("wIcon", look.isWide ? look.icon : "", mirrored);
    ShowSprite("mIcon", look.isWide ? "" : look.icon, mirrored);
    ShowSprite("bg", look.background.empty() ? "" : ui::Package::ItemUrl("General", look.background),
               Vector3::One() * look.backgroundScale);
}

void ExhibitItem::ShowSprite(std::string_view child, std::string_view url, Vector3 scale) {
    const auto object = object_ ? object_->FindChild(child) : nullptr;
    const auto renderer = object ? object->Get<SpriteRenderer>() : nullptr;
    if (!renderer) return;
    renderer->Image = url.empty() ? Sprite() : SpriteTools::GetSpriteFromUiToolkit(url);
    // A child without a picture is hidden, be it that the address was empty or that no sprite was
    // found.
    object->SetActive(static_cast<bool>(renderer->Image));
    object->GetTransform().SetLocalScale(scale);
}

void ExhibitItem::SetPosition(Vector3 localPosition) {
    if (object_) object_->GetTransform().SetLocalPosition(localPosition);
}

void ExhibitItem::SetActive(bool isActive) {
    if (object_) object_->SetActive(isActive);
}

void ExhibitItem::PlayAnim(float delay) {
    SceneObject* object = object_.Get();
    if (!object) return;
    // The object is captured and not this, because cards are copied between the panel's containers
    // while the tween runs. It is bound to the object for the same reason.
    const auto resize = [object](float scale) { object->GetTransform().SetLocalScale(scale); };
    // Set at once, or the card would stand at its full size during the delay.
    resize(0);
    // A reused card may still have the tween of its last showing.
    Tween::KillAllOf(object);
    Tween::Value(0.0f, 1.0f, 1.3f, resize).SetEase(Ease::OutElastic).SetDelay(delay).BindTo(object);
}

void ExhibitItem::Destroy() {
    if (object_) object_->Destroy();
}

} // namespace client
