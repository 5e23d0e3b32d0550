// A settings object that is read from an asset file on first use and then kept.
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
    // If the file is missing, returns the defaults if T allows that, or else null; the next call then looks again.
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
