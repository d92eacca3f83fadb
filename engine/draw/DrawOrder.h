#pragma once
#include "engine/draw/Drawable.h"

// Everything that is drawn in one space, back to front. It stays sorted: a frame takes up only what has changed, and finds
// what is in view by one look at each area.
class DrawOrder {
 public:
  static DrawOrder& Of(Drawable::Space space);

  void Draw(DrawList& list);  // what lies in the list's view

  size_t Size() const { return entries.size(); }

 private:
  friend Drawable;

  struct Entry {
    uint64_t key;  // layer, order and queue
    uint64_t number;
    float left, bottom, right, top;
    Drawable* drawable;

    bool operator<(const Entry& other) const { return key != other.key ? key < other.key : number < other.number; }
  };

  static uint64_t KeyOf(const Drawable& drawable);
  Entry& Find(const Drawable& drawable);
  void Remove(Drawable& drawable);
  void TakeUpChanges();
  static void Measure(Entry& entry);

  std::vector<Entry> entries, incoming;
  std::vector<Drawable*> changed;
  bool hasGaps = false;
};
