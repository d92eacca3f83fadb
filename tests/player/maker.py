"""How he has things made, in factories and workshops."""
import collections

from player.shop import CRAFTS, PRODUCTS, RECIPES, THINGS, goods_in, items_of

ABSENCE = 6 * 3600  # seconds, about, from one visit to the next


def makes(recipe):
    return int(recipe.findtext('production/itemId'))


class Maker:
    lacking, promised, goods, host = {}, set(), 200, 0  # `host` is whose window is open
    leaves = float('inf')  # when

    def stock(self):
        return collections.Counter({int(id): count for id, count in self.purse['items'].items()})

    def on_benches(self):
        return collections.Counter(makes(CRAFTS[recipe]) for one in self.entities for recipe in one.get('benches', []))

    def find_lacking(self, tasks):
        """What sites and friends wait for and he hasn't, and what that is made of."""
        wanted, stock = collections.Counter(), self.on_benches() + self.stock()
        for one in self.entities:
            if 'step' in one and THINGS[one['entityId']].level <= self.purse['level']: wanted += THINGS[one['entityId']].still_needs(one['step'])
        for task in tasks:
            if task['type'] in ('collect_items', 'olympic_collect_items'): wanted[task['itemId']] += task['target']
        for id in self.asked: wanted += items_of(PRODUCTS[id // 100][id % 100 - 1].findall('incoming/resource'))
        self.goods = 200 + max((int(need.findtext('count')) for one in self.entities if 'step' in one
                                for need in THINGS[one['entityId']].steps.get(int(one['step'].split('/')[0]), []) if need.findtext('type') == 'material'), default=0)
        self.lacking, self.promised, asked = {}, set(), list(wanted.items())  # what is promised may lie ready, and isn't for anything else
        while asked:
            item, count = asked.pop(0)
            self.promised.add(item)
            missing = count - stock[item]
            stock[item] = max(0, -missing)
            if missing <= 0: continue
            self.lacking[item] = self.lacking.get(item, 0) + missing
            recipe = next((one for one in RECIPES if int(one.findtext('production/itemId')) == item and one.find('promotionsId') is None), None)
            if recipe is not None: asked += [(part, missing * n) for part, n in items_of(recipe.findall('items/item')).items()]

    def choose_product(self):
        """The row that brings soonest what is lacking, if he can pay any. Whatever isn't done before he leaves takes until he is back."""
        rows = [(n, row) for n, row in enumerate(PRODUCTS.get(self.host, [])) if int(row.findtext('level')) <= self.purse['level']
                and all(self.has(one) for one in row.findall('incoming/resource'))]
        stock = self.stock()

        def worth(one):
            n, row = one
            brings, time = row.findall('outcoming/resource'), int(row.findtext('time')) + 60
            helps = (sum(min(count, self.lacking.get(item, 0)) / (1 + stock[item]) for item, count in items_of(brings).items()) + 5 * (self.host * 100 + n + 1 in self.asked)
                     + (self.purse['material'] < self.goods) * goods_in(brings) / 20)
            return helps / (time if self.clock() + time < self.leaves else ABSENCE), time

        return max(rows, key=worth, default=(None, None))[0]

    def has(self, resource):
        kind, count = resource.findtext('type'), int(resource.findtext('count'))
        return (self.purse['items'].get(resource.findtext('itemId'), 0) if kind == 'item' else self.purse.get(kind, 0)) >= count

    def use(self, window, tries):
        if window == 'ProductionWindow' and tries < 2:
            row = self.choose_product()
            if row is None: return self.leave() or False
            self.note(f'has {THINGS[self.host].name} make its product {row + 1}')
            return self.tap(f'at 1240 {354 + 65 * min(4, len(PRODUCTS.get(self.host, []))) - 130 * row}')
        if window != 'CraftWindow': return None
        made = 0
        while made < 3 and self.craft(): made += 1
        self.leave()
        return made > 0

    def craft(self):
        """Takes what lies ready on a bench, and has made what is lacking."""
        taken = self.tap('Working/Check')
        self.purse, self.entities = self.show('balances'), self.show('entities')
        recipes = [one for one in RECIPES if int(one.findtext('entityId')) == self.host]
        shown = len(self.show('objects CraftWindow/Content/Panel/List/View/Content/craftitem'))
        if shown < len(recipes): recipes = [one for one in recipes if one.find('promotionsId') is None]
        can = [(n, one) for n, one in enumerate(recipes) if int(one.findtext('level')) <= self.purse['level'] and all(map(self.has, one.findall('items/item')))]
        wanted = [n for n, one in can if makes(one) in self.lacking]
        spare = [n for n, one in can if not items_of(one.findall('items/item')).keys() & self.promised and self.purse['material'] - goods_in(one.findall('items/item')) >= self.goods]
        if not wanted and not spare: return taken
        if wanted and self.purse['cash'] > 30 and self.tap('Waiting/ForSale') and self.tap('text "Pay"'): self.note('buys a bench')
        lying = self.on_benches()
        had = lying + self.stock()
        row = min(wanted or spare, key=lambda n: had[makes(recipes[n])])  # what he has least of, so that no site waits for good
        if row < 3: self.tap(f'at 1240 {635 - 130 * row}')
        else:
            for _ in range(2): self.do('drag at 700 320 at 700 690')  # to the end of the list
            self.do('run 1')
            self.tap(f'at 1240 {362 + 130 * (len(recipes) - 1 - row)}')
        self.purse, self.entities = self.show('balances'), self.show('entities')
        if self.on_benches() == lying: return taken
        item = makes(recipes[row])
        self.lacking[item] = self.lacking.get(item, 0) - 1
        if self.lacking[item] <= 0: del self.lacking[item]
        self.note(f'makes {item}')
        return True
