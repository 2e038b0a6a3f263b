#include "persist/persistent_object.h"

const CRuntimeClass CPersistentObject::kClass{"CPersistentObject", &CCmdTarget::kClass};
