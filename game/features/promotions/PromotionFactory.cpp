#include "game/features/promotions/PromotionFactory.h"

#include "engine/base/DescribeJson.h"
#include "game/config/Localization.h"
#include "game/features/promotions/SimpleKinds.h"

PromotionPtr PromotionFactory::CreatePromotion(const PromotionSource& source) {
  std::string name;
  int id = 0;
  Path root;
  JsonReader record(source.record, root);
  record("id", id, Required);
  record("type", name, Required);
  using enum PromotionType;
  if (auto type = TryValueNamed<PromotionType>(name)) {
    switch (*type) {
      case first_payment_promotion: return std::make_shared<FirstPaymentPromotion>(source);
      case come_back: return std::make_shared<ComeBackPromotion>(source);
      case connect_fb: return Localization::IsChinaDevice ? nullptr : std::make_shared<ConnectFBPromotion>(source);
      case cash_sale: return std::make_shared<CashSalePromotion>(source);
      case simple_gift: return std::make_shared<SimpleGiftPromotion>(source);
      case build_entity: return std::make_shared<BuildEntityPromotion>(source);
      case special_offer: return std::make_shared<SpecialOfferPromotion>(source);
      case expansionSale: return std::make_shared<ExpansionSalePromotion>(source);
      default: break;
    }
  }
  throw std::runtime_error(fmt::format("promotion type not implemented id = {} type = {}", id, name));
}
