// Includes all element types, for the generated component classes and the views.
#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Controller.h"
#include "platform/ui/List.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Shapes.h"
#include "platform/ui/TextField.h"
#include "platform/ui/Transition.h"
