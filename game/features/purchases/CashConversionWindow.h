#pragma once
#include <array>

#include "engine/ui/Label.h"
#include "game/ui/BaseWindow.h"

// Gems have been counted anew: so many the player had, so many he has now. Shown once.
class CashConversionWindow : public DataWindow<std::array<int, 2>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/CashConversionWindow";
  static constexpr const char* VAR = "cash_denomination";  // of the profile, and of what the server is told afterwards

  void Init(Data beforeAndAfter) override;
  void Convert();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("before", CashBefore, Required);
    f("after", CashAfter, Required);
  }

 private:
  void CloseAction();

  Ref<Label> CashBefore, CashAfter;
  Data values{};
};
