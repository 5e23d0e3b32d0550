// What guides do to the user interface.
#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/progress/guide/GuideEvents.h"
#include "client/features/progress/guide/GuideTrigger.h"
#include "client/ui/common/UiComponentExtension.h"
#include "config/enums/Quality.h"
#include "config/records/HeroDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/mvc/ViewTable.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace client {

namespace {

// "Package/Component/Controller"
struct ControllerPath {
    // Splits at the first and the last slash: "Hero/Panel/Ctrl" gives Hero, Panel and Ctrl. With
    // fewer than two slashes only the text is set and the parts stay empty. The parts are views,
    // so the string behind the path must outlive this object.
    explicit ControllerPath(std::string_view path) : text(path) {
        const size_t end = path.rfind('/');
        const size_t middle = path.find('/');
        if (end == std::string_view::npos || middle == end) return;
        package = path.substr(0, middle);
        component = path.substr(middle + 1, end - middle - 1);
        // In a deeper path only the first name after the package counts as the component:
        // "A/B/C/D" gives component B and controller D.
        component = component.substr(0, component.find('/'));
        controller = path.substr(end + 1);
    }

    std::string_view text;
    std::string_view package;
    std::string_view component;
    std::string_view controller;
};

// Selecting the shown page notifies nobody, so a page that is to be shown again is left first.
void ChangeControllerSelectedIndex(ui::Controller& controller, int32_t index) {
    // The page count itself is already out of range: a controller with three pages accepts 0 to 2.
    if (index < 0 || index >= controller.PageCount())
        return GAME_ERROR("控制器设置索引超出范围, controller: {0} ctrlIndex: {1}", controller.Name(), index);
    // Asking for page 2 while it's shown goes 2, 0, 2. Page 0 is the one passed through, so it
    // can't be left this way itself.
    if (index != 0 && controller.SelectedIndex() == index) controller.SetSelectedIndex(0);
    controller.SetSelectedIndex(index);
}

// Returns after the first match, so at most one event is sent, and none if no hero is activated.
void ShowAtFirstActivatedHero(int32_t index) {
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic())
        if (hero->ActiveState == HeroActiveState::Activated)
            return EventDispatcher::TriggerEvent(GuideEventDef::GuideHeroCtrl, id, index);
}

// At the heroes for whom the player owns a weapon of at least that quality. The table counts qualities from 1.
void ShowAtHeroesWithBetterWeapon(int32_t quality, int32_t index) {
    // A table value of 3 becomes enumeration value 2. The check for a named value then stops
    // numbers that match no quality before the weapons are queried.
    const auto lowest = static_cast<config::Quality>(quality - 1);
    if (!IsNamed(lowest)) return GAME_ERROR("品质错误, {0}", quality);
    const auto weapons = WeaponController::Instance().GetWeaponsGreaterOrEqualQuality(lowest);
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic()) {
        // Compares weapon types only; the weapon needn't be worn by this hero.
        const auto canWear = [&](const Ref<Weapon>& weapon) {
            return hero->HeroCfg()->WearWeaponType.Contains(weapon->WeaponType());
        };
        // Unlike the search for the first activated hero, this goes on after a match and sends one
        // event for each fitting hero.
        if (hero->IsActivated() && std::ranges::any_of(weapons, canWear))
            EventDispatcher::TriggerEvent(GuideEventDef::GuideHeroCtrl, id, index);
    }
}

// The view chooses the hero, shop or pool first, and then shows the page itself. False if no view does.
bool HandToFeatureView(const ControllerPath& path, std::string_view parameter, int32_t index) {
    // A parameter that isn't a number is logged here and again by the caller, which treats the
    // false as unhandled.
    const auto id = ParseNumber<int32_t>(parameter);
    if (!id) {
        GAME_ERROR("解析参数3失败: {0}", parameter);
        return false;
    }
    // Puts the parsed id in front of the other arguments and returns true, so that each branch
    // below can send and report in one statement. True says that an event was sent, not that a
    // view acted on it.
    const auto tell = [&](const auto& event, const auto&... args) {
        EventDispatcher::TriggerEvent(event, *id, args...);
        return true;
    };
    const std::string controller(path.controller);
    if (path.package == "AfkSystem") return tell(GuideEventDef::GuideAfkRegionCtrl, controller, index);
    if (path.package == "Gacha") return tell(GuideEventDef::GuideGachaPoolCtrl, index);
    if (path.package == "QuestGuideView") return tell(GuideEventDef::GuideQuestGuideCtrl, index);
    if (path.package == "RaceRoyal") return tell(GuideEventDef::GuideRaceRoyalDailyReward, index);
    if (path.package == "Hall" && controller == "CtrlGuideNewHero")
        return tell(GuideEventDef::GuideHallNewHeroCtrl, index);
    if (path.package == "Hero" && controller == "CtrlGuideActiveHero") return tell(GuideEventDef::GuideHeroCtrl, index);
    if (path.package == "Hero" && controller == "CtrlGuideFodderBag")
        return tell(GuideEventDef::GuideSkillStoneCtrl, index);
    // Hall and Hero paths whose controller matched nothing above also end here as unhandled.
    if (path.package != "ShopView") return false;
    // The component's name need only contain the word. Commodity is tested first, so a name with
    // both words gets the commodity event.
    if (path.component.find("Commodity") != path.component.npos)
        return tell(GuideEventDef::GuideShopCommodityCtrl, controller, index);
    if (path.component.find("ShopType") != path.component.npos)
        return tell(GuideEventDef::GuideShopCtrl, controller, index);
    return false;
}

