// The contents of a package's description file: the names that code binds or looks up, and their meanings.
#pragma once

#include "base/TypeInfo.h"

#include <map>
#include <string>
#include <vector>

namespace platform::ui {

struct ControllerDescription {
    std::string name;
    int at = -1;                              // index, if controllers without a member precede it
    std::map<std::string, std::string> pages; // page number, or "*" for computed ones, to its meaning
    bool named = false;                       // code selects the pages by name, so the meanings are the names
    BASE_RECORD(ControllerDescription, name, at, pages, named)
};

struct ChildDescription {
    std::string name;
    std::string kind;                // "text", "list", ..., or the class of an item of the package
    std::string item;                // "Package/Item": the item it is built from, or the items of a list
    std::vector<std::string> values; // variables of its text
    BASE_RECORD(ChildDescription, name, kind, item, values)
};

struct TransitionDescription {
    std::string name;
    std::vector<std::string> labels; // in chronological order
    BASE_RECORD(TransitionDescription, name, labels)
};

struct ItemDescription {
    std::string item;
    std::string id;
    std::string base = "component";
    bool view = false; // fills the screen
    std::vector<ControllerDescription> controllers;
    std::vector<ChildDescription> children;
    std::vector<std::string> unbound; // children that code looks up by name
    std::vector<TransitionDescription> transitions;
    BASE_RECORD(ItemDescription, item, id, base, view, controllers, children, unbound, transitions)
};

struct PackageDescription {
    std::string package;
    std::string id;
    std::vector<std::string> needs;
    bool pictures = false; // every other name is a picture
    std::vector<ItemDescription> items;
    BASE_RECORD(PackageDescription, package, id, needs, pictures, items)
};

} // namespace platform::ui
