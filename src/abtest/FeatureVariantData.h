#pragma once
#include "analytics/FeatureVariantData.h"
