#pragma once
#include "game/config/Loader.h"
#include "game/rules/Producer.h"

// The base of all table handlers: the records as the file has them, and what a derived handler makes of them.
//
//   class LevelsDB : public ConfigDbHandler<DbLevels> {
//    protected:
//     void DbInitialized() override;  // once, right after the file has been read
//   };
template <class T>
class ConfigDbHandler : public IDbHandler {
 public:
  T db;

  void LoadViaLoader(Loader& loader) override {
    db = Producer::DbByContent<T>(loader.LoadContent(std::string(T::configFile.name)));
    DbInitialized();
  }
  std::string_view FileName() const override { return T::configFile.name; }
  Json ToJson() const override { return Producer::ToJson(db); }

 protected:
  virtual void DbInitialized() {}
};
