// Settings that exist once: a file of the assets, read on first use and kept.
//
//   struct CurveTable : ScriptableSingleton<CurveTable> {
//       static constexpr ScriptableAttribute Scriptable{"Battle/CurveTable"};
//       std::vector<NamedCurve> Curves;
//       BASE_RECORD(CurveTable, Curves)
//   };
//   if (const CurveTable* table = CurveTable::Instance()) ...
#pragma once

#include "framework/resource/ResLoaderManager.h"

#include <optional>
#include <string_view>

namespace client {

struct ScriptableAttribute {
    std::string_view path; // below the assets' Configs/
    bool createIfNotExisted = false;
};

template <class T>
class ScriptableSingleton {
public:
    // Null when the file is missing, and looked for again at the next call; or the defaults, where T says so.
    static T* Instance() {
        std::optional<T>& stored = Stored();
        if (!stored) stored = framework::ResLoaderManager::Instance().LoadConfigSync<T>(T::Scriptable.path);
        if (!stored && T::Scriptable.createIfNotExisted) stored.emplace();
        return stored ? &*stored : nullptr;
    }
    static void Release() { Stored().reset(); }

private:
    static std::optional<T>& Stored() {
        static std::optional<T> stored;
        return stored;
    }
};

} // namespace client
