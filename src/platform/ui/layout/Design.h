// The design of an item, from which its objects are built. Generated from the item's description and the theme
// (LayoutMaker), then changed by its hand-made layout, if it has one (LayoutFile).
#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Gears.h"
#include "platform/ui/List.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Relations.h"
#include "platform/ui/TextField.h"
#include "platform/ui/Transition.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace platform::ui {

struct FlowNode;
struct ItemDesign;

struct GearDesign {
    std::string controller;
    GearKind kind = GearKind::Display;
    std::vector<int> shownOn;
    std::map<int, GearValue> pages;
    std::map<int, std::string> chineseTexts = {}; // by page
};

struct RelationDesign {
    std::string target; // a sibling; empty: the parent
    Relation relation;
};

struct ElementDesign {
    std::string name;
    ElementKind kind = ElementKind::Graph;
    std::string item;                         // address of the item it is built from
    std::shared_ptr<const ItemDesign> inside; // for a component without a package item
    int member = -1;                          // index among the described children

    Rect place;
    Vector2 pivot;
    Vector2 scale{1, 1};
    float rotation = 0;
    float alpha = 1;
    bool isVisible = true;
    bool isTouchable = true;
    std::string group;
    std::string customData;

    std::string text;
    std::string chineseText;
    std::string prompt;
    std::string chinesePrompt;
    std::string icon;
    std::string skin;
    std::optional<Color> color;
    TextFormat format;
    TextAutoSize autoSize = TextAutoSize::None;
    bool isSingleLine = false;
    bool cutsLine = false;
    bool readsMarkup = false;
    Fit fit = Fit::Inside;
    std::string selectsController; // for a button that selects a page
    int selectsPage = 0;

    ListLayout layout = ListLayout::Column;
    ListSelection selection = ListSelection::Single;
    Vector2 gaps;
    Vector2 align;
    int columns = 0;
    bool fillsItems = true;
    bool clipsItems = true;
    bool isPaged = false;
    std::string pageController; // shows the current page
    bool snaps = false;
    int apex = 0;

    std::vector<GearDesign> gears;
    std::vector<RelationDesign> relations;
};

struct ControllerDesign {
    std::string name;
    std::vector<std::string> pages;
    bool isMember = true;
};

struct TrackDesign {
    std::string target; // empty: the item itself
    TrackKind kind = TrackKind::Alpha;
    bool isRelative = false;
    std::vector<TransitionKey> keys;
};

struct TransitionDesign {
    std::string name;
    float seconds = 0;
    int autoTimes = 0; // plays automatically when the item is shown
    float autoDelay = 0;
    std::vector<TrackDesign> tracks;
    std::vector<std::pair<std::string, float>> labels;
};

struct PagePlay {
    std::string controller;
    int page;
    std::string transition; // plays while the page is shown
};

struct ItemDesign {
    ElementKind kind = ElementKind::Component;
    Vector2 size{100, 100};
    std::string skin;
    std::string selectedSkin; // for a selected button
    std::string customData;
    bool isOpaque = true;
    bool isClipped = false;
    std::optional<ScrollAxis> scroll;
    ButtonMode mode = ButtonMode::Common;
    std::vector<ControllerDesign> controllers;
    std::vector<ElementDesign> elements;
    std::vector<TransitionDesign> transitions;
    std::vector<PagePlay> plays;
    std::shared_ptr<const FlowNode> flow; // for an item with a frame
    bool fitsHeight = false;              // its height follows the flow's content
    bool fillsWidth = false;              // in another frame, it is as wide as the box that holds it

    bool isHandMade = false; // its package has a layout for it

    ElementDesign* Find(std::string_view name);
};

} // namespace platform::ui
