#pragma once
#include <vector>

// Walks once through alternatives, such as mirror addresses, beginning with the one that served last time:
//
//   EnumerableCycler urls(mirrors, lastGood);
//   for (auto& url : urls) if (Try(url)) break;
//   lastGood = urls.CurrentIndex();
template <class T>
class EnumerableCycler {
 public:
  EnumerableCycler(std::vector<T> host, size_t startIdx) : host(std::move(host)), startIdx(startIdx), idx(startIdx) {}

  size_t CurrentIndex() const { return idx; }  // of the element in hand; after a whole round where it began

  class Iterator {
   public:
    const T& operator*() const { return cycler->host[cycler->idx]; }
    Iterator& operator++() {
      cycler->idx = cycler->IndexOf(++step);
      return *this;
    }
    bool operator!=(const Iterator& other) const { return step != other.step; }

   private:
    friend EnumerableCycler;
    Iterator(EnumerableCycler* cycler, size_t step) : cycler(cycler), step(step) {}
    EnumerableCycler* cycler;
    size_t step;
  };

  Iterator begin() {
    idx = IndexOf(0);
    return {this, 0};
  }
  Iterator end() { return {this, host.size()}; }

 private:
  size_t IndexOf(size_t step) const { return startIdx < host.size() ? (startIdx + step) % host.size() : step; }

  std::vector<T> host;
  size_t startIdx;
  size_t idx;
};
