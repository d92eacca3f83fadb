"""What happens to a player and his device."""
from judge.judge import PATIENCE
from judge.sight import LATE

DAY = 86400
LONG_AGO = 7200  # seconds; from here on the game loads anew when the player comes back


class Trouble:
    def wait(self):
        self.run(self.dice.choice((3, 5, 10, 20)))

    def leave(self):
        """Another program for some seconds or hours, or for days."""
        self.look()
        self.do('background')
        if self.dice.random() < 0.1:
            self.do(f'clock +{self.dice.choice((1, 3, 8, 30)) * DAY}')
        self.run(self.dice.choice((1, 20, 100, 600, 3600, 3 * LONG_AGO)))
        self.do('foreground')

    def sleep(self, seconds=None):
        """The machine sleeps, and the game hasn't noticed."""
        self.look()
        self.do('wait idle 30')
        self.do(f'clock +{seconds or self.dice.choice((5, 60, 900, 3600))}')

    def fight_fire(self):
        """Something burns. He runs there, or doesn't."""
        self.do('console "fire"')
        self.run(1)
        if self.dice.random() < 0.7:
            self.do('tap Fire/Button')
            self.run(2)
        self.look()
        for scene_id in [key for key in self.known if key in self.burnt][:3]:
            for _ in range(self.dice.randrange(0, 3)):
                self.do(f'tap entity {scene_id}')
                self.run(self.dice.choice((0.2, 4)))

    def lose_network(self):
        fault = self.dice.choice(('fail', 'drop', 'delay 4', 'delay 15', 'delay 60', 'badsign', 'code 1', 'code 12', 'stop', 'mirror 1 fail'))
        self.excused = True
        self.do('server ' + fault)
        for _ in range(self.dice.randrange(0, 4)):
            self.find_entity()
        self.run(self.dice.choice((1, 10, 70)))
        if fault == 'stop':
            self.do('server start')
        if fault.startswith('mirror'):
            self.do('server mirror 1 well')
        # The next call meets the fault, at the latest the one that keeps the session alive.
        self.read_requests()
        for _ in range(30):
            if not self.is_loaded() or self.read_requests():
                break
            self.run(3)
        if self.is_loaded():
            self.do(f'wait idle {PATIENCE}')  # the answer may be held back, or none may come
        self.come_back()
        self.read_log()
        self.read_requests()
        self.excused = False

    def slow_line(self):
        """Answers come late, but they come: the player goes on meanwhile, and nothing may be refused or lost."""
        for _ in range(self.dice.randrange(1, 4)):
            self.do(f'server delay {self.dice.choice((3, 10, 25))}')
            for _ in range(self.dice.randrange(1, 4)):
                self.dice.choice((self.find_entity, self.find_entity, self.use_window, self.press))()
                self.run(self.dice.choice((0.5, 2, 8)))
        if self.dice.random() < 0.3:
            self.quit()

    def quit(self):
        """The program ends in the middle of whatever happens; where things stand is kept, unless the server hears of it too late."""
        places = {key: {name: one[name] for name in ('x', 'y', 'location', 'stored') if name in one} for key, one in self.entities().items()}
        isFree = not self.panel() and not self.excused and not self.is_away() and self.late == LATE
        self.restart()
        if isFree:
            later = self.entities()
            for scene_id, place in places.items():
                now = later.get(scene_id)
                if now and any(now.get(name) != value for name, value in place.items()):
                    self.fault('quit: another place', f'{place} became {now}')

    def another_look(self):
        """The window gets another shape for a moment, or the texts another language."""
        before, after = self.dice.choice((('screen 1200 900', 'screen 1600 900'), ('screen 2000 900', 'screen 1600 900'),
                                          ('screen 600 900', 'screen 1600 900'), ('language German', 'language English')))
        self.do(f'console "{before}"')
        self.run(0.5)
        if self.dice.random() < 0.5:
            self.act()
        self.do(f'console "{after}"')
