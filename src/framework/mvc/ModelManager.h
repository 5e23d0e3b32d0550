// The client's models: one instance of each class.
//
//   HeroModel* heroes = ModelManager::Instance().GetModel<HeroModel>();
#pragma once

#include "base/OrderedMap.h"
#include "engine/core/Singleton.h"
#include "framework/mvc/BaseModel.h"

namespace framework {

class ModelManager final : public engine::Singleton<ModelManager, engine::InClient> {
public:
    template <std::derived_from<BaseModel> T>
    void Register() {
        Register(base::TypeName<T>(), base::Make<T>());
    }
    // Registers every model of data/framework/models.tsv, in order.
    void RegisterAll();
    // A second model of the same class is rejected.
    void AddModel(base::Ref<BaseModel> model);

    // Logs an error and returns null for a class that isn't registered.
    BaseModel* GetBaseModel(std::string_view type) const;
    template <std::derived_from<BaseModel> T>
    T* GetModel() const {
        return static_cast<T*>(GetBaseModel(base::TypeName<T>()));
    }
    void ResetAllModels();
    // Always null: no model has separate data.
    base::Object* GetModelData(std::string_view /*modelType*/) const { return nullptr; }
    // For the archive: walks every model that has archived fields.
    template <class Walk>
    void ArchiveFields(Walk& walk) {
        for (const auto& [type, model] : models_)
            if (auto* exposable = dynamic_cast<typename Walk::Exposable*>(model.Get())) walk.Deep(*exposable);
    }

private:
    void Register(std::string_view type, base::Ref<BaseModel> model) {
        models_.Add(std::string(type), std::move(model));
    }

    base::OrderedMap<std::string, base::Ref<BaseModel>> models_; // by the class's name
};

} // namespace framework
