#pragma once

// The formulas that game and server must round alike: 32-bit floats, in the order written.
struct Prices {
  static int ExchangePack(int basePack, int discount);  // coins or goods in a package, with its discount in percent on top
  static int BankPack(int basePack, int discount);      // the same for what real money buys: a multiple of 5
  static int OnSale(int price, float share);            // of which only that share is to pay
  static int OfTask(float unitPrice, int missing);      // for not having to get that many more

  struct Exchange {
    int cash;       // what that many units cost,
    int fullAward;  // and how many units that much cash really buys
  };
  static Exchange CurrencyPrice(int number, int packageCash, int finalPack);
};
