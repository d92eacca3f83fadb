"""How he finds room, lays out streets, buys and builds."""
from player.shop import GOODS_MAKERS, LAND_PRICES, MAKERS, THINGS

PIECE = 12  # cells along one side of a piece of land
HOME, VALLEY = 'def', 'valley'
SQUARES = {HOME: (49, 85), VALLEY: (30, 30)}
ROAD = 1001
BLOCK = 4  # how deep a house is, at most
SITE = 'stateType:Building'
STEPS = (1, 0), (0, 1), (-1, 0), (0, -1)


def is_street(x, y):
    """His plan of the town: where streets go on some day, nothing else is built."""
    return y % 10 < 2 or x % 24 > 21


def beside(cells, others):
    return any((x + i, y + j) in others for x, y in cells for i, j in STEPS)


class Builder:
    place = HOME
    given = {(HOME, x, y) for x in (3, 4) for y in (6, 7)} | {(VALLEY, 2, 2)}
    land, closed = set(given), set()
    refused = -1, 0  # how much room his city had when the shop refused him a home, and for how many people that was

    def here(self):
        return [one for one in self.entities if one['location'] == self.place]

    def survey(self):
        """The cells of roads, houses and everything else that stands, and those of the wild."""
        roads, houses, taken, wild = set(), set(), set(), set()
        for one in self.here():
            thing = THINGS[one['entityId']]
            cells = thing.cells(one['x'], one['y']) if 'x' in one else set()
            (wild if thing.isWild else taken).update(cells)
            if thing.isRoad: roads |= cells
            elif not thing.isDecor: houses |= cells
        return roads, houses, taken, wild

    def ground(self, pieces=None):
        return {(left * PIECE + i, bottom * PIECE + j) for place, left, bottom in pieces or self.land if place == self.place for i in range(PIECE) for j in range(PIECE)}

    def plot(self, thing):
        """Free ground: beside a road for buildings, beside a house for decor."""
        roads, houses, taken, wild = self.survey()
        ground, square = self.ground() - taken, SQUARES[self.place]
        if self.purse['energy'] < 10: ground -= wild  # clearing it takes some

        def worth(x, y):
            cells = thing.cells(x, y)
            if not cells <= ground or any(is_street(*cell) for cell in cells): return None
            if not beside(cells, houses if thing.isDecor else roads): return None
            return -3 * len(cells & wild) - (abs(x - square[0]) + abs(y - square[1])) / 4 - 20 * (thing.isDecor and beside(cells, roads))

        return max(((value, cell) for cell in ground if (value := worth(*cell)) is not None), default=(0, None))[1]

    def is_open(self, thing):
        hasLand = thing.landEach * (self.count(thing.id) + 1) <= len(self.land)
        return thing.isForSale and thing.level <= self.purse['level'] and 'cash' not in thing.price and hasLand

    def standing(self):
        """What he has, and what that was before."""
        ids = {one['entityId'] for one in self.entities}
        while older := {THINGS[id].madeFrom for id in ids} - ids - {0}: ids |= older
        return ids

    def spare(self, tasks):
        """What is left when he puts aside the price of the dearest thing that somebody waits for."""
        stand = self.standing()
        wanted = [THINGS[task['itemId']] for task in tasks if task['type'] == 'have_building' and task['itemId'] not in stand]
        self.isHomeAwaited = any(thing.people for thing in wanted)
        prices = [thing.price.get('money', 0) for thing in wanted if self.is_open(thing)] + [task['target'] for task in tasks if task['type'] == 'collect_money']
        return self.purse['money'] - max(prices, default=0)

    def take(self, thing, place):
        """Takes something from the shop in hand, with an eye on its place."""
        self.look(*place)
        while self.thank(): self.look(*place)  # what friends say would hide it
        if not self.tap('ShopButton') or not self.tap(thing.page): return self.answer() and False
        if thing.tab: self.tap(thing.tab)
        for _ in range(12):
            if self.tap(f'text "{thing.name}"'): return True
            self.do('drag at 1000 450 at 800 450')
            self.do('run 0.5')
        self.note(f"can't find {thing.name}")
        return self.answer() and False

    def pave(self):
        """Carries a street on to where most can be built that has none yet."""
        road, (roads, _, taken, wild) = THINGS[ROAD], self.survey()
        free, rows = self.ground() - taken, []
        around = lambda cells: {(x + i, y + j) for x, y in cells for i in range(-BLOCK - 1, BLOCK + 1) for j in range(-BLOCK - 1, BLOCK + 1)}
        served = around(roads)
        for x, y in free:
            for i, j in STEPS if x % 2 and y % 2 and is_street(x, y) else ():
                if not road.cells(x - 2 * i, y - 2 * j) <= roads: continue
                row = [(x + 2 * i * n, y + 2 * j * n) for n in range(6)]
                row = row[:next((n for n, cell in enumerate(row) if not is_street(*cell) or not road.cells(*cell) <= free), 6)]
                if len(row) > 1: rows.append((len(around(row) & free - served), row))
        gain, row = max(rows, default=(0, []))
        if gain < 12 or self.purse['money'] < 100 or not self.is_time_for('paving', 10): return False
        way = set().union(*(road.cells(*cell) for cell in row))
        if way & wild: return self.purse['energy'] > 0 and self.visit(lambda one: THINGS[one['entityId']].isWild and (one['x'], one['y']) in way)
        if not self.take(road, row[1]): return False
        self.tap('cell {} {}'.format(*row[0]), 1)
        self.tap('Buttons/Ok', 1)
        self.do('drag cell {} {} cell {} {}'.format(*row[0], *row[-1]))
        self.note('builds a road from {} {} to {} {}'.format(*row[0], *row[-1]))
        return self.tap('Buttons/Ok') or self.tap('Buttons/Cancel') and False

    def can_spare(self, thing):
        """Some gems and goods he keeps for benches and sites."""
        keeps = {'cash': 30, 'material': 2 * self.goods}
        return all(self.purse[kind] - count >= keeps.get(kind, 0) for kind, count in thing.price.items())

    def buy(self, id, count=1):
        thing = THINGS[id]
        if not thing.isForSale or thing.level > self.purse['level'] or self.is_refused(thing) or not self.can_spare(thing) or not self.is_time_for(thing.name): return False
        if not (place := self.plot(thing)):
            self.note(f'finds no room for {thing.name}')
            return not thing.isDecor and (self.pave() or self.buy_land())
        if not self.take(thing, place): return False
        bought = 0
        while bought < count and (place := self.plot(thing)) and self.tap(f'cell {place[0]} {place[1]}', 1) and self.tap('Buttons/Ok'):
            if thing.isRow: count = self.tap('Buttons/Ok')  # it ends where it has begun
            if 'cash' in thing.price: self.tap('text "Pay"')
            self.answer()
            self.entities = self.show('entities')
            bought += 1
        self.answer()
        self.tap('Buttons/Cancel', 1)  # the next tree is in his hand already
        self.note(f'buys {bought} {thing.name}')
        if thing.people and not bought: self.refused = self.room(), thing.people
        if bought: self.later.pop(thing.name)
        else: self.later[thing.name] = self.clock() + 600  # the shop has said what it takes, people for instance
        return bought > 0

    def can_buy_land(self):
        """One row of prices holds for the city and the valley."""
        bought = len(self.land - self.given)
        return bought < len(LAND_PRICES) and LAND_PRICES[bought][0] <= self.purse['level'] and LAND_PRICES[bought][1] <= self.purse['money']

    def buy_land(self):
        if not self.can_buy_land() or not self.is_time_for(f'land in {self.place}'): return False
        roads, square = self.survey()[0], SQUARES[self.place]
        near = {(self.place, x + i, y + j) for place, x, y in self.land if place == self.place for i, j in STEPS} - self.land - self.closed
        far = lambda piece: sum(abs(one * PIECE + PIECE // 2 - middle) for one, middle in zip(piece[1:], square))
        for piece in sorted(near, key=lambda piece: (not beside(self.ground({piece}), roads), far(piece))):
            x, y = (one * PIECE + PIECE // 2 for one in piece[1:])
            self.look(x, y)
            self.tap(f'cell {x} {y}', 1)
            if 'This land is for sale' in self.show('texts') and self.tap('text "Buy"') and 'NotEnoughWindow' not in self.show('windows'):
                self.land.add(piece)
                self.later.pop(f'land in {self.place}')
                self.note(f'buys land in {self.place}')
                self.look(*square)
                return True
            self.closed.add(piece)
            self.answer()
        self.closed.clear()  # something may have stood before it; he looks again another time
        self.later[f'land in {self.place}'] = self.clock() + 1800
        return False

    def count(self, id):
        return sum(one['entityId'] == id for one in self.entities)

    def buy_more(self, money, homes=False):
        """What he has already, up to three of a kind, and any number of homes that a story asks for or that cost him little. A home that somebody
        waits for shall find room for its people."""
        most = lambda thing: 3 if not thing.people else 99 if homes or 4 * thing.price['money'] < money else 5
        more = [thing for thing in THINGS.values() if (thing.people and not self.isHomeAwaited or not homes and thing.isWorkplace) and self.is_open(thing)
                and not thing.isUnique and thing.price['money'] <= money and self.count(thing.id) < min(thing.limit, most(thing))]
        return any(self.buy(thing.id) for thing in sorted(more, key=lambda thing: -thing.price['money']))

    def room(self):
        """For how many people his city services are enough."""
        return sum(THINGS[one['entityId']].room for one in self.entities if 'step' not in one)

    def is_refused(self, home):
        """As long as nothing new lets people in, the shop won't sell it."""
        room, people = self.refused
        return home.people >= people and room == self.room() and home.people > 0

    def buy_room(self, money):
        """Another city service, when the shop has no home for him any more and none is being built."""
        if self.refused[0] < self.room() or any('step' in one and THINGS[one['entityId']].room for one in self.entities): return False
        services = [thing for thing in THINGS.values() if thing.room and not thing.isUnique and self.is_open(thing) and thing.price['money'] <= money]
        return any(self.buy(thing.id) for thing in services)

    def buy_maker(self, money):
        """A second one of what makes too little."""
        makers = {MAKERS[item] for item, missing in self.lacking.items() if missing > 3 and item in MAKERS}
        if self.purse['material'] < self.goods - 100: makers |= GOODS_MAKERS
        return any(self.count(id) == 1 and not THINGS[id].isUnique and THINGS[id].price.get('money', 1e9) <= money and self.buy(id) for id in makers)

    def treat_himself(self, money):
        """One of everything pretty that costs gems or goods, or few of his coins."""
        treats = [thing for thing in THINGS.values() if thing.isDecor and not thing.isRoad and thing.price.get('money', 0) <= money / 2 and not self.count(thing.id)]
        return any(self.buy(thing.id) for thing in treats)

    def buy_news(self, money):
        """One of everything."""
        stand = self.standing()
        news = [thing for id, thing in THINGS.items() if id not in stand and not thing.isDecor and self.is_open(thing) and thing.price['money'] <= money]
        return any(self.buy(thing.id) for thing in news)
