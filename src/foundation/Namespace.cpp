#include "foundation/Namespace.h"