// Looks in the first component made from that item, and prefers visible components.
Maybe<ui::Controller> FindController(const ControllerPath& path, std::string_view url) {
    const ui::Component& root = ui::Root::Inst();
    Maybe<ui::Element> found = UiComponentExtension::GetChildRecursionByURL(root, url, false);
    // Runs only if the first search found nothing, so a hidden component is used only when no
    // visible one exists.
    if (!found) found = UiComponentExtension::GetChildRecursionByURL(root, url, true);
    const Maybe<ui::Component> component = found ? found->AsComponent() : nullptr;
    // A component that isn't on screen yields null without a message, whereas one that lacks the
    // controller is logged.
    if (!component) return nullptr;
    const Maybe<ui::Controller> controller = component->GetController(path.controller);
    if (!controller) GAME_ERROR("获取不到控制器，参数2：{0}", path.text);
    return controller;
}

void SwitchAll(const ControllerPath& path, std::string_view url, int32_t index) {
    const auto components = UiComponentExtension::GetChildrenRecursionByURL(ui::Root::Inst(), url);
    if (components.empty()) GAME_LOG("获取不到子组件, param2: {0}", path.text);
    for (const Ref<ui::Component>& component : components) {
        const Maybe<ui::Controller> controller = component->GetController(path.controller);
        // Ends the whole loop: components before this one are already switched, and later ones
        // stay as they are.
        if (!controller) return GAME_LOG("获取不到控制器，参数2：{0}", path.text);
        ChangeControllerSelectedIndex(*controller, index);
    }
}

} // namespace

// The parameter picks the route: "All" switches every component made from the item, an empty one
// switches the first found, and anything else must be an id for a feature view. An empty url ends
// all three before anything is switched or sent.
void GuideTrigger::ExecuteSwitchControl(int32_t index, std::string_view controllerPath, std::string_view parameter) {
    const ControllerPath path(controllerPath);
    const std::string url = ui::Package::ItemUrl(path.package, path.component);
    if (url.empty()) return;
    if (parameter == "All") return SwitchAll(path, url, index);
    if (parameter.empty()) {
        if (const Maybe<ui::Controller> controller = FindController(path, url))
            ChangeControllerSelectedIndex(*controller, index);
    } else if (!HandToFeatureView(path, parameter, index)) {
        GAME_ERROR("控制器变动3参数版本处理失败：pkgName: {0}, ctrlName: {1}, param3: {2}", path.package,
                   path.controller, parameter);
    }
}

// ResultParam3 takes precedence: the hero and weapon fields count only when it's empty. If both of
// those are set, the activated hero wins and the quality is ignored.
void GuideTrigger::ExecuteSwitchControl(const config::GuideResult& result) {
    const int32_t index = result.ResultParam1;
    const int32_t quality = result.OwnReplaceableWeaponByQuality;
    if (!result.ResultParam3.empty() || (!result.ActivatedHero && quality == 0))
        return ExecuteSwitchControl(index, result.ResultParam2, result.ResultParam3);
    // The hero screen switches its controller itself, after it has found the hero
    const ControllerPath path(result.ResultParam2);
    // The controller found here is only proof that the target exists; without it no event is sent.
    // The page index travels with the event instead.
    const std::string url = ui::Package::ItemUrl(path.package, path.component);
    if (url.empty() || !FindController(path, url)) return;
    if (result.ActivatedHero)
        ShowAtFirstActivatedHero(index);
    else
        ShowAtHeroesWithBetterWeapon(quality, index);
}

void GuideTrigger::OpenUI(std::string_view name) {
    UIManager::Instance().Show(UIID::GetID(name));
}

} // namespace client
