#pragma once

void RegisterAllComponents();  // what templates can be made of
void RegisterAllCommands();    // what developers can ask for
