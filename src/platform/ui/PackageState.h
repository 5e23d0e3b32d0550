// The loaded packages and registered classes.
#pragma once

#include "platform/ui/Package.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace platform::ui {

struct PackageState {
    struct Class {
        std::string name;
        Package::Factory make;
    };
    std::vector<std::unique_ptr<Package>> packages;
    std::vector<std::unique_ptr<Package>> removed; // objects may still refer to their items
    std::unique_ptr<Package> art;
    std::vector<const PackageItem*> inWork;            // items whose design is being built; others may query their size
    std::map<std::string, Class, std::less<>> classes; // by address
    std::map<ElementKind, Ref<Element> (*)()> replaced;
    base::Delegate<void(Component*)> built;

    static PackageState& Get();
};

} // namespace platform::ui
