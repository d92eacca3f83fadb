"""What the game shows, for somebody who wants to compare it."""
import collections, re

from judge.pilot import Pilot

LATE = 12  # seconds: a call may have been on its way as long as the server has patience, and a little more
CONTROLS = {'Button', 'Toggle', 'ExtButton', 'Slider', 'Dropdown', 'InputField'}
LAYERS = ('Roads', 'Obstacles', 'Decor', 'MapObjects', 'Buildings')
# What moves, or is told anew at a start.
PASSING = '/Time|TooltipMessage|(Stickerbook|[oO]rder[bB]oard|craft|Bingo)Button.*/News|Setting/Badge|racebutton|Promotion/(Up|Down)|promotionstatushelper/Mark'


def walk(tree, path=''):
    """Every object that is switched on, with its path."""
    if not tree.get('active', True):
        return
    path = f'{path}/{tree["name"]}' if path else tree['name']
    yield path, tree
    for child in tree.get('children', []):
        yield from walk(child, path)


def state_of(entity):
    """The kind of state, and when it ends."""
    text = entity.get('state', '')
    kind = re.search(r'stateType:(\w+)', text)
    end = re.search(r'endTime:([\d.]+)', text)
    return (kind.group(1) if kind else text), (float(end.group(1)) if end else None)


class Sight:
    def __init__(self, root, binary):
        self.pilot = Pilot(root, binary)
        self.clock = 0
        self.late = LATE
        self.burnt = set()  # since the last start, which puts every fire out

    def do(self, command):
        if command.startswith('server delay'):
            self.late = LATE + 30  # an answer at the start sets the game's clock
        return self.pilot.do(command)

    def show(self, what):
        return self.do('show ' + what).get(what.split()[0])

    def controls(self, root):
        """All that can be pressed below an object."""
        return [path for tree in self.show('objects ' + root) or [] for path, one in walk(tree, root.rpartition('/')[0])
                if CONTROLS & set(one.get('components', []))]

    def deeds(self, root):
        """The large buttons, which do what a window is there for."""
        return [path for tree in self.show('objects ' + root) or [] for path, one in walk(tree, root.rpartition('/')[0])
                if 'Button' in one.get('components', []) and any(part['name'] == 'Face' for part in one.get('children', []))]

    def entities(self):
        found = {one['sceneId']: one for one in self.show('entities') or []}
        self.burnt |= {key for key, one in found.items() if state_of(one)[0] == 'Disastering'}
        return found

    def is_loaded(self):
        status = self.show('status')
        self.clock = status['clock']
        return status['loaded'] and 'screen' not in status

    def is_away(self):
        """At a neighbour's, in the valley, or on an expedition."""
        return self.show('status').get('location', 'def') != 'def'

    def panel(self):
        """The buttons beside what is in hand, by their names. Each kind of thing has a panel of its own, and so have the neighbours."""
        buttons = {path.rpartition('/')[2]: path for path in self.controls('UI/OverMap/ActionTooltips') if '/Buttons/' in path}
        return buttons if 'Cancel' in buttons else {}

    def is_arranging(self):
        return bool(self.panel() or self.show('objects BuildingMode/Done'))

    def flying(self):
        for layer in ('UI/OverMap', 'UI/LoadingScreen'):
            for tree in self.show('objects ' + layer) or []:
                for path, one in walk(tree):
                    if any(kind.endswith(('AwardElement', 'Message')) for kind in one.get('components', [])):
                        yield path, one

    def shapes(self):
        """How the city and the interface are made up, without what moves."""
        shapes = collections.Counter()
        for layer in LAYERS:
            for tree in self.show('objects Map/' + layer) or []:
                for one in tree.get('children', []):
                    parts = {part['name']: part for part in one.get('children', [])}
                    views = [view for view in parts.get('View', {}).get('children', []) if 'FrameAnimation' not in view.get('components', [])]
                    views = sorted(re.sub(r'_frame\d+', '', view['name']) for view in views)
                    shapes[f'{layer}/{one["name"]} {"+".join(views)}{" with a sign" if "statebubble" in parts else ""}'] += 1
        for tree in self.show('objects UI') or []:
            shapes.update(path for path, _ in walk(tree) if not re.search(PASSING, path))
        return shapes
