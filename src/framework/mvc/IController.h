#pragma once

namespace framework {

class BaseModel;

// The interface through which the controller manager calls a controller.
class IController {
public:
    virtual ~IController() = default;
    virtual void InitWithModel(BaseModel* model) = 0;
    virtual void OnModuleInitialize() = 0;
    virtual void OnModuleUninitialize() = 0;
    virtual void OnPrepareData() = 0;
};

} // namespace framework
