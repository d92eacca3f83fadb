"""What somebody sensible does, while anything may come between two of his taps."""
from player.newcomer import Newcomer


class Interrupted(Exception):
    """The game shows something else than the player thinks."""


class Sensible(Newcomer):
    """The newcomer's head on the monkey's hands."""

    def __init__(self, monkey):
        self.monkey, self.later, self.isDripping, self.idle = monkey, {}, False, 0
        self.folder = self.diary = self.script = None
        self.began = monkey.clock

    def do(self, command):
        if not command.startswith(('show', 'wait')) and self.monkey.dice.random() < 0.02:
            self.monkey.interrupt()
        return self.monkey.do(command)

    def show(self, what):
        shown = self.monkey.show(what)
        if shown is None:
            raise Interrupted(what)
        return shown

    def check_session(self):
        self.monkey.come_back()


class Sense:
    def be_sensible(self):
        """Builds, makes, hands over and plays what there is to play."""
        for _ in range(self.dice.randrange(1, 8)):
            try:
                self.sensible.act()
            except Interrupted:
                self.come_back()

    def interrupt(self):
        """Somebody rings, the line is slow, the program ends."""
        what = self.dice.random()
        if what < 0.4:
            self.do(f'server delay {self.dice.choice((3, 10, 25, 25))}')
        elif what < 0.6:
            self.quit()
        elif what < 0.7:
            self.do('back')
        else:
            self.dice.choice((self.leave, self.sleep, self.meet, self.wait, self.fight_fire, self.tap_anywhere))()
