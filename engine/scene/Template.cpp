/*
 * Turns a template's JSON into a tree of objects and keeps finished trees by name. Expansion first
 * replaces each "from" by the JSON it names, with Changes merged over it, so that the later steps
 * see one plain tree. Load then walks it three times: Build makes the objects and components,
 * ReadFields fills them in, and Check looks for what components can't do without. This order is
 * needed because a field may refer to an object anywhere in the tree, and Check uses the calls
 * noted while fields were read. Templates::Find may be entered again in the middle, from a field
 * that links to another template.
 */
#include "engine/scene/Template.h"

#include "engine/base/Suggest.h"

namespace {

const Json::Object& AsObject(const Json& json, const Path& path) {
  auto* object = json.As<Json::Object>();
  if (!object) path.Refuse("expected an object");
  return *object;
}

// A missing key and a value that isn't text both give "", which callers take as not given.
std::string TextIn(const Json& json, std::string_view key) {
  auto* object = json.As<Json::Object>();
  auto* value = object ? object->Find(key) : nullptr;
  auto* text = value ? value->As<std::string>() : nullptr;
  return text ? *text : "";
}

// What a template changes in the one it comes from.
class Changes {
 public:
  static void Apply(Json& base, const Json& changes, const Path& path) {
    // The base is an object here: Expand lets nothing else through, and ApplyChildren matches only
    // children that have a name.
    auto& object = *base.As<Json::Object>();
    for (auto& [key, value] : AsObject(changes, path)) {
      Path here{&path, key};
      if (key == "children") ApplyChildren(object[key], value, here);
      else if (key == "components") ApplyComponents(object[key], value, here);
      else ApplyField(object[key], value);
    }
  }

 private:
  static void ApplyField(Json& base, const Json& value) {
    auto* fields = base.As<Json::Object>();
    auto* changes = value.As<Json::Object>();
    // Only two objects are merged; a list, like a number, is replaced as a whole. Over {"x": 1,
    // "y": 2} the change {"x": 5} gives x 5 and y 2, while [7] over [1, 2] leaves just [7].
    if (!fields || !changes) {
      base = value;
      return;
    }
    for (auto& [key, change] : *changes) ApplyField((*fields)[key], change);
  }

  static void ApplyComponents(Json& base, const Json& changes, const Path& path) {
    if (base.IsNull()) base = Json::Object();
    if (!base.As<Json::Object>()) path.Refuse("expected an object");
    auto& components = *base.As<Json::Object>();
    for (auto& [name, fields] : AsObject(changes, path)) {
      // A component that the base lacks starts as null, so ApplyField takes the fields over as
      // they are.
      if (!fields.IsNull()) ApplyField(components[name], fields);
      else if (components.Find(name)) components.Remove(name);
      else Path{&path, name}.Refuse("there is none to remove");
    }
  }

  static void ApplyChildren(Json& base, const Json& changes, const Path& path) {
    if (base.IsNull()) base = Json::Array();
    auto* list = base.As<Json::Array>();
    auto* others = changes.As<Json::Array>();
    if (!list || !others) path.Refuse("expected a list");
    auto& children = *list;
    for (auto& other : *others) {
      std::string name = TextIn(other, "name");
      Path here{&path, name};
      // A child without a name matches nothing: it is added as a new one, and "remove" on it is
      // refused.
      auto same = Find(children, name);
      bool removes = other.As<Json::Object>() && other.As<Json::Object>()->Find("remove");
      if (same == children.end() && removes) here.Refuse("there is none to remove");
      if (removes) children.erase(same);
      else if (same != children.end()) Apply(*same, other, here);
      else Insert(children, other, here);
    }
  }

  static void Insert(Json::Array& children, Json child, const Path& path) {
    std::string before = TextIn(child, "before");
    auto place = Find(children, before);
    if (!before.empty() && place == children.end()) path.Refuse("there is no \"" + before + "\" to stand before");
    // The key has done its work, and Build would refuse it as unknown.
    if (auto* object = child.As<Json::Object>()) object->Remove("before");
    children.insert(place, std::move(child));
  }

  static Json::Array::iterator Find(Json::Array& children, const std::string& name) {
    if (name.empty()) return children.end();
    return std::ranges::find_if(children, [&](auto& child) { return TextIn(child, "name") == name; });
  }
};

// The whole JSON of a template, with all that it takes over from others.
class Expansion {
 public:
  explicit Expansion(const TemplateLoader::Source& source) : source(source) {}

