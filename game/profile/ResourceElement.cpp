/*
 * Shows resources in windows: a plain icon with a count, a price that changes colour, a
 * requirement with a check mark, and a running counter of what the player has. Init stores the
 * resource and draws it; the last three then listen to the player's currencies and items and
 * redraw by themselves. Handlers compare each change with the stored resource, so it must be set
 * before they subscribe. The Create functions either load a template or clone an element that
 * stands in the window, and fill the result.
 */
#include "game/profile/ResourceElement.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/Report.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/profile/Bank.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/ui/HintPanels.h"
#include "game/ui/IconsManager.h"
#include "game/ui/Utils.h"

namespace {

using Player::Currencies;
using Player::Held;

// Two styles share a template; SetIcon tells them apart by the glow. A number outside the enum
// throws.
const char* TemplateOf(ResourceElementType style) {
  switch (style) {
    case ResourceElementType::big: return "Prefabs/UI/Windows/Res/BigResourceContainer";
    case ResourceElementType::mail: return "Prefabs/UI/Windows/SocialWindow/Mail/MailAwardElement";
    case ResourceElementType::price: return "Prefabs/UI/Windows/ShopWindow/PriceElement";
    case ResourceElementType::quest: return "Prefabs/UI/Windows/QuestsWindow/QuestAwardElement";
    case ResourceElementType::small:
    case ResourceElementType::questComplete: return "Prefabs/UI/Windows/QuestCompleteWindow/ResourceElement";
  }
  throw std::invalid_argument("Unknown resource element type " + std::to_string(int(style)));
}

std::string Hex(Color color) {
  // Rounded, because value * 255 may end just below the whole number and would lose one when cut.
  // 196, 229 and 69 give "#C4E545". Alpha is left out.
  auto channel = [](float value) { return int(std::round(value * 255)); };
  return fmt::format("#{:02X}{:02X}{:02X}", channel(color.r), channel(color.g), channel(color.b));
}

// Clones the element's whole object under the parent and returns the same component of the clone,
// so the original stays as it was.
template <class T>
T& Copy(const T& element, SceneObject& parent) {
  return *element.Object().CloneInto(&parent).template Find<T>();
}

}  // namespace

void ResourceElement::Init(const Resource& value, ResourceElementType style) {
  resource = value;
  std::string number = ChangingCounter::Format(value.count);
  if (plusEnabled && style != ResourceElementType::price) number = "+" + number;
  auto* item = value.IsItem() ? DataBaseController::Instance().GetItemData(*value.id) : nullptr;
  // An item that would only be compensated shows no number, not even the plus.
  if (item && unknownEnabled && IconsManager::IsCompensationAvailable(*item)) number.clear();
  Count->SetText(number);
  if (Image) SetIcon(style);
}

void ResourceElement::SetIcon(ResourceElementType style) {
  // So the big style still takes the ordinary icon for anything with an id and for expedition
  // energy.
  bool isDrawnBig = !resource.id && resource.type != AwardType::expedition_energy;  // a single thing or sticker has one picture
  bool hasBigPicture = style == ResourceElementType::big && isDrawnBig;
  if (hasBigPicture) IconsManager::SetIconToImageBig(Image.Get(), resource.type);
  else IconsManager::SetResourceToIcon(Image.Get(), resource.Kind(), {}, unknownEnabled);
  if (glow) glow->SetActive(style == ResourceElementType::questComplete);
}

void ResourceElement::SetCountAnimated(int value) {
  // The new count is stored at once, while the label rolls from the old one: from 5 to 8 it starts
  // at 5. A second call during the roll starts from 8, the stored count.
  int before = std::exchange(resource.count, value);
  auto& counter = Count->Object().GetOrAdd<ChangingCounter>();
  counter.Init(before);
  counter.ScaleOnChange(Object().Find<RectTransform>());
  counter.ChangeTo(value);
}

ResourceElement& ResourceElement::Create(const std::string& path, SceneObject& parent, const Resource& value, ResourceElementType style) {
  auto* element = ResourcesManager::Instance()->InstantiateTemplate<ResourceElement>(path, &parent);
  if (!element) throw std::invalid_argument(path + " shows no resource");
  element->Init(value, style);
  return *element;
}

ResourceElement& ResourceElement::Create(const ResourceRate& rate, const ResourceElement& element, SceneObject& parent) {
  auto& copy = Copy(element, parent);
  // Written directly instead of through Init, since a rate is a text of its own and not a count.
  // The copy's resource therefore doesn't hold it.
  copy.Count->SetText(rate.rate.ToString());
  IconsManager::SetResourceToIcon(copy.Image.Get(), rate.resourceType, {}, true);
  return copy;
}

NeedResourceElement& NeedResourceElement::Create(const Resource& value, SceneObject& layout, ResourceElementType style) {
  auto* element = ResourcesManager::Instance()->InstantiateTemplate<NeedResourceElement>(TemplateOf(style), &layout);
  if (!element) throw std::invalid_argument(std::string(TemplateOf(style)) + " shows no needed resource");
  element->Init(value, style);
  return *element;
}

NeedResourceElement& NeedResourceElement::Create(const NeedResourceElement& element, const Resource& value, SceneObject& layout,
                                                 ResourceElementType style) {
  auto& copy = Copy(element, layout);
  // The element that serves as a pattern may be hidden, and its clone would be too.
  copy.Object().SetActive(true);
  // Leaves isColored at false; whoever wants the colours calls Init again with true.
  copy.Init(value, style);
  return copy;
}

