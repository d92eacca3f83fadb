"""Where he travels: to the ghosts in the ruins and to the lost luggage. It takes the explorer's strength, not his own."""
from player.shop import THINGS

HOMES = 'def', 'valley'
MAPS = 'UFO03', 'UFO02', 'UFO01'


class Explorer:
    def travel(self):
        if self.purse['expedition_energy'] < 10 or self.isLeaving or not self.is_time_for('journey', 10 * 3600) or not (self.go_to_ruins() or self.go_to_shore()): return False
        self.do('wait loaded')
        self.answer()
        deeds, end = 0, self.clock() + 150
        while self.clock() < end and (self.photograph_ghost() or self.clear_way()): deeds += 1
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
        return [one for one in self.show('entities') if one['location'] not in HOMES]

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

    def clear_way(self):
        """The first thing that lets itself be cleared away."""
        before = self.show('balances')['expedition_energy']
        for one in self.around():
            if not THINGS[one['entityId']].isWild or not self.is_time_for(one['sceneId'], 900): continue
            self.look(one['x'], one['y'])
            for _ in range(2): self.tap(f'cell {one["x"]} {one["y"]}', 1)
            if self.show('balances')['expedition_energy'] < before:
                self.do('run 6')
                return self.answer() or True
            if before < 2 or self.show('windows'): return self.answer() and False
        return False
