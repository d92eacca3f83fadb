"""Somebody sensible, who has never seen the game."""
from player.builder import HOME, SITE, SQUARES, Builder
from player.company import Company
from player.explorer import Explorer
from player.hands import Hands
from player.maker import Maker
from player.shop import MAKERS, THINGS

FLOWER_BED = 1022
HIGH_RENT = 800  # more than any shop of the first days takes
QUEUE = 'stateType:ProductionQueue'  # a workshop at work
FIRST_STEPS = """
text "Let's begin" | entity 1 | entity 1 | ShopButton | administrative | text "300" | Buttons/Ok | entity 958 | text "Show me" | entity 930 | entity 942
entity 957 | entity 923 | entity 902 | QuestCompleteWindow/Content/Build | LevelUpWindow/Content/Ok | QuestButton | text "Show me" | entity 2 | entity 2
entity 2 | text "Free" | entity 2 | QuestButton | text "Hand over" | QuestCompleteWindow/Content/Ok | Content/Pig | Content/Pig | Content/Pig | TutorialGiftWindow/Content/Ok"""


class Newcomer(Builder, Maker, Company, Explorer, Hands):
    visits, hidden = 0, set()

    def __init__(self, folder, past=''):
        super().__init__(folder, past)
        self.idle, self.isDripping = 0, False

    def learn(self, each=lambda: None):
        """Ada's first steps."""
        for step in FIRST_STEPS.replace('\n', '|').split('|'):
            if not step.strip(): continue
            self.do('wait idle')
            for _ in range(20):
                if self.tap(step.strip()): break
                self.do('run 1')
            else: self.note(f'stuck at {step}')
            each()
        self.do('run 5')
        self.do('zoom 0.7')

    def act(self):
        """True if there was something to do."""
        self.check_session()
        self.answer()
        self.purse, self.entities, self.place = self.show('balances'), self.show('entities'), self.show('status')['location']
        if self.place not in SQUARES or self.place != HOME and self.clock() > self.homeward: return self.go_to(HOME)
        if self.deed(): return True
        self.do('run 3')
        self.idle += 3
        return False

    def deed(self):
        state = lambda one: one.get('state', '')
        quests = self.show('quests')
        tasks = [task for quest in quests for task in quest['tasks'] if not task.get('finished')]
        self.asked = {task['itemId'] for task in tasks if task['type'] in ('make_production', 'start_production')}
        self.errands = {quest['id'] for quest in quests}
        self.find_lacking(tasks)
        energy, spare = self.purse['energy'], self.spare(tasks)
        return (self.visit(lambda one: 'Disastering' in state(one))
                or energy > 0 and self.visit(lambda one: SITE in state(one) and self.is_ready(one))
                or any(self.follow(task) for task in tasks)
                or energy > 10 and self.visit(lambda one: 'Loot' in state(one) and self.is_urgent(THINGS[one['entityId']]))
                or self.visit(lambda one: state(one) == 'Waiting' or QUEUE in state(one))
                or self.place == HOME and (energy < 5 or self.is_time_for('pastime', 90)) and self.pastime()
                or self.is_time_for('shopping', 45) and self.spend(spare)
                or self.begin_story()
                or energy > 0 and self.collect()
                or self.find_energy()
                or self.place != HOME and self.go_to(HOME))

    def is_urgent(self, thing):
        """What sites and friends wait for, and rents that outweigh a shop."""
        makers = {*map(MAKERS.get, self.lacking), *(product // 100 for product in self.asked)}
        return thing.isFactory and self.lacking or thing.id in makers or thing.rent >= HIGH_RENT

    def spend(self, money):
        return self.buy_maker(self.purse['money'] / 2) or self.buy_news(money) or self.buy_room(money) or self.buy_more(money / 2) or self.treat_himself(0) or money > 2000 and self.buy_land() or self.treat_himself(money)

    def collect(self):
        """Whoever has but the energy that drips in is waiting, though he taps."""
        self.isDripping = self.purse['energy'] < 3
        return self.visit(lambda one: 'Loot' in one.get('state', ''))

    def is_ready(self, site):
        """He has what it takes, and the builders aren't busy."""
        thing, step = THINGS[site['entityId']], int(site['step'].split('/')[0])
        return ('active:true' not in site['state'] and thing.level <= self.purse['level'] and thing.errands.get(step) not in self.errands
                and all(map(self.has, thing.steps.get(step, []))))

    def visit(self, wanted):
        """Taps the best of them: shops and factories, then the highest rent. What is of no use just now he leaves for a while."""
        rent = lambda one: THINGS[one['entityId']].rent
        for one in sorted(filter(wanted, self.here()), key=lambda one: -(rent(one) or 1e9)):
            id, thing = one['sceneId'], THINGS[one['entityId']]
            if 'x' not in one or not self.is_time_for(id, 2): continue
            corner, sign = f'cell {one["x"] - thing.size[0] // 2} {one["y"] - thing.size[1] // 2}', f'at 800 {420 + 40 * thing.size[0]}'
            target = f'entity {id}' if 'step' not in one else sign if id in self.hidden else corner
            self.host = one['entityId']
            if id in self.hidden or not self.tap(target):
                self.look(one['x'], one['y'])
                if not self.tap(target): continue
            for price in 'removeobstacleprice', 'chargetooltip':  # the first tap has only shown it
                if self.sees(f'ActionTooltips/{price}'): self.tap(f'ActionTooltips/{price}') or self.tap(target)
            had, isUseful = self.purse, self.answer()
            after = next((it for it in self.show('entities') if it['sceneId'] == id), {})
            self.purse = self.show('balances')
            hasChanged = any(after.get(it) != one.get(it) for it in ('state', 'step'))
            if 'step' in one and not hasChanged: self.hidden ^= {id}  # what stands in front was tapped; a sign hangs over that
            hasChanged |= 'step' not in one and any(had[it] != self.purse[it] for it in ('money', 'material', 'energy', 'experience', 'items'))
            if not isUseful or not hasChanged:
                self.later[id] = self.clock() + (1800 if thing.isWild else 120 if QUEUE in one.get('state', '') or not isUseful else 45)  # a house may hide what is wild
                self.note(f'{thing.name} has to wait')
                continue
            if QUEUE in after.get('state', ''): self.later[id] = self.clock() + 60
            return True
        return False

    # what friends ask for
    def look_through_journal(self, button):
        """Until a story has that button."""
        if not self.tap('QuestButton'): return False
        for _ in range(4):
            for height in (633, 500, 367, 234):
                if self.tap(f'text "{button}"'): return self.answer() or True
                self.tap(f'at 295 {height}', 1)
            self.do('drag at 295 250 at 295 650')
            self.do('run 1')
        return self.answer() and False

    def begin_story(self):
        return self.is_time_for('stories', 900) and self.look_through_journal('Start')

    def switch_music(self):
        """Off and on again."""
        done = (self.is_time_for('music') and self.tap('LeftPanel/Setting') and self.tap('Tabs/Settings')
                and self.tap('Switches/Music/Switch') and self.tap('Switches/Music/Switch'))
        return self.answer() and done

    def follow(self, task):
        """What a task asks for; False if there is nothing to do about it right now."""
        kind, id, missing = task['type'], task['itemId'], task['target'] - task['count']
        if task.get('ready'): return self.look_through_journal('Hand over')
        if kind in ('have_building', 'build_building'):
            isSite = lambda one: one['entityId'] == id and SITE in one.get('state', '')
            if any(map(isSite, self.entities)): return self.visit(lambda one: isSite(one) and self.is_ready(one))
            return self.buy(id) or THINGS[id].people > 0 and self.buy_room(self.purse['money'])
        if kind == 'upgrade_building':
            return self.visit(lambda one: one['entityId'] == id and SITE in one['state'] or one['entityId'] == THINGS[id].madeFrom and 'Timer' in one['state'])
        if kind in ('have_decoration', 'build_decoration', 'have_entity'): return self.buy(id, missing)
        if kind in ('collect_items', 'make_production', 'fill_shop'):
            maker = MAKERS.get(id, 0) if kind == 'collect_items' else id if kind == 'fill_shop' else id // 100
            return maker in THINGS and all(one['entityId'] != maker for one in self.entities) and self.buy(maker)
        if kind == 'make_population': return self.buy_more(self.purse['money'], homes=True) or self.buy_room(self.purse['money'])
        if kind == 'clear_junk_mob':
            ground = self.ground()
            return self.purse['energy'] >= 5 and self.visit(lambda one: THINGS[one['entityId']].isWild and (one.get('x'), one.get('y')) in ground)
        if kind == 'have_expansion': return self.buy_land() or self.can_buy_land() and self.settle()
        if kind in ('visit_friends', 'help_friends'): return self.place == HOME and self.visit_friend()
        if kind == 'add_friend': return self.make_friends()
        if kind == 'complete_order': return self.send_ships()
        if kind == 'open_expedition_zone': return self.travel()
        if kind == 'switch_music': return self.switch_music()
        if kind == 'switch_zoom': return self.do('zoom 0.6')['ok'] and self.do('run 1')['ok'] and self.do('zoom 1.6')['ok']
        if kind in ('rotate_entity', 'move_entity') and self.is_time_for(kind):
            flowers = next((one for one in self.entities if one['entityId'] == FLOWER_BED), None)
            if not flowers: return False
            self.look(flowers['x'], flowers['y'])
            self.do(f'hold entity {flowers["sceneId"]}')
            self.do('run 1')
            free = next((flowers['x'] + i, flowers['y'] + j) for i in (2, 1, 0, -1, -2) for j in (-1, 0, 1, -2)
                        if (flowers['x'] + i, flowers['y'] + j) not in self.survey()[2])
            self.tap('Buttons/Rotate' if kind == 'rotate_entity' else 'cell {} {}'.format(*free), 1)
            return self.tap('Buttons/Ok')
        return False
