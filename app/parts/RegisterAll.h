#pragma once

void RegisterAll();  // what templates can be made of, and what developers can ask for
