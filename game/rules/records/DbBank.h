/*
 * Models purchase rates as nested records that mirror the nesting of the config: cash holds rates,
 * rates hold groups, and a group holds its rate entries. Each level's Describe hands its children
 * to the visitor, so the path to one offer is cash, rates, group, rate. The two platform types
 * inherit that whole shape and differ in the file they name.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbBank {
  struct DbCash {
    struct DbRates {
      struct DbGroup {
        struct DbRate {
          int id = 0;
          std::string iapName;
          std::string iap;
          int basePack = 0;
          int discount = 0;
          std::string icon;
          std::string info;

          template <class Fields>
          void Describe(Fields& f) {
            f("id", id, Attribute);
            f("IAP_NAME", iapName);
            f("IAP", iap);
            f("basePack", basePack);
            f("discount", discount);
            f("icon", icon);
            f("info", info);
          }
        };

        std::string id;
        int comfortPayment = 0;
        std::vector<DbRate> rates;

        template <class Fields>
        void Describe(Fields& f) {
          f("id", id, Attribute);
          f("comfortPayment", comfortPayment);
          f("rate", rates, Repeated);
        }
      };

      std::vector<DbGroup> groups;

      template <class Fields>
      void Describe(Fields& f) {
        f("group", groups, Repeated);
      }
    };

    DbRates rates;

    template <class Fields>
    void Describe(Fields& f) {
      f("rates", rates);
    }
  };

  DbCash cash;

  template <class Fields>
  void Describe(Fields& f) {
    f("cash", cash);
  }
};

/* Adds no fields, so Describe is inherited; DbBank itself has no configFile and gets its source
   through a derived type. */
struct DbBankAndroid : DbBank {
  static constexpr ConfigFile configFile{"bank_google_play.xml", "billing"};
};

struct DbBankIos : DbBank {
  static constexpr ConfigFile configFile{"bank_ios.xml", "billing"};
};
