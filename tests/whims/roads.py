"""Roads through the game that somebody has found before: the scripts of `tests/pilot`. He sets out on one and goes as far as he likes."""
import pathlib, re

SCRIPTS = pathlib.Path(__file__).parent.parent / 'pilot'
PROVOKED = r'expect "(?!mirage)|server mirror|server push'
WITHOUT_SERVER = r'console "(?!(?:look|visit|location|build|buy|ask|link|award|startquest|finishquest|failquests|fire|assist|rate|ad)\b)'
NO_STEP = r'start|clock -|follow|expect|read|show|dice|server fail|server delay 0|' + WITHOUT_SERVER


def read_road(text):
    """The profile in which it begins, and its steps."""
    lines = [line for line in text.split('\n') if line and line[0] != '#']
    start = next(line for line in lines if line.startswith('start'))
    return (start.split() + ['newcomer'])[1], [line for line in lines if not re.match(NO_STEP, line)]


ROADS = [read_road(text) for text in (path.read_text() for path in sorted(SCRIPTS.glob('*.pilot'))) if not re.search(PROVOKED, text)]


class Roads:
    def take_a_road(self):
        """Mostly one that begins where he is, from its beginning, and often to its end."""
        own = [steps for profile, steps in ROADS if profile == self.profile]
        steps = self.dice.choice(own if own and self.dice.random() < 0.7 else [steps for _, steps in ROADS])
        self.leave_windows()
        self.follow(steps[self.dice.choice((0, 0, self.dice.randrange(len(steps)))):], self.dice.choice((0, 0, 0.02, 0.1)))

    def follow(self, steps, unrest):
        misses = 0
        for step in steps:
            self.answer_lessons()
            misses += not (self.take(step) or self.do('tap CutScene/SkipButton')['ok'] and self.take(step))
            if misses > 3 or not self.come_back() or self.dice.random() < unrest:
                break
            if self.dice.random() < unrest:
                self.interrupt()

    def answer_lessons(self):
        for _ in range(8):
            if not self.answer_lesson(obeys=self.dice.random() < 0.8):
                return

    def take(self, step):
        """False if it leads nowhere."""
        if step == 'restart':
            self.restart()
        elif step.startswith('clock +'):
            self.sleep(step.split('+')[1])
        elif step.startswith('wait') and not step.startswith(('wait loaded', 'wait idle')):
            return self.do(' '.join(re.findall(r'"[^"]*"|\S+', step)[:3]) + ' 8')['ok']
        elif step == 'background':
            self.leave()
        elif step != 'foreground':
            answer = self.do(step)
            if step.startswith('server items'):
                self.restart()  # he hears of them at the start
            return answer['ok']
        return True
