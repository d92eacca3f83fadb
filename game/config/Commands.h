#pragma once

// For developers: looking up records and texts, and switching the language.
void RegisterConfigCommands();