  Json Of(const std::string& name, const Path* from = nullptr) {
    // The list holds the chain of templates being expanded, not all that were ever seen, so two
    // children may use the same part. The outermost call finds it empty, so `from` isn't null
    // here.
    if (std::ranges::find(open, name) != open.end()) from->Refuse("the templates build on each other in a circle");
    auto json = source(name);
    if (!json && from) from->Refuse("there is no template \"" + name + "\"");
    if (!json) throw DataError(name, "there is no such template");
    open.push_back(name);
    Json expanded = Expand(std::move(*json), Path{nullptr, name});
    open.pop_back();
    return expanded;
  }

 private:
  Json Expand(Json json, const Path& path) {
    auto* object = json.As<Json::Object>();
    if (!object) path.Refuse("expected an object");
    // Children are expanded before the object's own "from", so that Changes merges and inserts
    // finished children.
    if (object->Find("children")) {
      if (auto* children = (*object)["children"].As<Json::Array>()) {
        for (size_t i = 0; i < children->size(); ++i) {
          auto& child = (*children)[i];
          std::string name = TextIn(child, "name");
          child = Expand(std::move(child), Path{&path, name, i});
        }
      }
    }
    std::string from = TextIn(json, "from");
    if (from.empty()) return json;
    // Otherwise Apply would write the key into the base, and Build would refuse it.
    object->Remove("from");
    Path here{&path, "from"};
    // For {"name": "Close", "from": "Parts/Button"} the base is the whole button, and Apply then
    // sets its name to "Close".
    Json base = Of(from, &here);
    Changes::Apply(base, json, path);
    return base;
  }

  const TemplateLoader::Source& source;
  std::vector<std::string> open;
};

template <class Call>
void ForEachChild(const Json::Object& json, const Path& path, Call call) {
  auto* children = json.Find("children");
  if (!children) return;
  auto* array = children->As<Json::Array>();
  if (!array) Path{&path, "children"}.Refuse("expected a list");
  for (size_t i = 0; i < array->size(); ++i) {
    std::string name = TextIn((*array)[i], "name");
    Path here{&path, name, i};
    call(i, AsObject((*array)[i], here), here);
  }
}

std::vector<std::string_view> KnownComponents() {
  std::vector<std::string_view> names;
  for (auto& [name, kind] : ComponentClass::all) names.push_back(name);
  return names;
}

}  // namespace

std::unique_ptr<SceneObject> TemplateLoader::Load(const std::string& name, const Source& source) {
  struct Outer {  // a field may load another template
    SceneObject* object = std::exchange(current, nullptr);
    std::set<std::pair<const Component*, std::string>> noted = std::exchange(calls, {});
    // A destructor puts both back, so it also happens when the inner load throws.
    ~Outer() {
      current = object;
      calls = std::move(noted);
    }
  } outer;
  Json json = Expansion(source).Of(name);
  Path path{nullptr, name, 0, true};
  // "Parts/Window" gives "Window"; without a slash, npos + 1 is 0 and the whole name stays. A
  // "name" in the JSON replaces it in Build.
  auto object = std::make_unique<SceneObject>(name.substr(name.rfind('/') + 1));
  Build(*object, AsObject(json, path), path);
  ReadFields(*object, AsObject(json, path), path);
  Check(*object, path);
  return object;
}

void TemplateLoader::Build(SceneObject& object, const Json::Object& json, const Path& path) {
  constexpr std::string_view known[] = {"name", "active", "transform", "components", "children"};
  for (auto& [key, value] : json) {
    if (std::ranges::find(known, key) == std::end(known)) Path{&path, key}.Refuse("is unknown" + Suggest(key, {known, std::end(known)}));
  }
  if (auto* name = json.Find("name")) ReadJson(*name, object.name, Path{&path, "name"});
  if (auto* active = json.Find("active")) ReadJson(*active, object.isActive, Path{&path, "active"});
  if (auto* place = json.Find("transform")) ReadJson(*place, object.transform, Path{&path, "transform"});
  if (auto* components = json.Find("components")) {
    for (auto& [name, fields] : AsObject(*components, Path{&path, "components"})) {
      // "Image#2" is a second one of its kind.
      auto kind = ComponentClass::all.find(name.substr(0, name.find('#')));
      if (kind == ComponentClass::all.end()) Path{&path, name}.Refuse("there is no such component" + Suggest(name, KnownComponents()));
      // The order counts: ReadFields finds each component again by its place in the same JSON, not
      // by its name.
      object.Attach(*kind->second);
    }
  }
  ForEachChild(json, path, [&](size_t, const Json::Object& child, const Path& here) {
    auto& added = *object.children.emplace_back(std::make_unique<SceneObject>(""));
    added.parent = &object;
    Build(added, child, here);
  });
}

