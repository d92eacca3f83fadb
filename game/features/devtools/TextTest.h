#pragma once

// While it is on, whoever touches a text learns its path and what it says.
struct TextTest {
  static void SetActive(bool on);
  static bool IsActive();
};
