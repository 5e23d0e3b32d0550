/*
 * Keeps one show per exact class, and logs when shows start, stop, restart or are missed. Run and
 * Stop maintain IsRunning, which decides whether a removal has to apply the show's data first.
 */
#include "client/services/shows/ShowSysManager.h"

#include "base/Logger.h"

namespace client {

namespace {

void LogShowSys(const std::type_info& type, std::string_view text) {
    GAME_LOG_T("ShowSysManager", "{0}{1}", TypeName(type), text);
}

} // namespace

void IShowSys::Run() {
    LogShowSys(typeid(*this), " 启动");
    IsRunning = true;
}

void IShowSys::Stop() {
    LogShowSys(typeid(*this), " 停止");
    // Must come before RemoveSys, which calls ApplyData on a show that is still marked as running.
    IsRunning = false;
    ShowSysManager::Instance().RemoveSys(*this);
}

void ShowSysManager::AddSys(Ref<IShowSys> sys) {
    // Through a reference, typeid gives the object's own class rather than IShowSys, so each
    // derived class gets its own entry.
    const IShowSys& added = *sys;
    if (const Ref<IShowSys> registered = Find(typeid(added))) {
        LogShowSys(typeid(added), " 已存在, 重新开始");
        return registered->Restart();
    }
    systems_.emplace(typeid(added), sys);
}

IShowSys* ShowSysManager::Find(const std::type_info& type) const {
    const auto found = systems_.find(type);
    return found == systems_.end() ? nullptr : found->second.Get();
}

void ShowSysManager::Remove(const std::type_info& type) {
    // The reference keeps the show alive through ApplyData and the erase, even if ApplyData
    // removes it from the registry itself.
    const Ref<IShowSys> sys = Find(type);
    if (!sys) return LogMissing(type);
    if (sys->IsRunning) {
        LogShowSys(type, " 运行中, 移除前立刻应用数据");
        sys->ApplyData();
    }
    systems_.erase(type);
}

void ShowSysManager::LogMissing(const std::type_info& type) {
    LogShowSys(type, " 不存在或已经被移除");
}

} // namespace client