SceneObject* TemplateLoader::Find(std::string_view path) {
  SceneObject* from = current;
  // The path must fit as a whole at one level: a Panel without a Close doesn't end the search for
  // "Panel/Close", which goes on further up. An empty path skips the loop and needs `current` to
  // be set.
  while (!path.empty() && from) {
    if (auto* found = from->Child(path)) return found;
    from = from->Parent();
  }
  if (!path.empty()) return nullptr;
  while (from->Parent()) from = from->Parent();
  return from;
}

void TemplateLoader::ReadFields(SceneObject& object, const Json::Object& json, const Path& path) {
  if (auto* components = json.Find("components")) {
    size_t i = 0;
    for (auto& [name, given] : *components->As<Json::Object>()) {
      Path here{&path, name};
      auto& component = *object.components[i++];
      // A copy, so that "enabled" can be taken out before the component's own read gets the rest.
      Json fields = AsObject(given, here);
      if (auto* enabled = fields.As<Json::Object>()->Find("enabled")) {
        ReadJson(*enabled, component.isEnabled, Path{&here, "enabled"});
        fields.As<Json::Object>()->Remove("enabled");
      }
      current = &object;
      component.kind->read(component, fields, here);
    }
  }
  ForEachChild(json, path, [&](size_t i, const Json::Object& child, const Path& here) { ReadFields(*object.children[i], child, here); });
}

void TemplateLoader::Check(SceneObject& object, const Path& path) {
  for (auto& component : object.components) {
    Path here{&path, component->kind->name};
    // What the base classes need counts too. The noted calls are those of this Load alone, so a
    // call in another template doesn't fulfil a need here.
    for (auto* kind = component->kind; kind; kind = kind->base) {
      for (auto& child : kind->neededChildren) {
        if (!object.Child(child)) here.Refuse("needs a child \"" + child + "\"" + NamesBelow(&object));
      }
      for (auto& operation : kind->neededCalls) {
        if (!calls.contains({component.get(), operation})) here.Refuse("nothing in the template calls its \"" + operation + "\"");
      }
    }
  }
  for (auto& child : object.children) Check(*child, Path{&path, child->name, size_t(&child - object.children.data())});
}

std::shared_ptr<const SceneObject> Templates::Find(const std::string& name) {
  auto found = known.find(name);
  // The map holds weak pointers: after ReleaseUnused a tree lives on only if somebody else has it,
  // and one that is gone is read anew.
  if (auto tree = found == known.end() ? nullptr : found->second.lock()) return tree;
  auto json = source ? source(name) : std::nullopt;
  if (!json) return nullptr;
  // A template becomes known only once it is loaded, so a link back to one in work arrives here: A
  // links to B, B links to A, and the second A is found in the list.
  if (std::ranges::find(loading, name) != loading.end()) throw DataError(name, "the templates link to each other in a circle");

  struct Loading {
    explicit Loading(const std::string& name) { loading.push_back(name); }
    ~Loading() { loading.pop_back(); }
  } underway(name);
  // Hands over the JSON fetched above instead of asking the source twice. It is wanted just once,
  // as Expansion stops a circle before it asks again.
  auto read = [&](const std::string& wanted) { return wanted == name ? std::exchange(json, {}) : source(wanted); };
  // If Load throws, nothing is remembered under this name and the next Find tries again.
  kept.push_back(TemplateLoader::Load(name, read));
  known[name] = kept.back();
  return kept.back();
}

std::shared_ptr<const SceneObject> Templates::Get(const std::string& name) {
  if (auto found = Find(name)) return found;
  throw DataError(name, "there is no such template");
}

void ReadOwnJson(const Json& json, TemplateLink& link, const Path& path) {
  auto* name = json.As<std::string>();
  if (!name) path.Refuse("expected the name of a template");
  // An empty name is a link to nothing, not an error. Find may load the other template right here,
  // in the middle of this one.
  link.tree = name->empty() ? nullptr : Templates::Find(*name);
  if (!link.tree && !name->empty()) path.Refuse("there is no template \"" + *name + "\"");
}

std::string NamesBelow(const SceneObject* object) {
  std::vector<std::string_view> names;
  for (auto& child : object->Children()) names.push_back(child->name);
  return Suggest("", names);
}
