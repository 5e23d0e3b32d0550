#pragma once

namespace framework {

class BaseModel;

// How the controller manager drives a controller.
class IController {
public:
    virtual ~IController() = default;
    virtual void InitWithModel(BaseModel* model) = 0;
    virtual void OnModuleInitialize() = 0;
    virtual void OnModuleUninitialize() = 0;
    virtual void OnPrepareData() = 0;
};

} // namespace framework
