"""What the shop and the workshops say about the things in the game."""
import collections, glob, json
import xml.etree.ElementTree as Tree

from player.hands import ROOT


def table(name):
    files = [f'{ROOT}/content/tables/{name}.xml', *sorted(glob.glob(f'{ROOT}/content/tables/*/{name}.xml'))]
    return {int(item.get('id')): item for file in files for item in Tree.parse(file).getroot().findall('item')}


def items_of(resources):
    return collections.Counter({int(one.findtext('itemId')): int(one.findtext('count')) for one in resources if one.findtext('itemId')})


def goods_in(resources):
    return sum(int(one.findtext('count')) for one in resources if one.findtext('type') == 'material')


class Thing:
    names = {key: name for file in glob.glob(f'{ROOT}/content/texts/English/*.json') for key, name in json.load(open(file)).items()}

    def __init__(self, id, row, kind):
        self.id, self.isDecor = id, kind == 'DECOR'
        self.name = self.names.get(f'#{kind}_{id}') or self.names.get(f'#ROAD_{id}') or row.findtext('alias')
        self.size = int(row.findtext('width') or 1), int(row.findtext('height') or 1)
        self.page, self.level = row.findtext('shopPage') or 'mapobjects', int(row.findtext('level') or 1)
        self.tab = next((tag.get('id') for tag in row.findall('tags/tag')), None) if self.isDecor else None
        self.isWild, self.isRoad, self.isGhost = (row.findtext('subtype') == what for what in ('obstacle', 'road', 'shootable'))
        self.isRow = row.find('smartConnectionId') is not None
        self.isClearable = row.find('destroyPrice') is not None and not self.isGhost
        self.price = {price.findtext('type'): int(price.findtext('count')) for price in row.findall('price/resource')}
        self.madeFrom = int(row.findtext('upgradesFrom') or 0)
        self.people, self.room = int(row.findtext('populationInc') or 0), int(row.findtext('maxPopulationInc') or 0)
        self.rent = sum(int(one.findtext('count')) for one in row.findall('productionItems/resource') if one.findtext('type') == 'money')
        self.isUnique = row.findtext('unique') == 'true'
        self.limit = int(row.findtext('buildingCountLimit') or 99)
        self.landEach = int(row.findtext('needExpansionsPerHouse') or 0)
        self.isFactory = row.findtext('buildingType') == 'factory'
        self.isWorkplace = self.isFactory or row.findtext('buildingType') == 'business'
        self.isForSale = bool(self.price) and row.findtext('shopViewMobile') != 'hidden'
        self.errands = {int(step.get('id')): int(step.findtext('quest')) for step in row.findall('needStepResources/step') if step.find('quest') is not None}
        self.steps = {int(step.get('id')): step.findall('resources/resource') for step in row.findall('needStepResources/step')}

    def cells(self, x, y):
        left, bottom = x - self.size[0] // 2, y - self.size[1] // 2
        return {(left + i, bottom + j) for i in range(self.size[0]) for j in range(self.size[1])}

    def still_needs(self, now):
        """What a site has yet to get, from its step "2/4" on."""
        return sum((items_of(needs) for step, needs in self.steps.items() if step >= int(now.split('/')[0])), collections.Counter())


THINGS = {id: Thing(id, row, kind) for kind, name in (('BUILDING', 'mapobjects'), ('DECOR', 'decor'), ('BUILDING', 'buildings')) for id, row in table(name).items()}
PRODUCTS = {id: made.findall('productions/production') for id, made in table('productions').items()}
MAKERS = {item: id for id, rows in reversed(PRODUCTS.items()) for row in rows for item in items_of(row.findall('outcoming/resource'))}
GOODS_MAKERS = {id for id, rows in PRODUCTS.items() if any(goods_in(row.findall('outcoming/resource')) > 100 for row in rows)}
CRAFTS = table('craft')
RECIPES = [row for row in CRAFTS.values() if row.find('dateStart') is None]
PASSING = {item for file in glob.glob(f'{ROOT}/content/promotions/*.json') for item in json.load(open(file)).get('usedItemIds', [])}  # they go with their promotion
LAND_PRICES = sorted((int(one.findtext('level')), int(one.findtext('money'))) for one in Tree.parse(f'{ROOT}/content/tables/expansions.xml').iter('expansion'))
