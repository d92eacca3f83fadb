"""Compares what should be the same: before and after, the game and the server's books."""
from judge.sight import LATE, state_of


def grouped(number):
    return f'{number:,}'.replace(',', '\u00a0')


class Books:
    """`fault`, `pilot`, `clock` and the like belong to the judge."""

    def same_numbers(self, kind, a, b, clock_a, clock_b, has_new_level=False, late=LATE):
        """Balances before and after; energy may have grown with the time, and the server may have begun to count later than the game."""
        for name in a.keys() | b.keys():
            before, after = a.get(name), b.get(name)
            if name == 'secondsToNext' or before == after:
                continue
            if name.endswith('energy'):
                unit = self.recovery_time(name)
                if has_new_level or -1 - late // unit <= after - before <= 1 + (clock_b - clock_a) / unit:
                    continue
            if name == 'items':
                before, after = ({k: v for k, v in one.items() if v} for one in (before, after))
                if before == after:
                    continue
            self.fault(f'{kind}: {name}', f'{before} became {after}')

    def recovery_time(self, energy):
        books = self.pilot.books()
        return books['player']['energies']['basic' if energy == 'energy' else 'expedition']['recoveryTime'] if books else 30

    def same_entities(self, kind, a, b, now, late=LATE, burnt=()):
        for scene_id in a.keys() | b.keys():
            before, after = a.get(scene_id), b.get(scene_id)
            if not before or not after:
                self.fault(f'{kind}: an entity {"appears" if after else "is lost"}', before or after)
                continue
            for key in (before.keys() | after.keys()) - {'state'}:
                if before.get(key) != after.get(key):
                    self.fault(f'{kind}: {key} of an entity', f'{before} became {after}')
            (state, end), (later, later_end) = state_of(before), state_of(after)
            if state == later and (end is None) == (later_end is None) and (end is None or abs(end - later_end) <= late):
                continue
            if end is not None and end <= now + late and (later_end is None or later == 'ProductionQueue'):
                continue  # its time was over meanwhile, and a workshop has begun its next piece
            if end is None and later_end is not None and later_end <= now + late:
                continue  # the server's clock ticks in seconds
            if scene_id in burnt:
                continue  # nothing burns after a start
            self.fault(f'{kind}: {state or "no state"} became {later or "no state"}', f'{before} became {after}')

    def same_shapes(self, kind, a, b):
        gone, new = a - b, b - a
        if gone or new:
            name = sorted(list(gone) + list(new))[0]
            self.fault(f'{kind}: {name}', f'before: {dict(gone)}, after: {dict(new)}')

    def has_new_level(self, balances):
        """The books fill the energy at once, the game when its experience lands. On a slow line, what is spent between comes back there alone."""
        return balances['level'] != self.level

    def check_books(self, balances, entities):
        """The server's books against the game."""
        books = self.pilot.books()
        if not books:
            return
        player, ahead = books['player'], books['clock']['ahead']  # of a device whose clock has been set back
        now = self.clock + ahead
        theirs = {name: player[name] for name in ('money', 'material', 'cash', 'level')}
        theirs |= {'experience': player['experienceOnLevel'], 'items': {k: v for k, v in books['inventory'].items() if v}}
        for name, key in (('energy', 'basic'), ('expedition_energy', 'expedition')):
            energy = player['energies'][key]
            gained = (now - energy['since']) // energy['recoveryTime']
            lead = 1 + self.late // energy['recoveryTime']  # the game counts from the tap, the server from when it hears of it
            mine = balances[name]
            if not self.has_new_level(balances) and not energy['energy'] - 1 <= mine <= energy['energy'] + gained + lead:
                self.fault(f'books: {name}', f'the game has {mine}, the server {energy} and {gained} since')
        ours = {name: balances[name] for name in theirs}
        self.same_numbers('books', ours, theirs, self.clock, self.clock)
        for entity in books['entities']:
            mine = entities.get(entity['sceneId'])
            if not mine:
                self.fault('books: an entity that the game doesn\'t have', entity)
                continue
            keys = ['location'] + ([] if entity['stored'] else ['x', 'y']) + ['dir'] * ('state' in mine)  # a fence faces nowhere
            if bool(mine.get('stored')) != entity['stored'] or any(key in mine and mine[key] != entity[key] for key in keys):
                self.fault('books: another place', f'the game has {mine}, the server {entity}')
            site = books['notReadyBuildings'].get(str(entity['sceneId']))
            if 'step' in mine and int(mine['step'].split('/')[0]) - 1 != (site['currentBuildStep'] if site else -1):
                self.fault('books: another step', f'the game has {mine}, the server {site}')
            ready = books['readyBuildings'].get(str(entity['sceneId']), {})
            state, end = state_of(mine)
            work = books['productions'].get(str(entity['sceneId']), {})  # of a business, which shows it as houses show their rent
            due = max(ready.get('timeleft') or 0, work.get('timeleft') or 0, now)
            end = now if end is None else end + ahead
            if state in ('Timer', 'Loot') and 'EventState' not in mine['state'] and abs(end - due) > self.late:
                self.fault('books: another time', f'the game has {mine}, the server {ready} {work} at {now}')

    def check_hud(self, balances):
        for name in ('money', 'material', 'cash'):
            if grouped(balances[name]) not in self.show('texts'):
                self.do('run 3')  # it may still be counting
            if grouped(balances[name]) not in self.show('texts'):
                self.fault(f'the HUD shows another amount of {name}', f'{balances[name]} is not among {self.show("texts")}')
