"""Where he travels: to the valley, where he builds as at home, and to the ghosts in the ruins and the lost luggage, which takes the explorer's strength."""
from player.builder import HOME, VALLEY
from player.shop import THINGS

MAPS = 'UFO03', 'UFO02', 'UFO01'


class Explorer:
    blocked = set()  # what he can't reach yet
    homeward = 0  # when he has seen enough of the valley

    def go_to(self, place):
        """On the map of the world, or by the short way home."""
        if not (place == HOME and self.tap('HomeButton')) and self.tap('MapWindowButton', 3) and self.tap(f'{place}/Button'): self.tap('text "Travel"')
        self.answer()
        return self.show('status')['location'] == place

    def settle(self):
        """A while in the valley."""
        if self.place != HOME or self.purse['level'] < 8 or self.purse['energy'] < 20 or self.clock() > self.leaves - 180: return False
        if not self.is_time_for('valley', 4 * 3600) or not self.go_to(VALLEY): return False
        self.homeward = self.clock() + 150
        self.note('goes to the valley')
        return True

    def travel(self):
        if self.place != HOME or self.purse['expedition_energy'] < 10 or self.clock() > self.leaves - 300: return False
        if not self.is_time_for('journey', 10 * 3600) or not (self.go_to_ruins() or self.go_to_shore()): return False
        self.do('wait loaded')
        self.answer()
        deeds, end = 0, self.clock() + 150
        while self.clock() < end and (self.photograph_ghost() or self.build_there() or self.clear_way()): deeds += 1
        self.go_home()
        self.note(f'comes home from a journey with {deeds} deeds')
        return True

    def go_to_ruins(self):
        return self.open_offer('ghostbutton') and (self.tap('text "Travel there"') or self.answer() and False)

    def go_to_shore(self):
        """The last map that is open."""
        if self.purse['level'] < 18 or not self.tap('MapWindowButton'): return False
        if self.tap('text "The visitors"'):
            for goes in *(f'{map}/Go' for map in MAPS), 'text "Travel"':
                if self.tap(goes):
                    self.tap('LocationsEndWindow/Content/Yes') or self.tap('text "Yes"')
                    return True
        return self.answer() and False

    def around(self):
        here = self.show('status')['location']
        return [one for one in self.show('entities') if one['location'] == here]

    def photograph_ghost(self):
        for one in self.around():
            if not THINGS[one['entityId']].isGhost or not self.is_time_for(one['sceneId'], 60): continue
            self.look(one['x'], one['y'])
            if not self.tap(f'cell {one["x"]} {one["y"]}', 3): continue
            snaps = 0
            while snaps < 5 and self.tap('text "Snap!"', 7): snaps += 1
            self.do('run 10')
            self.answer()
            if snaps: return True
        return False

    def build_there(self):
        """What leads across a river, for instance."""
        for one in self.around():
            if 'step' not in one or not self.is_time_for(one['sceneId'], 60): continue
            self.look(one['x'], one['y'])
            self.tap(f'cell {one["x"]} {one["y"]}', 3)
            self.answer()
            if next((it.get('step') for it in self.around() if it['sceneId'] == one['sceneId']), '') != one['step']: return self.later.pop(one['sceneId'])
        return False

    def clear_way(self):
        """First what he sees, then what lies further off."""
        energy = self.show('balances')['expedition_energy']
        things = [one for one in self.around() if THINGS[one['entityId']].isClearable and (one['location'], one['x'], one['y']) not in self.blocked]
        for isFar, one in [(isFar, one) for isFar in (False, True) for one in things][:len(things) + 10] if energy > 1 else ():
            if isFar: self.look(one['x'], one['y'])
            target = f'entity {one["sceneId"]}'
            if not self.tap(target, 1): continue
            self.tap(target, 1)  # the first tap has only shown the price
            if self.show('balances')['expedition_energy'] < energy:
                self.do('run 6')
                self.blocked.clear()
                return self.answer() or True
            self.blocked.add((one['location'], one['x'], one['y']))
            self.answer()
        return self.answer() and False
