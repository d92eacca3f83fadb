/*
 * A single declaration, for the registration of the asset components.
 */
#pragma once

void RegisterAssetComponents();
