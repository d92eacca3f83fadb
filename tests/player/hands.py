"""The game in the hands of somebody who taps what he sees."""
import json, os, pickle, shutil, subprocess, sys, tempfile

ROOT = os.path.dirname(os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
PLEASED = 'text "Thank you!"', 'text "Take it"', 'text "Hooray!"', 'text "Got it"'  # what most windows want to hear
ANSWERS = {'QuestCompleteWindow': ['Content/Ok', 'Content/Build'], 'LevelUpWindow': ['Content/Ok'], 'BuildWithResourcesWindow': ['Content/Build'],
           'RemoveObstaclesWindow': ['Content/Remove'], 'SimpleGiftWindow': ['Content/Get'], 'StickerbookAwardWindow': ['Content/Get'],
           'PromotionAwardWindow': ['Content/Ok'], 'DailyBonusWindow': ['ReceiveButtonPanel/ReceiveButton', 'CasinoPanel/ReceiveButton'],
           'CutSceneWindow': ['NextButton', 'Content/Go', 'CutSceneWindow/Go', 'at 800 450'], 'CutScene': ['NextButton'], 'AwardWindow': ['Scene/NextButton'],
           'FortuneWheelWindow': ['Content/Prize/Ok', 'text "Next"', 'text "Got it"', 'SpinPanel/SpinButton'], 'MayorWindow': ['text "Rebuild it"'],
           'QuestsWindow': ['text "Start"'], 'QuestChainWindow': ['text "Start"'], 'EventWindow': ['text "Start the party"']}


class Hands:
    KEPT = 'began', 'visits', 'later', 'land', 'closed', 'blocked', 'refused'  # what he knows beside what he sees

    def __init__(self, folder, past=''):
        """`past` is where another one was kept, from whose day he goes on."""
        command = ['build/release/brimstead', '--pilot']
        self.folder, self.later, memory = folder, {}, {}
        if past:
            with open(f'{past}/memory', 'rb') as file: memory = pickle.load(file)
            disk = shutil.copytree(f'{past}/disk', tempfile.mkdtemp(prefix='brimstead-'), dirs_exist_ok=True)
            command += ['--continue', disk, str(memory.pop('clock')), 'newcomer', 'good']
        complaints = open(f'{folder}/complaints.txt', 'w') if folder else subprocess.DEVNULL
        self.game = subprocess.Popen(command, cwd=ROOT, text=True, bufsize=1, stdin=subprocess.PIPE, stdout=subprocess.PIPE, stderr=complaints)
        self.diary = open(f'{folder}/diary.txt', 'w') if folder else None
        self.script = open(f'{folder}/script.pilot', 'w') if folder else None  # plays the same again
        if past: self.game.stdout.readline()  # it tells that it has loaded
        else: self.do('start newcomer tutorial')
        self.began = self.clock()
        vars(self).update(memory)

    def keep(self, name):
        """Right after a restart, so that another one can go on from here."""
        if not self.folder: return
        with open(f'/proc/{self.game.pid}/cmdline') as file: words = file.read().split('\0')
        disk, place = words[words.index('--continue') + 1], f'{self.folder}/{name}'
        copy = lambda: shutil.copytree(f'{disk}/data', f'{place}/disk/data', dirs_exist_ok=True, ignore=shutil.ignore_patterns('*.new'))
        try: copy()
        except shutil.Error: copy()  # the server was just putting a new file in the place of an old one
        with open(f'{place}/memory', 'wb') as file: pickle.dump({'clock': (self.clock() + 1) * 1_000_000} | {what: getattr(self, what) for what in self.KEPT}, file)

    def do(self, command):
        if self.script and not command.startswith('show'): print(command, file=self.script, flush=True)
        self.game.stdin.write(command + '\n')
        return json.loads(self.game.stdout.readline())

    def show(self, what):
        return self.do('show ' + what)[what.split()[0]]

    def sees(self, path):
        return bool(self.show('objects ' + path))

    def clock(self):
        return self.show('status')['clock']

    def note(self, what):
        if self.diary: print(f'{(self.clock() - self.began) / 60:5.1f}  {what}', file=self.diary, flush=True)

    def check_session(self):
        """Whatever ends it is a fault of the game."""
        if not (screen := self.show('status').get('screen')): return
        self.photograph('end')
        last = [line['text'] for line in self.show('log')[-30:]]
        sys.exit('\n'.join(['', *last, f'His session has ended with {screen}: {self.show("texts")}']))

    def photograph(self, name):
        if self.folder: self.do(f'picture "{os.path.abspath(self.folder)}/{name}.png"')

    def tap(self, what, seconds=2):
        """True if there was something to tap. A player looks before he goes on."""
        done = self.do('tap ' + what)['ok']
        if done: self.do(f'run {seconds}')
        return done

    def look(self, x, y):
        self.do(f'console "look {x} {y}"')
        self.do('run 1')

    def leave(self):
        self.do('back')
        self.do('run 1')

    def is_time_for(self, what, seconds=60):
        """What came to nothing he doesn't try again at once."""
        if self.later.get(what, 0) > self.clock(): return False
        self.later[what] = self.clock() + seconds
        return True

    def listen(self):
        """Lets whoever explains something explain it, and does what he is shown."""
        lesson = None
        for _ in range(40):
            before, lesson = lesson, self.show('lesson')
            if not lesson: return
            if self.tap('text "Start"') or 'x' not in lesson and self.tap('text "Next"'):
                lesson = None
                continue
            if lesson == before and 'x' not in lesson: return  # it points at nothing, so he does what he knows
            self.tap('at {x} {y}'.format(**{'x': 800, 'y': 300} | lesson), 1)
            if self.sees('CityInfo/Name') and 'First, write your name on it.' in self.show('texts'):
                self.do('type "Robin"')
                self.tap('at 1200 200')
        self.note(f'is stuck in a lesson: {lesson}')

    def answer(self):
        """Does what open windows ask for, or leaves them. False if one of them was no use to him."""
        useful = True
        for tries in range(12):
            self.listen()
            windows = self.show('windows')
            if not windows: break
            used = self.use(windows[-1], tries)
            if used is None:
                ways = [*ANSWERS.get(windows[-1], []), *PLEASED] if tries < 8 else []
                used = any(map(self.tap, ways)) or self.do('run 1') and any(map(self.tap, ways))
                if not used:
                    self.note(f'leaves {windows[-1]}')
                    self.leave()
            useful &= used
        self.do('wait loaded')  # some lead to another place
        return useful

    def use(self, window, tries):
        """For windows that take some thought: whether it was of use, or None."""
