"""A player who does as he is told, and then goes on as anybody would."""
import collections, json, os, re

from encounters.cities import IT, merge
from encounters.events import BEFORE, EVENTS, START
from encounters.situations import GREETED, SITUATIONS
from judge.judge import Judge
from judge.pilot import Gone
from judge.sight import state_of

COUNTED = 3004, 3010, 3028, 3029, 3051  # quests that count logs, what the workshop begins, rents and what shops bring
WITHOUT_HANDS = 'run', 'wait', 'server', 'clock', 'console', 'restart'


def can_meet(situation, event):
    return bool(SITUATIONS[situation].building) or '{it}' not in EVENTS[event].way


class Guest(Judge):
    def __init__(self, root, binary, folder, situation, event):
        super().__init__(root, binary)
        self.profiles = os.path.join(root, 'build/content/profiles')
        self.path = os.path.join(folder, re.sub(r'\W+', '-', f'{situation} and {event}'))
        self.situation, self.event = situation, event
        self.building = SITUATIONS[situation].building
        self.misses = []  # what couldn't be done: some things can't meet

    def shapes(self):
        return collections.Counter()  # the monkey compares them

    def write_city(self):
        city = SITUATIONS[self.situation].city(self.profiles)
        for more in (SITUATIONS[self.situation].needs, EVENTS[self.event].needs):
            merge(city, more)
        with open(self.path + '.json', 'w') as file:
            json.dump(city, file, indent=1)

    def commands(self):
        way = [BEFORE.get(self.event, ''), SITUATIONS[self.situation].way]
        lines = [line for part in way for line in part.split('; ') if line]
        if self.event == 'answer, late':  # to the last deed
            last = max((at for at, line in enumerate(lines) if not line.startswith(('run', 'wait'))), default=0)
            lines = [line for line in lines[:last] + ['server delay 25'] + lines[last:] if line != 'wait loaded']
        again = [line for line in lines if not line.lstrip('?').startswith(WITHOUT_HANDS)][-1:] or ['run 0']
        for line in EVENTS[self.event].way.split('; '):
            lines += ['?' + again[0].lstrip('?')] if line == 'again' else [line] if line else []
        kind = self.building['kind'] if self.building else None
        return [line.format(it=IT, kind=kind) for line in lines]

    def say(self, command):
        """False if it has ended the session."""
        isTry, command = command[0] == '?', command.lstrip('?')
        self.excused |= command == 'server stop'
        if command == 'restart':
            self.restart()
        else:
            answer = self.do(command)
            if not answer['ok'] and not isTry:
                self.misses.append(f'{command}: {answer["error"]}')
        if self.excused or 'screen' not in self.show('status'):
            return True
        self.come_back()
        return not self.faults

    def greet(self):
        """What comes at the start is over, and the building is in view."""
        self.do('run 3')
        if self.situation not in GREETED:
            self.settle()
        if self.building:
            self.look_at_it()
            for quest in COUNTED:
                self.do(f'console "startquest {quest}"')
            self.do('run 1')
        self.read_log()
        self.read_requests()

    def look_at_it(self):
        x, y = self.building['at']
        self.do(f'console "look {x + 2} {y}"')
        self.do('run 1')

    def go_on(self):
        """He waits for what is being made, and collects it, twice."""
        for _ in range(5):
            it = self.entities().get(IT)
            kind, end = state_of(it) if it else ('gone', None)
            self.is_loaded()
            if end and end > self.clock:
                self.do(f'clock +{int(end - self.clock) + 1}')
                self.do('run 3')
            elif kind in ('Loot', 'Building', 'Timer', 'Disabled'):
                self.do(f'tap entity {IT}')
                self.do('run 5')
            if not self.come_back() or not self.leave_windows():
                return

    def counts(self):
        return {one['id']: [task['count'] for task in one['tasks']] for one in self.show('quests') or []}

    def restart(self):
        super().restart()
        self.resumed = self.counts()  # before anything that greets the player counts for them

    def check_restart(self):
        before = self.counts()
        super().check_restart()
        if any(self.resumed.get(quest) != count for quest, count in before.items()):  # new ones may have come
            self.fault('anew: tasks', f'{before} became {self.resumed}')

    def meet(self):
        try:
            self.write_city()
            if self.event in START: self.do(START[self.event])
            self.do('start ' + os.path.relpath(self.path, self.profiles))
            self.greet()
            self.level = self.show('balances')['level']
            if all(self.say(command) for command in self.commands()):
                self.come_back()
                self.excused = False
                self.check_texts()
                if self.building and self.settle():
                    self.look_at_it()
                    self.go_on()
                self.check(anew=True)
        except Gone as gone:
            self.judge_end(str(gone))
        self.write_script(self.path + '.pilot', f'{self.situation}, and then: {self.event}')
        self.pilot.close()
        return {'situation': self.situation, 'event': self.event, 'faults': self.faults, 'misses': self.misses}
