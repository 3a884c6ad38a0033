#pragma once

#include "presentation/imported_athlete/limbs/FloorClearance.h"
#include "presentation/imported_athlete/limbs/NetClearance.h"
#include "presentation/imported_athlete/limbs/PartnerClearance.h"
