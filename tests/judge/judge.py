"""All that must hold whenever nothing is going on."""
import collections, json, os, re

from judge.books import Books
from judge.hands import Hands
from judge.pilot import Gone
from judge.sight import LATE, state_of

PATIENCE = 90               # seconds: some calls that wait for each other on a slow line
WITHOUT_PICTURE = 'mirage'  # stands in the city of states on purpose


class Judge(Hands, Books):
    """Plays nothing by itself. Who plays calls `check` whenever he likes, and `faults` has what was wrong, by short stable names."""

    def __init__(self, root, binary, keep=None):
        super().__init__(root, binary)
        self.keep = keep        # a folder for the script and a picture of every fault
        self.faults = {}
        self.lines = 0          # of the log, already read
        self.excused = False    # we broke the network ourselves
        self.level = None       # at the last check
        self.calls = collections.Counter()  # what the server was asked for

    def fault(self, name, detail=''):
        """True if it is new."""
        if name in self.faults:
            return False
        self.faults[name] = str(detail)[:4000]
        if self.keep:
            os.makedirs(self.keep, exist_ok=True)
            path = os.path.join(os.path.abspath(self.keep), re.sub(r'\W+', '-', name)[:80])
            self.write_script(path + '.pilot', name)
            if self.pilot.process.poll() is None:
                self.do(f'picture "{path}.png"')
        return True

    def write_script(self, path, title):
        with open(path, 'w') as script:
            script.write(f'# {title}\n' + '\n'.join(self.pilot.script) + '\n')

    def read_log(self):
        lines = self.show('log') or []
        for line in lines[self.lines:]:
            if line['kind'] in ('error', 'assert', 'exception') and not self.excused and WITHOUT_PICTURE not in line['text']:
                first = re.sub(r'\d+', 'N', line['text'].strip().split('\n')[0])[:120]
                self.fault(f'{line["kind"]}: {first}', line['text'] + '\n' + line['stack'])
        self.lines = len(lines)

    def read_requests(self):
        calls = self.show('requests') or []
        self.calls.update(call.split()[0] for call in calls)
        for before, call in zip([''] + calls, calls):
            if 'refused with code' in call and not self.excused and 'as ordered' not in call:
                self.fault('refused: ' + re.sub(r'\d+', 'N', call.split(':', 1)[1].strip()), before + call)
        return len(calls)

    def leave_lessons(self):
        """A lesson can be skipped, or ends when the player does what it asks for; at the latest when he taps elsewhere."""
        for attempt in range(24):
            if not self.answer_lesson(obeys=attempt % 3 == 2):
                return
            if attempt > 11:
                self.do('tap at 5 450')
                self.do('back')
            if not self.come_back():
                return
        self.fault(f'a lesson that lets nobody on: {self.show("lesson").get("step")}', self.show('texts'))

    def leave_windows(self):
        """Every window can be left, by the back key or by one of its buttons. Some lead into others, which have their own attempts."""
        attempts = collections.Counter()
        while sum(attempts.values()) < 72:
            self.leave_lessons()
            windows = self.show('windows')
            if not windows:
                return True
            attempt = attempts[windows[-1]]
            if attempt == 24:
                break
            attempts[windows[-1]] += 1
            if attempt == 12:
                self.do(f'wait idle {PATIENCE}')  # some wait for an answer
                self.do('run 10')                 # and a wheel turns on after it
            buttons = self.controls(windows[-1])
            if attempt % 3 == 0 or not buttons:
                self.do('back')
            else:
                buttons.sort(key=lambda one: bool(re.search(r'/(Close|Ok|No|Next\w*|Skip|Complete)$', one)))
                self.do('tap ' + json.dumps(buttons[-(attempt - attempt // 3) % len(buttons)]))
            self.do('run 1')
            if not self.come_back():
                return False
        self.fault('a window that can\'t be left: ' + windows[-1])
        return False

    def come_back(self):
        """From whatever has ended the session into the game, by the way that the screen offers."""
        if self.is_loaded():
            return True
        status = self.do('show status')['status']
        if 'screen' in status and not self.excused:
            self.read_requests()
            self.fault('the session ends: ' + status['screen'], self.show('texts'))
        self.excused = True
        for attempt in range(60):
            if self.show('objects Support/Sheet'):
                self.do('back')
            screen = self.show('status').get('screen')
            buttons = self.controls(screen) if screen else []
            if buttons:
                self.do('tap ' + json.dumps(buttons[attempt % len(buttons)]))
            self.do('run 2')
            if self.is_loaded():
                self.do('run 1')
                self.read_requests()
                self.lines = len(self.show('log') or [])
                self.excused = False
                return True
        self.fault('no way back into the game', self.show('texts'))
        return False

    def settle(self):
        """Puts everything down and waits until nothing is on its way."""
        for _ in range(12):
            self.answer_store()
            if not self.come_back() or not self.leave_windows():
                return False
            if self.is_away():
                if not self.do('tap HomeButton')['ok']:  # the valley has none: the map leads home from there
                    self.do('console "location def"')
                self.do('wait loaded 60')
            if self.press_panel('Cancel'):
                self.do('run 1')
            if self.show('objects BuildingMode/Done'):
                self.do('tap BuildingMode/Done')
                self.do('run 1')
            self.do('run 3')
            isIdle = self.do(f'wait idle {PATIENCE}')['ok']
            rest = [path for path, _ in self.flying()]
            isFree = not rest and not self.show('windows') and not self.show('lesson')
            if isIdle and isFree and self.is_loaded() and not self.is_arranging() and not self.is_away():
                return True
        self.fault('it never comes to rest', f'{rest} {self.show("windows")} {self.is_arranging()} {self.is_away()}')
        return False

    def check_touch(self):
        """A button opens its window, and the map feels a finger."""
        self.leave_windows()  # a lesson may have waited for this quiet moment
        if not self.do('tap TopPanel/Energy')['ok']:  # so may a large award
            self.do('run 5')
            self.do('tap TopPanel/Energy')
        self.do('run 1')
        if self.show('windows') != ['EnergyWindow']:
            self.fault('a button of the HUD does nothing', self.show('windows'))
        self.leave_windows()
        self.do('run 1')
        held = []
        for _ in range(6):
            held.append(self.find_entity('hold', but=held))
            if not held[-1]:
                return
            self.do('run 0.5')
            if self.panel():
                self.press_panel('Cancel')
                self.do('run 1')
                return
            if any('stays where it is' in text for text in self.show('texts')):
                self.do('run 4')  # until the message has gone
                return
            self.leave_windows()
            self.go_home()  # what stands on closed ground feels nothing
        self.fault('the map feels no finger', self.pilot.script[-12:])

    def check_texts(self):
        for text in self.show('texts') or []:
            if re.search(r'#[A-Z_]{4}|\{\w*\}|![A-Z][A-Z_\d]+!', re.sub(r'<[^>]*>', '', text)):
                self.fault('a text without words: ' + text[:60])

    def check(self, anew):
        """All that must hold whenever nothing is going on."""
        if not self.settle():
            return self.read_log()
        self.read_log()
        self.read_requests()
        balances = self.show('balances')
        for _ in range(4):  # awards may land one after the other
            self.do('run 2')
            if self.show('windows'):  # something has just been finished
                self.settle()
            before, balances = balances, self.show('balances')
            if all(before[one] == balances[one] for one in ('experience', 'money', 'items')):
                break
        entities = self.entities()
        self.is_loaded()
        self.check_hud(balances)
        self.check_books(balances, entities)
        self.check_touch()
        if anew:
            self.check_restart()

    def check_restart(self):
        self.is_loaded()
        sites = [end for kind, end in map(state_of, self.entities().values()) if kind == 'Building' and end]
        if any(end < self.clock + 30 for end in sites):
            self.do('run 32')  # they go on by themselves
        self.settle()
        balances, entities, shapes = self.show('balances'), self.entities(), self.shapes()
        self.is_loaded()
        clock, has_new_level, late, burnt = self.clock, self.has_new_level(balances), self.late, set(self.burnt)
        wishes, over = self.wishes(), self.fairs_over()
        self.restart()
        self.do('run 3')
        self.same_numbers('anew', balances, self.show('balances'), clock, self.clock, has_new_level, late)
        self.level = balances['level']
        if over - self.fairs_over():
            return  # one has come back, with all that it puts into the city
        later = self.entities()
        self.same_entities('anew', entities, later, clock, late, burnt)
        if all(state_of(entities[one])[0] == state_of(later[one])[0] for one in entities.keys() & later.keys()):
            if self.show('windows') or self.show('lesson'):  # some greet the player
                self.leave_windows()
                self.do('run 8')  # what they give flies to the HUD
            later = self.shapes()
            if self.wishes() - wishes:  # the journal marks one that can be met at once
                for path in shapes | later:
                    if re.search('QuestButton.*/(News|Done)', path):
                        del shapes[path], later[path]
            self.same_shapes('anew', shapes, later)

    def fairs_over(self):
        books = self.pilot.books()
        return {one for one, fair in books['promotionBooks']['all'].items() if fair['state'] in ('finished', 'failed')} if books else set()

    def wishes(self):
        return {quest['id'] for quest in self.show('quests')}

    def restart(self):
        self.read_log()
        self.read_requests()
        self.do('restart')
        self.lines, self.late, self.burnt = 0, LATE, set()
        self.come_back()
        self.read_log()
        self.read_requests()

    def judge_end(self, command):
        self.pilot.process.wait()
        words = self.pilot.last_words()
        report = re.search(r'(ERROR: AddressSanitizer: [\w-]+|runtime error: .*|terminate called.*)', words)
        place = re.search(r'#\d+ 0x\w+ in (?!__|std::|operator|void std::|_)(\S+)', words[report.start():] if report else words)
        name = (report.group(1) if report else f'exit {self.pilot.process.returncode}') + (f' in {place.group(1)}' if place else '')
        self.pilot.script.append(command)
        self.fault('the program ends: ' + re.sub(r'0x\w+|\d+', 'N', name), words[report.start():] if report else words[-3000:])

    def replay(self, script):
        """Plays a script and judges what has come of it."""
        while script and script[-1].startswith(('restart', 'run')):
            script = script[:-1]  # the fault may lie between before and after
        isReachable = True
        try:
            for line in script:
                if line == 'restart':
                    self.restart()
                elif line and not line.startswith('#'):
                    self.excused |= line.startswith('server ')
                    self.do(line)
                    self.level = self.level or self.show('balances')['level']
                    isReachable = line == 'server start' or isReachable and line != 'server stop'
                    if self.excused and isReachable and not self.is_loaded():
                        self.come_back()
            if 'background' in script and 'foreground' not in script[script.index('background'):]:
                self.do('foreground')
            self.check(anew=True)
        except Gone as gone:
            self.judge_end(str(gone))
