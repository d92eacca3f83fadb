#pragma once

void RegisterWindowComponents();
