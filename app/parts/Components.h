#pragma once

void RegisterAllComponents();  // what templates can be made of