// Hides the base class's Init rather than overriding it: a call through a ResourceElement, SetData
// included, draws the count but neither colours nor subscribes.
void NeedResourceElement::Init(const Resource& value, ResourceElementType style, bool isColored) {
  colorChangeEnabled = isColored;
  ResourceElement::Init(value, style);
  UpdateColor();
  // Currencies and items report their changes separately, so both are listened to. Each handler
  // picks out its own resource.
  currencies = Currencies().OnCurrencyCountChanged.On(this, [this](AwardType type, int, int) {
    if (type == resource.type) UpdateColor();
  });
  items = Held().OnItemCountChanged.On(this, [this](int itemId, int, int) {
    if (resource.IsItemWithId(itemId)) UpdateColor();
  });
}

void NeedResourceElement::UpdateColor() {
  if (!colorChangeEnabled) return;
  if (Currencies().HaveResource(resource.Kind(), resource.count)) Utils::SetDefaultCounterColorWithOutline(*Count);
  else Utils::SetNotEnoughCounterColorWithOutline(*Count);
}

void NeedResourceWidget::Init(const Resource& needed) {
  resource = needed;
  IconsManager::SetResourceToIcon(iconImage.Get(), resource);
  tooltipButton->OnClick.SetListener(this, &NeedResourceWidget::OnClickShowTooltip);
  auto report = [](std::exception_ptr error) { Report::Error(error); };
  // Ended before the next one begins, so that counts of the previous resource no longer reach
  // Show.
  counting.End();
  // Only the kind is observed; the needed count stays in the resource, where Show compares it.
  counting = Currencies().ObserveResourceCount(resource.Kind()).On(this, &NeedResourceWidget::Show, {}, report);
}

void NeedResourceWidget::Show(int have) {
  // Having exactly the needed count is enough. With 10 needed, 4 shows "4/10", while 10 and 25
  // both show "10/10", as the surplus is left out.
  isReady = have >= resource.count;
  if (isReady) {
    Utils::SetOutlineDarkGreen(*countTextField);
    countTextField->SetText(fmt::format("<color={0}> {1}/{1}</color>", Hex(enoughColor), resource.count));
  } else {
    countTextField->SetText(fmt::format("<color={}> {}</color>/{}", Hex(noEnoughColor), have, resource.count));
  }
  // The tooltip tells where to get more, so it can be opened only while something is lacking.
  tooltipButton->SetInteractable(!isReady);
  checkMark->SetActive(isReady);
  if (helpSign) helpSign->SetActive(!isReady);
}

void NeedResourceWidget::OnClickShowTooltip() {
  auto* tooltip = ResourcesManager::Instance()->InstantiateTemplate<ResourceTooltip>(tooltipTemplate, tooltipLayout.Get());
  StandAbove(*tooltip, Object());
  tooltip->Init(resource, {tooltipButton.Get()});
}

void ResourceCounter::OnCreate() {
  if (plusButton) plusButton->OnClick.On(this, &ResourceCounter::OnPlusClick);
}

void ResourceCounter::Init(const std::optional<ResourceType>& shown, bool showLimit) {
  kind = shown;
  // The button opens the bank, so it stands beside cash alone.
  if (plusButton) plusButton->Object().SetActive(kind && kind->type == AwardType::cash);
  // Without a kind the counter is emptied: no picture, and zero.
  if (!kind) {
    image->SetSprite({});
    return counter->Init(0);
  }
  IconsManager::SetResourceToIcon(image.Get(), *kind, {}, true);
  auto* item = showLimit && kind->IsItem() ? DataBaseController::Instance().GetItemData(*kind->id) : nullptr;
  // INT32_MAX stands for no limit, and the counter is then given none.
  bool isLimited = item && item->limit < INT32_MAX;
  counter->Init(Currencies().GetResourceCount(*kind), isLimited ? std::optional(item->limit) : std::nullopt);
}

Vector2 ResourceCounter::FlyTargetPosition() const { return Vector2(image->Place().Position()); }

void ResourceCounter::OnEnable() {
  // Catches up with what changed while the counter was disabled and not listening.
  if (kind) counter->ChangeTo(Currencies().GetResourceCount(*kind));
  currencies = Currencies().OnCurrencyCountChanged.On(this, [this](AwardType type, int, int) {
    if (kind && type == kind->type) counter->ChangeTo(Currencies().GetResourceCount(*kind));
  });
  items = Held().OnItemCountChanged.On(this, [this](int itemId, int count, int) {
    // Stickers carry ids as well, so the kind has to be an item before its id is compared. The
    // event brings the new count along, which saves asking for it.
    if (kind && kind->IsItem() && itemId == kind->id) counter->ChangeTo(count);
  });
}

void ResourceCounter::OnDisable() {
  // A disabled counter doesn't roll; OnEnable subscribes again.
  currencies.End();
  items.End();
}

void ResourceCounter::OnPlusClick() {
  // A click for another kind, or for none, opens nothing and is reported.
  if (kind && kind->type == AwardType::cash) Bank::OpenWindowOnTop();
  else Report::Error("Unsupported resource type " + (kind ? kind->ToString() : "none"));
}
