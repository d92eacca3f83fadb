"""What anybody does who wants to go on: he finds something to touch, puts down what he holds, and leaves whatever has opened."""
import json, random

from judge.sight import Sight, state_of

SKIPS = 'Skips/Tutorial', 'Skips/Step'


class Hands(Sight):
    def __init__(self, root, binary):
        super().__init__(root, binary)
        self.dice = random.Random(1)
        self.known, self.touches = {}, 0  # the entities, and how often he has touched some since he looked

    def run(self, seconds):
        self.do(f'run {seconds}')

    def look(self):
        self.known, self.touches = self.entities(), 0

    def press_panel(self, button):
        path = self.panel().get(button)
        return bool(path) and self.do('tap ' + json.dumps(path))['ok']

    def answer_store(self):
        """The store of the device lies over the game until it has its answer, and so does the page of those who help."""
        if self.show('objects Support'):
            self.do('tap Support/Sheet/Close')
        if not self.show('objects Store'):
            return False
        self.do('tap Store/Sheet/' + self.dice.choice(('Buy', 'Buy', 'Cancel')))
        self.run(1)
        return True

    def answer_lesson(self, obeys):
        """Does what a lesson points at, or leaves it. False if there is none."""
        lesson = self.show('lesson')
        if not lesson:
            return False
        if obeys or not any(self.do('tap ' + way)['ok'] for way in SKIPS):
            self.do('tap at {x} {y}'.format(**{'x': 800, 'y': 300} | lesson))  # what points at nothing goes on by any tap
        self.run(1)
        return True

    def find_entity(self, verb='tap', but=()):
        """Does it to an entity that is in view, mostly to a building. The pilot refuses the others without a frame."""
        self.touches += 1
        if self.touches > 5 or not self.known:
            self.look()
        states = {one: state_of(entity)[0] for one, entity in self.known.items() if one not in but}
        waiting = [one for one, state in states.items() if state in ('Loot', 'Building')]
        buildings = [one for one, state in states.items() if state]
        choice = self.dice.random()
        for some in (waiting if choice < 0.5 else [], buildings if choice < 0.85 else [], list(states)):
            for scene_id in self.dice.sample(some, min(len(some), 100)):
                if self.do(f'{verb} entity {scene_id}')['ok']:
                    return scene_id
        if not self.show('windows'):
            self.go_home()
        return None

    def sees(self, x, y):
        # Nobody can drag anything to nowhere; but the pilot looks for the start first, and says so if it isn't in view.
        return 'no such entity' in self.do(f'drag cell {x} {y} entity 0')['error']

    def go_home(self):
        """Drags the city about until its middle is in view again."""
        here = [entity for entity in self.known.values() if 'state' in entity and entity['location'] == 'def' and 'x' in entity]
        if not here:
            return
        middle = [sorted(entity[axis] for entity in here)[len(here) // 2] for axis in 'xy']
        for _ in range(10):
            ring = ((dx, dy) for far in range(0, 90, 6) for dx in range(-far, far + 1, 6) for dy in range(-far, far + 1, 6) if far in (abs(dx), abs(dy)))
            seen = next(((dx, dy) for dx, dy in ring if self.sees(middle[0] + dx, middle[1] + dy)), (0, 0))
            if seen == (0, 0):
                return
            right, up = 24 * (seen[0] - seen[1]), -12 * (seen[0] + seen[1])
            shorter = min(1, 700 / (abs(right) + 1), 380 / (abs(up) + 1))
            right, up = int(right * shorter), int(up * shorter)
            if not self.do(f'drag at {800 - right} {450 - up} at {800 + right} {450 + up}')['ok']:
                return
            self.run(1)
